#include <algorithm>
#include <tuple>

#include "app/badge_rule.h"
#include "app/identifies.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "assets/icon_lookups.h"
#include "assets/view_item_type.h"
#include "book/book_controller.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "heroes/hero_texts.h"
#include "home/door.h"
#include "pets/page_paths.h"
#include "pets/pet_controller.h"
#include "pets/pet_model.h"
#include "pets/pet_texts.h"
#include "pets/pet_upgrades.h"
#include "pets/views/pet_selection.h"
#include "pets/views/pet_tab_view.h"
#include "player/currency_type.h"
#include "player/dialogs.h"
#include "player/flag_model.h"
#include "player/stored_feature.h"
#include "player/user_model.h"
#include "proto/pets_config.pb.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/common_rule_desc.h"
#include "ui/alerts/pointer_close_event_com.h"
#include "ui/base_page.h"
#include "ui/buttons/button_com.h"
#include "ui/currencies/currency_bar.h"
#include "ui/icons/icon_with_background_view.h"
#include "ui/page_manager.h"
#include "ui/tabs/tab_bar.h"
#include "ui/widgets/value_change.h"

namespace game {
namespace {

constexpr const char* PET_TABS = "content/tabview/TabBarViewController";
constexpr const char* TAB_VIEWS[] = {"upgradeContent", "variationContent", "evolveContent",
                                     "relationContent"};
constexpr float PET_SIZE = 104;

}  // namespace

// Who a pet's page is about: its face, name, level, quality and score.
class PetDetailProfileContentView : public BaseView {
  public:
    void UpdateContents(const PetModel& pet) {
        const auto& row = *pet.Config();
        const CustomDouble score = PetController::GetScore(pet);
        SetText("name", PetTexts::GetPetNameWithColor(pet.configId));
        SetText("level", HeroTexts::GetHeroLevelString(
                             pet.PetLevel(), player<PetUpgrades>().GetPetStarLeveLimit(pet.PetStar())));
        SetText("property/quality/feild/Text", PetTexts::GetPetQualityNameWithColor(row.petquality()));
        SetText("property/score/feild/Text", score.ToString());
        if (auto* change = GetNode().Find<ValueChange>("property/score/change"))
            change->Follow(pet.uuid, score);
        if (auto* icon = GetNode().Find<IconWithBackgroundView>("icon")) {
            if (!icon->IsInited()) icon->Init(PET_SIZE, PET_SIZE, {}, {2, 2, 2, 2});
            icon->UpdateContents(SpriteCache::GetButtonIconSprite(ViewItemType::Equipment_Icon_BG),
                                 IconLookups::GetPetImageByAvatarName(row.petavatarresourcename()),
                                 IconLookups::GetPetFrameSprite(row.petquality()), IconSuperscriptType::None);
        }
    }
};

// Everything about one of the player's pets. The header tells who it is; the tabs below let it grow, and each
// draws its own part (PetTabView).
class PetDetailPage : public BaseClosablePage {
  public:
    std::string GetPagePath() const override { return PagePaths::PetDetail; }

    void SetParams(const UiParams& uiParams) override {
        BaseClosablePage::SetParams(uiParams);
        m_selectedModel = uiParams.Get<std::shared_ptr<PetModel>>(Identifies::PET_SELECTED_MODEL);
        m_sortedPetModels = GetSortPetModels();
        if (TabBar* bar = GetTabBar()) bar->Choose(0);
        UpdateContent(false);
        RefreshEvolveBadge();
    }

    void ClosePage() override {
        PageManager::ClosePage(PagePaths::PetDetail);
        MessageCenter::SendMessage(TypableMessage(MessageType::View_Back_To_Map, this));
        MessageCenter::SendMessage(TypableMessage(MessageType::Book_Pet_Quest_Update));
        MessageCenter::SendMessage(
            TypableMessage(MessageType::Book_Collection_Quest_Update)
                .Add(Identifies::BOOK_COLLECTION_TYPE, int32_t(BookCollectionType::PET)));
    }

