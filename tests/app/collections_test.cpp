#include <filesystem>
#include <fstream>

#include "app/enum_extension.h"
#include "app/enumerable_extension.h"
#include "app/file_util.h"
#include "app/ordered_map.h"
#include "tests/own_folder.h"
#include "tests/scripted_dice.h"

namespace game {
namespace {

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::Pair;

TEST(EnumerableExtension, EmptyListsGiveEmptyValues) {
    std::vector<int> list;
    EXPECT_EQ(EnumerableExtension::GetLast(list), 0);
    EXPECT_EQ(EnumerableExtension::PickRandom(list), 0);
    EXPECT_EQ(EnumerableExtension::RemoveLast(list), 0);
    list = {4, 5, 6};
    EXPECT_EQ(EnumerableExtension::RemoveLast(list), 6);
    EXPECT_EQ(EnumerableExtension::GetLast(list), 5);
}

TEST(StaticRandom, DrawsFromTheDevicesDice) {
    engine::VirtualDevice device;
    const engine::DeviceScope scope(device);
    ScriptedDice dice(device, {1, 0.25, 7});
    EXPECT_EQ(EnumerableExtension::PickRandom(std::vector<int>{10, 20, 30}), 20);
    EXPECT_EQ(StaticRandom::Next(2.0, 6.0), 3.0);
    EXPECT_EQ(StaticRandom::Next(8), 7);
}

TEST(EnumExtension, ReadsNamesInAnyCase) {
    enum class Speed { Origin, Double };
    EXPECT_EQ(EnumExtension::ToEnum("double", Speed::Origin), Speed::Double);
    EXPECT_EQ(EnumExtension::ToEnum("Triple", Speed::Double), Speed::Double);
    EXPECT_EQ(EnumExtension::ToEnum("", Speed::Double), Speed::Double);
    EXPECT_EQ(EnumExtension::ToEnum("1", Speed::Origin), Speed::Origin) << "a number is no name";
    EXPECT_TRUE(EnumExtension::IsDefined<Speed>("Double", false));
    EXPECT_FALSE(EnumExtension::IsDefined<Speed>("double", false));
    EXPECT_EQ(EnumExtension::ToNameString(Speed::Origin), "Origin");
    EXPECT_EQ(EnumExtension::ToNameString(Speed(9)), "");
}

TEST(OrderedMap, KeepsTheOrderOfInsertion) {
    OrderedMap<int, std::string> map{{24, "c"}, {1, "a"}, {3, "b"}};
    map[1] = "A";
    const OrderedMap<int, std::string> copy = map;
    std::string& kept = map[3];
    map.erase(24);
    map[24] = "again";
    kept = "B";
    EXPECT_THAT(map, ElementsAre(Pair(1, "A"), Pair(3, "B"), Pair(24, "again")));
    EXPECT_THAT(copy, ElementsAre(Pair(24, "c"), Pair(1, "A"), Pair(3, "b")));
    EXPECT_EQ(*copy.Find(1), "A");
    EXPECT_EQ(copy.Find(9), nullptr);
}

struct FilesTest : testing::Test {
    const OwnFolder own;
    const fs::path root = own.path;
    FilesTest() { fs::create_directories(root / "from/sub"); }
    void Write(const char* name, const char* text) const { std::ofstream(root / name) << text; }
};

TEST_F(FilesTest, Md5) {
    Write("empty", "");
    Write("abc", "abc");
    EXPECT_EQ(*HashUtil::CalculateMD5(root / "empty"), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(*HashUtil::CalculateMD5(root / "abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(HashUtil::CalculateMD5OfText("abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_FALSE(HashUtil::CalculateMD5(root / "missing"));
    EXPECT_FALSE(HashUtil::CalculateMD5(root)) << "a folder has no digest";
}

TEST_F(FilesTest, CopiesFoldersWithoutOverwriting) {
    Write("from/a.txt", "new");
    Write("from/a.meta", "left out");
    Write("from/sub/b.txt", "deep");
    ASSERT_TRUE(DirectoryUtil::DirectoryCopy(root / "from", root / "to"));
    EXPECT_TRUE(fs::exists(root / "to/sub/b.txt"));
    EXPECT_FALSE(fs::exists(root / "to/a.meta"));
    EXPECT_FALSE(DirectoryUtil::DirectoryCopy(root / "from", root / "to")) << "the files are there already";
    fs::create_directories(root / "empty");
    EXPECT_FALSE(DirectoryUtil::DirectoryCopy(root / "empty", root / "from/a.txt")) << "a file is in the way";
}

TEST(PathUtil, UsesForwardSlashes) {
    EXPECT_EQ(PathUtil::CombinePath({"a", "b", "c.db"}), "a/b/c.db");
    EXPECT_EQ(PathUtil::CombinePath({"a", "/b"}), "/b");
    EXPECT_EQ(PathUtil::GetDirectoryName("a\\b\\c.db"), "a/b");
}

}  // namespace
}  // namespace game
