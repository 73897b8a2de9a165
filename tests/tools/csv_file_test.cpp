#include "packer/csv_file.h"

#include "packer/faults.h"

namespace packer {
namespace {

using testing::ElementsAre;

TEST(CsvFile, ReadsQuotedCellsAndKeepsLineNumbers) {
    Faults faults;
    const CsvFile file = CsvFile::Parse("a.csv",
                                        "\xef\xbb\xbfname,text\r\n"
                                        "# a remark, with commas\n"
                                        "one,\"two\nlines, \"\"quoted\"\"\"\r\n"
                                        "\n"
                                        "short\n"
                                        "last,",
                                        faults);
    EXPECT_TRUE(faults.IsEmpty());
    ASSERT_EQ(file.GetRows().size(), 3u);
    EXPECT_EQ(file.Get(file.GetRows()[0], "text"), "two\nlines, \"quoted\"");
    EXPECT_EQ(file.GetRows()[1].line, 6);
    EXPECT_THAT(file.GetRows()[1].cells, ElementsAre("short", ""));
    EXPECT_EQ(file.Get(file.GetRows()[2], "no such column"), "");
}

TEST(CsvFile, NamesFileAndLineOfFaults) {
    Faults faults;
    CsvFile::Parse("b.csv", "id,name\n1,a,b\n2,\"open\n", faults);
    CsvFile::Read("missing.csv", faults);
    CsvFile::Parse("c.csv", "frame\nbar\nslot\nbar\n", faults).CheckNames("frame", faults);
    EXPECT_THAT(
        faults.List(),
        ElementsAre("b.csv:2: 3 cells, but 2 columns", "b.csv:3: a quotation mark is opened and never closed",
                    "c.csv:4: a second frame \"bar\"", "missing.csv:1: the file cannot be read"));
}

}  // namespace
}  // namespace packer