    void OnStart() override;
    void OnActivate() override;

  private:
    using Pets = std::vector<std::shared_ptr<PetModel>>;

    // The pet that waits at home, then the best ones.
    static Pets GetSortPetModels();
    TabBar* GetTabBar() {
        auto* tabs = FindPart<TabBarViewController>(PET_TABS);
        return tabs ? tabs->tabBar() : nullptr;
    }

    // --- what is seen
    void UpdateContent(bool refreshBadge);
    void UpdateCheckImage();
    void RefreshEvolveBadge();

    // --- what the player does
    void ShowPet(std::shared_ptr<PetModel> pet) {
        m_selectedModel = std::move(pet);
        UpdateContent(false);
        RefreshEvolveBadge();
    }
    void GoTo(int step);
    void OnClickedSelectPetButton();
    void OnClickedCheckButton();
    void OnTabBarSelect(TabBar& bar, TabBarItem& item);
    void OnReloadView(Message&) { UpdateContent(false); }
    void OnSelectedPetModel(Message& message) {
        const auto id = message.Get<int32_t>(Identifies::PET_SELECTED_ID);
        if (auto pet = player<PetController>().GetPetModelByConfigID(id)) ShowPet(std::move(pet));
    }

    std::shared_ptr<PetModel> m_selectedModel;
    Pets m_sortedPetModels;
    int m_selectIndex = 0;  // of the tab
};

PetDetailPage::Pets PetDetailPage::GetSortPetModels() {
    const int32_t shownPet = player<PetController>().GetPerformPetId();
    Pets pets;
    for (const auto& [id, pet] : AppState::CurrentUserContext()->model().PetModels)
        if (pet->IsKnown()) pets.push_back(pet);
    std::ranges::sort(pets, std::greater(), [&](const auto& pet) {
        return std::tuple(pet->configId == shownPet, pet->PetLevel(), pet->PetStar(),
                          pet->Config()->petquality(), -pet->configId);
    });
    return pets;
}

// ---------------------------------------------------------------------------------------------------- hooks

void PetDetailPage::OnStart() {
    if (auto* bar = FindPart<CurrencyBar>("CurrencyBar")) bar->Show({CurrencyType::GEM, CurrencyType::COIN});
    UserModel& user = AppState::CurrentUserContext()->model();
    user.flagModel.badge.Clear(BadgeID::HomeButton_Pet_NEW);
    STORED_FLAGS.save(user);
    BadgeRule::RefreshHome(BadgeID::HomeButton_Pet_NEW);
}

void PetDetailPage::OnActivate() {
    BaseClosablePage::OnActivate();
    if (auto* background = FindPart<PointerCloseEventCom>("background"))
        background->closeEvent = [this] { ClosePage(); };
    if (TabBar* bar = GetTabBar()) Listen<&PetDetailPage::OnTabBarSelect>(bar->onSelect());
    const auto bind = [this](const char* name, std::function<void()> action) {
        BindClick(std::string("content/") + name, std::move(action));
    };
    bind("selectButton", [this] { OnClickedSelectPetButton(); });
    bind("showButton", [this] { OnClickedCheckButton(); });
    bind("infoButton", [] {
        BaseAlert::ShowAlert(
            CommonRuleDesc::GenAlertPageModel(GetText("pet.rule.title"), GetText("pet.rule.detailTitle"),
                                              GetText("pet.rule.detailDesc")),
            AlertTagIdentifies::PET_RULE_DETAIL);
    });
    bind("leftButton", [this] { GoTo(-1); });
    bind("rightButton", [this] { GoTo(1); });

    using Type = MessageType;
    Listen<&PetDetailPage::OnSelectedPetModel>(Type::View_Select_Pet_Change);
    Listen<&PetDetailPage::OnReloadView>(Type::Model_Pet_Startup_Failed, Type::Model_Pet_Startup_Success,
                                         Type::Model_Pet_Levelup_Success,
                                         Type::Model_Pet_RefreshVariation_Success);
}

// --------------------------------------------------------------------------------------------- what is seen

void PetDetailPage::UpdateContent(bool refreshBadge) {
    if (!m_selectedModel || !m_selectedModel->IsKnown()) return;
    if (auto* profile = FindPart<PetDetailProfileContentView>("content/profile"))
        profile->UpdateContents(*m_selectedModel);
    if (auto* view = FindPart<PetTabView>(
            fmt::format("{}/Contents/content_{}/{}", PET_TABS, m_selectIndex + 1, TAB_VIEWS[m_selectIndex])))
        view->UpdateContent(m_selectedModel, refreshBadge);
    UpdateCheckImage();
    const auto place = std::ranges::find(m_sortedPetModels, m_selectedModel);
    const int index = place == m_sortedPetModels.end() ? -1 : int(place - m_sortedPetModels.begin());
    ShowPart("content/leftButton", index > 0);
    ShowPart("content/rightButton", index + 1 < int(m_sortedPetModels.size()));
}

void PetDetailPage::UpdateCheckImage() {
    if (auto* image = FindPart<engine::Image>("content/showButton/Image"); image && m_selectedModel)
        image->SetSprite(
            SpriteCache::LoadCachedSprite(player<PetController>().CheckPerformPet(m_selectedModel->configId)
                                              ? "bg_check"
                                              : "icon_connect_correct_shadow"));
}

void PetDetailPage::RefreshEvolveBadge() {
    if (!m_selectedModel) return;
    MessageCenter::SendMessage(TypableMessage(MessageType::View_UpdateBadge, this)
                                   .Add(Identifies::BADGE_TYPE, BadgeType::Pet_Tab_Evolve)
                                   .Add(Identifies::PET_SELECTED_ID, m_selectedModel->configId));
}

// ------------------------------------------------------------------------------------- what the player does

void PetDetailPage::OnTabBarSelect(TabBar& bar, TabBarItem& item) {
    m_selectIndex = int(bar.IndexOf(item));
    UpdateContent(true);
}

void PetDetailPage::GoTo(int step) {
    const auto place = std::ranges::find(m_sortedPetModels, m_selectedModel);
    const int index = place == m_sortedPetModels.end() ? -1 : int(place - m_sortedPetModels.begin());
    if (index + step >= 0 && index + step < int(m_sortedPetModels.size()))
        ShowPet(m_sortedPetModels[size_t(index + step)]);
}

void PetDetailPage::OnClickedSelectPetButton() {
    AppState::CurrentUserContext()->model().flagModel.badge.Clear(BadgeID::HomeButton_Pet_NEW);
    BadgeRule::Refresh(BadgeType::Home_Button_Pet);
    BaseAlert::ShowAlert(PetSelection::GenAlertPageModel(), AlertTagIdentifies::PET_SELECTION);
}

void PetDetailPage::OnClickedCheckButton() {
    PetController& pets = player<PetController>();
    if (!m_selectedModel || pets.CheckPerformPet(m_selectedModel->configId)) return;
    pets.SetPerformPet(m_selectedModel->configId);
    ShowTips("pet.showPet.changeSuccess");
    UpdateCheckImage();
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_Pet_ChangeShowTarget));
}

static const engine::RegisterComponent s_petDetailProfileContentView =
    engine::ComponentFields<PetDetailProfileContentView>("PetDetailProfileContentView");
static const engine::RegisterComponent s_petDetailPage =
    engine::ComponentFields<PetDetailPage>("PetDetailPage");

static const Door s_pets(Place::Pets, [] {
    PetController& pets = player<PetController>();
    const auto shown = pets.GetPetModelByConfigID(pets.GetPerformPetId());
    if (!shown || !shown->IsKnown()) return ShowTips("pet.none");
    UiParams params;
    params.Set(Identifies::PET_SELECTED_MODEL, shown);
    PageManager::OpenPage(PagePaths::PetDetail, params);
});

}  // namespace game
