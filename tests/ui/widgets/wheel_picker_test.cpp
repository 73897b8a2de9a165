#include "ui/widgets/wheel_picker.h"

#include "engine/scene/template.h"
#include "engine/ui/text.h"
#include "tests/ui/page_fixture.h"

namespace game {
namespace {

using testing::ElementsAre;

// Three rows of 64 in sight, in a column of that height.
class WheelPickerTest : public PagesTest {
  protected:
    void SetUp() override {
        PagesTest::SetUp();
        const auto wheel = engine::Template::Parse(
            "Wheel.prefab", R"(<Node size="100 192"><WheelPicker length="64" smallest="0.5"/></Node>)");
        const auto row = engine::Template::Parse("Row.prefab", R"(<Node size="100 64"><Text/></Node>)");
        ASSERT_TRUE(wheel && row);
        picker = (*wheel)->Instantiate()->Get<WheelPicker>();
        picker->row = *row;
        picker->OnSelect().Add([this](int chosen) { told.push_back(chosen); });
    }
    // From the top to the bottom.
    std::vector<std::string> GetShown() const {
        std::map<float, std::string> rows;
        for (const auto& row : picker->GetNode().GetChildren())
            if (row->IsActive()) rows[-row->GetAnchoredPosition().y] = row->Get<engine::Text>()->GetText();
        std::vector<std::string> texts;
        for (const auto& [place, text] : rows) texts.push_back(text);
        return texts;
    }
    static std::vector<std::string> CountTo(int count) {
        std::vector<std::string> texts;
        for (int i = 0; i < count; ++i) texts.push_back(std::to_string(i));
        return texts;
    }

    WheelPicker* picker = nullptr;
    std::vector<int> told;
};

TEST_F(WheelPickerTest, OnlyRowsInSightExist) {
    picker->Show(CountTo(400));
    EXPECT_EQ(picker->GetSelected(), 0);
    for (const int row : {200, 399, 57}) {
        picker->ScrollTo(row, true);
        EXPECT_EQ(picker->GetSelected(), row) << "before the wheel has come to rest";
        RunSeconds(0.5);
    }
    EXPECT_THAT(GetShown(), testing::IsSupersetOf({"56", "57", "58"}));
    EXPECT_LE(picker->GetNode().GetChildCount(), 6);
    EXPECT_TRUE(told.empty()) << "the player has chosen nothing";
}

TEST_F(WheelPickerTest, WhatIsChosenIsAlwaysThere) {
    picker->Show(CountTo(10));
    picker->ScrollTo(9, false);
    picker->Show(CountTo(3));
    EXPECT_EQ(picker->GetSelected(), 2);
    picker->ScrollTo(-5, false);
    EXPECT_EQ(picker->GetSelected(), 0);
    picker->Show(std::vector<std::string>{});
    EXPECT_EQ(picker->GetSelected(), -1);
    EXPECT_THAT(GetShown(), testing::IsEmpty());
    picker->Show(CountTo(2));
    EXPECT_EQ(picker->GetSelected(), 0);
}

// The first and the last row never leave the edges; between them the wheel turns.
TEST_F(WheelPickerTest, AFilledWheelShowsNoGapsAtItsEnds) {
    picker->isFilled = true;
    picker->Show(CountTo(10));
    const auto getPlace = [&](const char* text) {
        for (const auto& row : picker->GetNode().GetChildren())
            if (row->IsActive() && row->Get<engine::Text>()->GetText() == text)
                return -row->GetAnchoredPosition().y;
        return 1000.0f;
    };
    for (const auto& [chosen, inTheMiddle] : {std::pair(0, "1"), {1, "1"}, {2, "2"}, {8, "8"}, {9, "8"}}) {
        picker->ScrollTo(chosen, false);
        EXPECT_EQ(getPlace(inTheMiddle), 0) << chosen;
    }
    picker->Show(CountTo(2));
    EXPECT_EQ(getPlace("1"), 64) << "few stand at the end";
}

}  // namespace
}  // namespace game
