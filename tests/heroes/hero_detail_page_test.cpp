#include "app/badge_type.h"
#include "assets/icon_lookups.h"
#include "engine/figure/figure_views.h"
#include "heroes/views/hero_attribute_alert.h"
#include "heroes/views/hero_detail_clothes_tab_cell.h"
#include "heroes/views/hero_material_cell_view.h"
#include "heroes/views/next_star.h"
#include "player/flag_model.h"
#include "player/user_model.h"
#include "proto/heroes_config.pb.h"
#include "proto/messages.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "tests/heroes/hero_pages_fixture.h"

namespace game {
namespace {

constexpr int32_t SECOND_HERO = 11, THIRD_HERO = 14;
const std::string TABS = "content/tabview/TabBarViewController";
const std::string LEVEL_UP = TABS + "/Contents/content_1/heroInfo/upgradeButton/PriceContent";

class HeroDetailPageTest : public HeroPagesFixture {
  protected:
    int CountCalls(const std::string& path) const { return int(std::ranges::count(server.calls, path)); }
};

TEST_F(HeroDetailPageTest, TenPressesAreTenLevelsAndOneReport) {
    GivePlenty();
    ASSERT_TRUE(OpenHeroes());
    for (int press = 0; press < 10; ++press) engine::PointerInput::Click(*FindPage()->Find(LEVEL_UP));
    EXPECT_EQ(Hero().level, 11);
    engine.Frame(0.02);
    engine.Frame(0.02);
    EXPECT_EQ(Read("content/profile/level"), "LV 11/20");
    EXPECT_EQ(CountCalls("hero/level"), 0);

    Tap(TABS + "/TabBar/item_3");
    ASSERT_EQ(CountCalls("hero/level"), 1);
    marchlit::protobuf::HeroLevelRequest request;
    ASSERT_TRUE(request.ParseFromString(server.bodies.back()));
    EXPECT_EQ(request.tolevel(), 11);
    EXPECT_EQ(Describe(*ReadFile()), Describe(model()));
    Tap(TABS + "/TabBar/item_1");
    Tap("close");
    EXPECT_EQ(CountCalls("hero/level"), 1) << "there was nothing new to tell";
}

TEST_F(HeroDetailPageTest, ALevelThatCannotBePaidCostsNothing) {
    ASSERT_TRUE(OpenHeroes());
    const CustomDouble energy = Has(CurrencyType::ENERGY);
    player<Wallet>().SpendCurrency(CurrencyType::ENERGY, energy, true);
    Tap(LEVEL_UP);
    EXPECT_EQ(Hero().level, 1);
    ASSERT_EQ(dialogs.tips.size(), 1u);
    EXPECT_EQ(dialogs.tips[0], LocalizationService::Instance().Get("rpg.common.error.energy"));
    Tap("close");
    EXPECT_EQ(CountCalls("hero/level"), 0);
}

TEST_F(HeroDetailPageTest, ArrowsLeadFromTheBestHeroToTheLastAndKeepTheTab) {
    ASSERT_TRUE(OpenHeroes());
    EXPECT_FALSE(IsShown("content/leftButton") || IsShown("content/rightButton")) << "he has only one";
    Tap("close");

    for (const int32_t id : {SECOND_HERO, THIRD_HERO}) player<HeroController>().ObtainHeroModel(id);
    Hero(SECOND_HERO).Levelup(4);
    Hero(THIRD_HERO).Levelup(2);
    ASSERT_TRUE(OpenHeroes());
    EXPECT_EQ(Read("content/profile/level"), "LV 5/30");
    EXPECT_FALSE(IsShown("content/leftButton"));
    EXPECT_TRUE(IsShown("content/selectHeroButton/badge/badge"));
    Tap(TABS + "/TabBar/item_3");
    Tap("content/rightButton");
    EXPECT_EQ(Read("content/profile/level"), "LV 3/20");
    EXPECT_TRUE(IsShown("content/leftButton") && IsShown("content/rightButton"));
    EXPECT_TRUE(IsShown(TABS + "/Contents/content_3"));
    Tap("content/rightButton");
    EXPECT_FALSE(IsShown("content/rightButton"));
    EXPECT_FALSE(Hero(SECOND_HERO).IsNew || Hero(THIRD_HERO).IsNew);
}

TEST_F(HeroDetailPageTest, ARedDotOnAnArrowLeadsToWhoLagsBehindInTheTeam) {
    const std::string left = "content/leftButton/badge/badge", right = "content/rightButton/badge/badge";
    GivePlenty();
    player<HeroController>().ObtainHeroModel(SECOND_HERO);
    model().heroFormation->Set(Hero().id, 1);
    model().heroFormation->Set(Hero(SECOND_HERO).id, 4);
    ASSERT_TRUE(OpenHeroes());
    EXPECT_FALSE(IsShown(right));
    for (int press = 0; press < 3; ++press) engine::PointerInput::Click(*FindPage()->Find(LEVEL_UP));
    EXPECT_TRUE(IsShown(right));
    Tap("content/rightButton");
    EXPECT_FALSE(IsShown(left) || IsShown(right)) << "here he is";
    Tap("content/leftButton");
    player<Wallet>().SpendCurrency(CurrencyType::ENERGY, Has(CurrencyType::ENERGY), true);
    Tap(TABS + "/TabBar/item_1");
    Tap("close");
    ASSERT_TRUE(OpenHeroes());
    EXPECT_FALSE(IsShown(right)) << "nobody can be raised without energy";
}

TEST_F(HeroDetailPageTest, WhoWasSeenIsNewNoMoreAlsoAfterARestart) {
    static int s_told;
    s_told = 0;
    player<HeroController>().ObtainHeroModel(SECOND_HERO);
    ASSERT_TRUE(OpenHeroes());
    MessageCenter::AddListener(MessageType::View_UpdateBadge, [](Message& message) {
        if (message.Get<BadgeType>("BadgeType") == BadgeType::Home_Button_Hero) ++s_told;
    });
    Tap("content/rightButton");
    EXPECT_EQ(s_told, 1) << "the home screen shows a red dot for him";
    Tap("close");
    EXPECT_EQ(s_told, 2) << "the other one was seen, too";
    const auto file = ReadFile();
    for (const auto& hero : file->OwnedHeros) EXPECT_FALSE(hero->IsNew) << hero->configId;
}

TEST_F(HeroDetailPageTest, AnUnknownHeroChangesNothingAndCannotOpenThePage) {
    UiParams params;
    params.Set("DHEROID", "nobody");
    EXPECT_FALSE(PageManager::OpenPage(PagePaths::HeroDetail, params));
    engine.Frame(0.02);
    EXPECT_FALSE(PageManager::IsPageOpened(PagePaths::HeroDetail));

    ASSERT_TRUE(OpenHeroes());
    const std::string name = Read("content/profile/name");
    MessageCenter::SendMessage(
        TypableMessage(MessageType::View_SelectedHeroChanged).Add("DHEROID", "nobody"));
    EXPECT_EQ(Read("content/profile/name"), name);
}

TEST_F(HeroDetailPageTest, ClosingTellsTheMapAndTheBookInThisOrder) {
    static std::vector<std::string> s_heard;
    s_heard.clear();
    for (const MessageType type :
         {MessageType::Book_Collection_Quest_Update, MessageType::View_Close_HeroPage,
          MessageType::View_Back_To_Map, MessageType::Book_Hero_Quest_Update})
        MessageCenter::AddListener(type, [](Message& message) { s_heard.emplace_back(message.Name); });
    ASSERT_TRUE(OpenHeroes());
    s_heard.clear();
    Tap("close");
    EXPECT_THAT(s_heard, testing::ElementsAre("View_Back_To_Map", "View_Close_HeroPage",
                                              "Book_Hero_Quest_Update", "Book_Collection_Quest_Update"));
    EXPECT_FALSE(PageManager::IsPageOpened(PagePaths::HeroDetail));
}

TEST_F(HeroDetailPageTest, SkinsThatWereSeenAreNewNoMore) {
    ASSERT_TRUE(OpenHeroes());
    auto& marks = model().flagModel.newSkinClassList;
    marks = {Hero().classTypeId(), 99};
    Tap(TABS + "/TabBar/item_5");
    EXPECT_THAT(marks, testing::ElementsAre(99));
    EXPECT_FALSE(IsShown(TABS + "/TabBar/item_5/badge/badge"));
}

// His face wears the same hat as he does, on the colour of his own picture.
TEST_F(HeroDetailPageTest, TheFaceWearsTheHatOfTheDay) {
    for (const auto& hero : GetAllConfigs<Torvane::Game::PBHeroConfig>())
        EXPECT_TRUE(IconLookups::GetHeroAvata(hero.heroavatarresourceid() + "_ground")) << hero.heroid();
    ASSERT_TRUE(OpenHeroes());
    const engine::Node* const face = FindPage()->Find("content/profile/face/figure");
    ASSERT_TRUE(face);
    const engine::SpriteRef before = engine::FindFigure(*face)->GetPicture("hat");
    EXPECT_TRUE(before);
    DressHero(Hero().id, HeroClothesPartsOrder::HELMET,
              Column(Hero().classConfig()->hatskinpartids()).Get(1));
    const engine::SpriteRef now = engine::FindFigure(*face)->GetPicture("hat");
    EXPECT_TRUE(now);
    EXPECT_NE(now, before);
}

TEST_F(HeroDetailPageTest, NewClothesAreAPleasureForAMoment) {
    ASSERT_TRUE(OpenHeroes());
    Tap(TABS + "/TabBar/item_5");
    const engine::Node* const hero =
        FindPage()->Find(TABS + "/Contents/content_5/heroSkins/scene/stage/heroFigure");
    ASSERT_TRUE(hero);
    const auto dress = [&] {
        DressHero(Hero().id, HeroClothesPartsOrder::HELMET,
                  Column(Hero().classConfig()->hatskinpartids()).Get(1));
        engine.Frame(0.3);
        EXPECT_EQ(engine::FindFigure(*hero)->GetAnimation(), "Win");
    };
    dress();
    dress();
    for (int i = 0; i < 100; ++i) engine.Frame(0.05);
    EXPECT_EQ(engine::FindFigure(*hero)->GetAnimation(), "Idle");
}

TEST_F(HeroDetailPageTest, AStarIsPaidWithWhatItsTabShows) {
    GivePlenty();
    ASSERT_TRUE(OpenHeroes());
    Tap(TABS + "/TabBar/item_3");
    const std::string button = TABS + "/Contents/content_3/heroStarup/upgrade/PriceContent";
    Tap(button);
    EXPECT_EQ(Hero().stars(), 1) << "the player's own level is too low";
    EXPECT_EQ(CountCalls("hero/evolve"), 0);
    model().userLevel = 3;
    Tap(button);
    EXPECT_EQ(Hero().stars(), 2);
    EXPECT_EQ(Read("content/profile/level"), "LV 1/30");
    EXPECT_TRUE(PageManager::IsPageOpened(PagePaths::Starup));
    EXPECT_EQ(Describe(*ReadFile()), Describe(model()));
}

// ---------------------------------------------------------------------------------- what views are made of

class HeroViewModelsTest : public HeroesFixture {
  protected:
    void SetUp() override { SignIn(); }
};

TEST_F(HeroViewModelsTest, EachStarShowsTheTwoMaterialsThatItTakes) {
    struct Case {
        int32_t stars;
        std::vector<int32_t> currencies;  // 0 for an empty cell
    };
    const int32_t fit = CurrencyType::FitStone, will = CurrencyType::WillStonre,
                  fruit = CurrencyType::THICK_FRUIT;
    for (const auto& [stars, currencies] :
         {Case{1, {fit, 0}}, Case{4, {fit, will}}, Case{7, {will, fruit}}}) {
        Hero().Test_SetStar(stars - 1);
        Keep();
        std::vector<int32_t> shown;
        for (const auto& material : MakeStarMaterials(Hero(), 2))
            shown.push_back(material.empty ? 0 : material.currencyModel.id);
        EXPECT_EQ(shown, currencies) << stars << " stars";
    }
}

TEST_F(HeroViewModelsTest, TheNextStarTellsItsLevelLimitOrWhatCouldRaiseIt) {
    tables.Write(
        "PBHeroStarLevelCoefficientConfig",
        "HeroStarLevel,HeroStarLimitHeroLevel,HeroUpStarNeedPlayerLevel\n1,20,3\n2,30,8\n3,40,999\n");
    EXPECT_EQ(NextStar::Describe(Hero()), "hero.alert.starup.level.1");
    EXPECT_EQ(NextStar::FormatLevelLimit("{0}{1}", 2), "<color=#FFFFFFFF>30</color>") << "no bonus yet";
    Hero().Test_SetStar(2);
    Keep();
    EXPECT_EQ(NextStar::Describe(Hero()), "hero.alert.starup.req.talentandbook");
}

TEST_F(HeroViewModelsTest, AttributesStandInPairsAndAnOddOneAlone) {
    Hero().Properties = {{161101, 550},  {161104, 1500}, {161103, 100},
                         {161210, 0.25}, {161108, 0.25}, {161102, 1}};
    const auto groups = MakeAttributeGroups(Hero());
    ASSERT_EQ(groups->containors.size(), 2u);
    const auto& attack = groups->containors[0].lines;
    ASSERT_EQ(attack.size(), 2u);
    EXPECT_EQ(attack[0].value1 + " " + attack[0].value2, "1.50K 100");
    EXPECT_EQ(attack[1].value1 + " " + attack[1].value2, "25.0% 125.0%");
    EXPECT_FALSE(attack[0].showbg);
    EXPECT_TRUE(attack[1].showbg);
    ASSERT_EQ(groups->containors[1].lines.size(), 1u);
    EXPECT_EQ(groups->containors[1].lines[0].propertyID2, 0);
    EXPECT_EQ(groups->GetContentSize(), (engine::Vec2{614, 2 * 44 + 54 + 12 + 44 + 54}));
}

}  // namespace
}  // namespace game
