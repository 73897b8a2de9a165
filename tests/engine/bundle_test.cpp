#include "engine/files/bundle.h"

#include <filesystem>
#include <fstream>

#include "engine/draw/picture.h"
#include "engine/files/bundle_writer.h"
#include "tests/own_folder.h"
#include "tests/picture_files.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

const std::string FOLDER = "Assets/Res/ab_ui/";

class BundleTest : public testing::Test {
  protected:
    std::shared_ptr<Bundle> Write(const BundleWriter& writer) {
        EXPECT_TRUE(writer.Save(m_file));
        Result<std::shared_ptr<Bundle>> bundle = Bundle::Open(m_file);
        return bundle ? *bundle : nullptr;
    }

    std::string ReadFile() const {
        std::ifstream stream(m_file, std::ios::binary);
        return {std::istreambuf_iterator<char>(stream), {}};
    }

    void WriteFile(std::string_view bytes) const { std::ofstream(m_file, std::ios::binary) << bytes; }

    const OwnFolder m_own;
    const std::filesystem::path m_file = m_own.path / "test.ab";
};

TEST_F(BundleTest, FindsAnAssetByPathFileNameOrShortName) {
    BundleWriter writer;
    writer.Add(FOLDER + "Heros/HeroPage.prefab", "hero");
    writer.Add(FOLDER + "Mail/HeroPage.txt", "mail");
    writer.Add("HeroPage", "whole path");
    const auto bundle = Write(writer);
    ASSERT_TRUE(bundle);

    EXPECT_EQ(*bundle->Read(FOLDER + "Mail/HeroPage.txt"), "mail");
    EXPECT_EQ(*bundle->Read("HeroPage.prefab"), "hero");
    EXPECT_EQ(*bundle->Read("HeroPage"), "whole path");
    EXPECT_EQ(bundle->FindAsset("heropage.prefab"), nullptr);
    const auto missing = bundle->Read("GearPage");
    ASSERT_FALSE(missing);
    EXPECT_THAT(missing.GetError().message, AllOf(HasSubstr("GearPage"), HasSubstr(bundle->GetName())));
}

TEST_F(BundleTest, SheetKeepsTheStoredOrderAndDecodesWhenDrawn) {
    BundleWriter writer;
    writer.AddSheet(FOLDER + "ui_sheets.png", MakePng(40, 30),
                    {{"zebra", nullptr, 0, 0, 10, 10, {1, 2, 3, 4}}, {"ape", nullptr, 10, 5, 30, 25}});
    const auto bundle = Write(writer);
    ASSERT_TRUE(bundle);

    const auto sprites = bundle->ReadSheet("ui_sheets");
    ASSERT_TRUE(sprites) << sprites.GetError().message;
    ASSERT_EQ(sprites->size(), 2u);
    EXPECT_EQ((*sprites)[0]->name, "zebra");
    EXPECT_EQ((*sprites)[0]->border, (Edges{1, 2, 3, 4}));
    EXPECT_EQ((*sprites)[1]->x, 10);
    EXPECT_EQ((*sprites)[1]->picture->GetPixels()->width, 40);
    EXPECT_EQ(*bundle->ReadSheet(FOLDER + "ui_sheets.png"), *sprites) << "the sheet was read twice";
}

TEST_F(BundleTest, RefusesSpritesOutsideTheirPicture) {
    const Sprite bad[] = {
        {"wide", nullptr, 31, 0, 10, 10},
        {"low", nullptr, 0, 25, 10, 6},
        {"far", nullptr, INT32_MAX, 0, INT32_MAX, 1},
        {"empty", nullptr, 0, 0, 0, 10},
        {"left", nullptr, -1, 0, 10, 10},
        {"border", nullptr, 0, 0, 10, 10, {6, 0, 5, 0}},
    };
    for (const Sprite& sprite : bad) {
        BundleWriter writer;
        writer.AddSheet("bad.png", MakePng(40, 30), {{"good", nullptr, 0, 0, 40, 30}, sprite});
        const auto bundle = Write(writer);
        ASSERT_TRUE(bundle);
        EXPECT_FALSE(bundle->ReadSheet("bad")) << sprite.name;
    }
}

TEST_F(BundleTest, DamagedFilesGiveErrors) {
    BundleWriter writer;
    writer.Add("text.txt", std::string(5000, 'a') + "end");
    writer.AddSheet("sheet.png", MakePng(8, 8), {{"dot", nullptr, 0, 0, 8, 8}});
    ASSERT_TRUE(writer.Save(m_file));
    const std::string whole = ReadFile();

    // Wherever a byte is wrong, nothing may crash, and a text that is read must be the right one.
    for (size_t at = 0; at < whole.size(); ++at) {
        std::string damaged = whole;
        damaged[at] = char(damaged[at] ^ 0x5a);
        WriteFile(damaged);
        const auto bundle = Bundle::Open(m_file);
        if (!bundle) continue;
        if (const auto text = (*bundle)->Read("text.txt")) EXPECT_TRUE(text->ends_with("aend")) << at;
        (void)(*bundle)->ReadSheet("sheet");
    }
    for (const size_t size : {size_t(0), size_t(10), whole.size() / 2, whole.size() - 1}) {
        WriteFile(whole.substr(0, size));
        EXPECT_FALSE(Bundle::Open(m_file)) << size;
    }
    std::filesystem::remove(m_file);
    const auto missing = Bundle::Open(m_file);
    ASSERT_FALSE(missing);
    EXPECT_THAT(missing.GetError().message, HasSubstr(m_file.filename().string()));
}

}  // namespace
}  // namespace engine
