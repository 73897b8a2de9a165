#include "packer/looks.h"

#include <fstream>

#include "packer/faults.h"
#include "tests/own_folder.h"

namespace packer {
namespace {

using testing::ElementsAre;

TEST(LooksTest, AnElementWearsItsLookButForWhatItSaysItself) {
    const OwnFolder own;
    const auto table = own.path / "looks.csv";
    std::ofstream(table) << "look,fields\ntitle,size='36' color='#ffffff' margins='1 2 3 4'\n";
    Faults faults;
    const Looks looks(table, faults);

    EXPECT_EQ(
        looks.Dress("a.xml", R"(<Text text="a > b" look="title"/><Text look="title" size="20"/>)", faults),
        R"(<Text text="a > b" size='36' color='#ffffff' margins='1 2 3 4'/>)"
        R"(<Text color='#ffffff' margins='1 2 3 4' size="20"/>)");
    EXPECT_TRUE(faults.IsEmpty());
    looks.Dress("a.xml", "<Node>\n<Text look=\"titel\"/></Node>", faults);
    EXPECT_THAT(faults.List(), ElementsAre("a.xml:2: there is no look titel"));
}

}  // namespace
}  // namespace packer
