#include "player/user_texts.h"

#include "app/localization_service.h"
#include "player/currency_price_model.h"
#include "tests/scripted_tables.h"

namespace game {
namespace {

// No texts are loaded here, so that each is shown as its key.
TEST(UserTexts, LooksUpTheRightKeys) {
    LocalizationService::Instance().ReadFiles();  // there are none: each key stands for its text
    EXPECT_EQ(UserTexts::GetAttributeShortName(5, 0), "attribute.name.short.5");
    EXPECT_EQ(UserTexts::GetAttributeShortName(5, 3), "attribute.name.special.3");
    EXPECT_EQ(UserTexts::GetAttributeNameKey(5, 0), "attribute.name.5");
    EXPECT_EQ(UserTexts::GetSkinPartName(4), "hero.detail.clothes.off_hand");
    EXPECT_EQ(UserTexts::GetSkinPartName(0), "");
    EXPECT_EQ(UserTexts::GetEquipStroyText(7), "equipment_desc_7");
}

TEST(UserTexts, AttributesAreShownAsTheirTableSays) {
    const ScriptedTables tables{
        {"PBAttributeMapConfig", "AttributeID,AttributeValueShowType\n1,1\n2,2\n3,3\n"}};
    const std::pair<int, const char*> CASES[] = {
        {1, "1.50K"}, {2, "150,000.0%"}, {3, "150,000.0%"}, {9, "1.50K"}};
    for (const auto& [id, text] : CASES) {
        EXPECT_EQ(UserTexts::GetAttributeValueFormatString(id, 1500.0), text) << id;
        EXPECT_EQ(UserTexts::GetAttributeValueFormatString(CustomDouble(1500), id), text) << id;
    }
    EXPECT_TRUE(UserTexts::IsAttributeValueShowValue(1));
    EXPECT_FALSE(UserTexts::IsAttributeValueShowValue(9));
}

TEST(UserTexts, QualitiesOutsideTheScaleLookLikeTheLowest) {
    EXPECT_EQ(UserTexts::GetNumbericalQualityName(6), "bg_score_sss");
    for (const int quality : {0, 1, 7, -1}) {
        EXPECT_EQ(UserTexts::GetNumbericalQualityName(quality), "bg_score_c") << quality;
    }
}

TEST(UserTexts, PricesLeaveOutWhatCostsNothing) {
    const auto text = [](CurrencyPriceModel::Amounts amounts) {
        return UserTexts::GetCurrencyPricesStringWithIcon(CurrencyPriceModel(std::move(amounts)));
    };
    EXPECT_EQ(text({{3, 1500}, {1, 100}}), "name1_currency_icon 100 name3_currency_icon 1.50K");
    EXPECT_EQ(text({{1, 100}, {3, 0}}), "name1_currency_icon 100 ");
    EXPECT_EQ(text({}), "");
}

}  // namespace
}  // namespace game
