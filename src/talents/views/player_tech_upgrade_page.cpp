#include "app/message.h"
#include "engine/scene/component_type.h"
#include "talents/page_paths.h"
#include "talents/views/talent_alerts.h"
#include "talents/views/talent_offer_view.h"
#include "ui/base_page.h"
#include "ui/currencies/currency_bar.h"
#include "ui/page_manager.h"
#include "ui/widgets/avatar_bar.h"

namespace game {
namespace {

constexpr const char *TALENT = "talent", *CURRENCIES = "currencybar", *PLAYER = "avatarbar";

}  // namespace

// Where the player learns a talent, on a page of its own.
class PlayerTechUpgradePage : public BaseClosablePage {
  public:
    std::string GetPagePath() const override { return PagePaths::TalentUpgrade; }
    void ClosePage() override { PageManager::ClosePage(PagePaths::TalentUpgrade); }

    void SetParams(const UiParams& uiParams) override {
        BaseClosablePage::SetParams(uiParams);
        if (auto* offer = FindPart<TalentOfferView>("content")) offer->Show(uiParams.Get<int32_t>(TALENT));
    }

    void OnActivate() override {
        BaseClosablePage::OnActivate();
        Listen<&PlayerTechUpgradePage::OnUserLevelChanged>(MessageType::Model_User_LevelUp);
        Listen<&PlayerTechUpgradePage::OnAvatarInformationChanged>(MessageType::Model_User_NameChanged,
                                                                   MessageType::Model_User_ExpChanged,
                                                                   MessageType::Model_Player_Avata_Change);
        if (auto* avatar = FindPart<AvatarBar>(PLAYER)) {
            avatar->Init();
            avatar->ShowPlayer();
            if (avatar->Bg()) avatar->Bg()->SetActive(false);
        }
        ShowCurrencies();
    }

  private:
    // With a new level he may get to know another currency.
    void OnUserLevelChanged(Message& message) {
        ShowCurrencies();
        OnAvatarInformationChanged(message);
    }
    void OnAvatarInformationChanged(Message&) {
        if (auto* avatar = FindPart<AvatarBar>(PLAYER)) avatar->ShowPlayer();
    }
    void ShowCurrencies() {
        auto* const bar = FindPart<CurrencyBar>(CURRENCIES);
        if (!bar) return;
        bar->Show(GetTalentCurrencies());
        if (bar->Bg()) bar->Bg()->SetActive(false);
    }
};

void OpenTalentUpgradePage(int32_t techId) {
    UiParams params;
    params.Set(TALENT, techId);
    PageManager::OpenPage(PagePaths::TalentUpgrade, params);
}

static const engine::RegisterComponent s_playerTechUpgradePage =
    engine::ComponentFields<PlayerTechUpgradePage>("PlayerTechUpgradePage");

}  // namespace game
