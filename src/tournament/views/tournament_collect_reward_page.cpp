#include "app/identifies.h"
#include "app/texts.h"
#include "assets/item_icons.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "gear/gear_controller.h"
#include "gear/gear_texts.h"
#include "player/user_texts.h"
#include "proto/gear_config.pb.h"
#include "rewards/views/chest_view.h"
#include "storage/config_access.h"
#include "store/page_paths.h"
#include "store/store_purchases.h"
#include "tournament/season_models.h"
#include "ui/base_page.h"
#include "ui/buttons/common_button.h"
#include "ui/icons/item_star_icon_with_background_view.h"
#include "ui/page_manager.h"

namespace game {
namespace {

constexpr int MAX_REWARD_COUNT = 4;
constexpr const char *CHEST = "content/box_animation", *DESCRIPTION = "content/desc";
constexpr const char *BUTTONS = "content/Bottom", *SURE = "content/Bottom/sure",
                     *CANCEL = "content/Bottom/cancel";
constexpr const char* WHITE = "FFFFFFFF";

// Gear that belongs to a set has a green name.
std::string GetName(int32_t gearId) {
    const std::string name = GearTexts::GetGearName(gearId);
    const auto* gear = GetConfig<Torvane::Game::PBGearConfig>(gearId);
    return gear && UserTexts::IsEquipmentHaveSet(gear->gearsetid())
               ? fmt::format("<color={}>{}</color>", GearTexts::GearSetColor, name)
               : name;
}

}  // namespace

// Opens a chest of gear from the shop for glory: of up to four pieces, the player keeps the one that he likes
// best. The first one lies in his bag already, so that he loses nothing if the game ends here.
class TournamentCollectRewardPage : public BasePage {
  public:
    std::string GetPagePath() const override { return PagePaths::TournamentCollectReward; }

    void OnCreate() override {
        for (int place = 0; place < MAX_REWARD_COUNT; ++place) {
            if (auto* icon = FindPart<ItemStarIconWithBackgroundView>(GetPath(place, "itemStar")))
                icon->Init({130, 130, 21, 28, 4, 0});
            InitButton(GetPath(place, "getButton"), true);
        }
        InitButton(SURE, true);
        InitButton(CANCEL, false);
    }

    void SetParams(const UiParams& uiParams) override {
        BasePage::SetParams(uiParams);
        m_choice = uiParams.Get<TournamentCollectRewardModel>(Identifies::COLLECT_REWARD);
        HideRewards();
        SetText(DESCRIPTION, GetText("tournament.collect.selectDesc"));
        if (m_choice.gears.empty()) return Close();
        if (auto* chest = FindPart<ChestView>(CHEST))
            chest->Open(ChestView::PickAnimationName(BoxType::Blue), [this] { ShowChoice(); });
    }

  private:
    static std::string GetPath(int place, const char* part) {
        return fmt::format("content/icons/item_{}/{}", place, part);
    }
    void InitButton(const std::string& path, bool isGreen) {
        if (auto* button = FindPart<CommonButton>(path))
            button->Init({.isAvailable = true, .isGreenBackgound = isGreen});
    }
    void SetButton(const std::string& path, const char* text, std::function<void()> clicked) {
        auto* button = FindPart<CommonButton>(path);
        if (!button) return;
        button->SetPrice(GetText(text), 28, false, WHITE);
        Bind(button->OnClick(), std::move(clicked));
    }
    void HideRewards() {
        for (int place = 0; place < MAX_REWARD_COUNT; ++place)
            ShowPart(fmt::format("content/icons/item_{}", place), false);
    }

    void ShowChoice() {
        ShowPart(BUTTONS, false);
        ShowPart(CHEST, true);
        SetText(DESCRIPTION, GetText("tournament.collect.selectDesc"));
        for (int place = 0; place < std::min(MAX_REWARD_COUNT, int(m_choice.gears.size())); ++place) {
            const int32_t gearId = m_choice.gears[size_t(place)];
            ShowReward(place, gearId, false);
            SetButton(GetPath(place, "getButton"), "tournament.collect.get",
                      [this, gearId] { ShowConfirmation(gearId); });
        }
    }

    void ShowConfirmation(int32_t gearId) {
        HideRewards();
        ShowReward(0, gearId, true);
        SetText(DESCRIPTION, GetText("tournament.collect.sureDesc"));
        ShowPart(CHEST, false);
        ShowPart(BUTTONS, true);
        SetButton(CANCEL, "tournament.collect.cancel", [this] { ShowChoice(); });
        SetButton(SURE, "tournament.collect.sure", [this, gearId] {
            player<StorePurchases>().ExchangeBoxedGear(m_choice.defaultInstanceID, gearId);
            Close();
        });
    }

    // The chosen piece stands alone: larger, without card and button.
    void ShowReward(int place, int32_t gearId, bool isAlone) {
        if (engine::Node* reward = FindPart(fmt::format("content/icons/item_{}", place))) {
            reward->SetActive(true);
            reward->SetScale(isAlone ? 1.6f : 1);
        }
        ShowPart(GetPath(place, "card"), !isAlone);
        ShowPart(GetPath(place, "getButton"), !isAlone);
        if (auto* icon = FindPart<ItemStarIconWithBackgroundView>(GetPath(place, "itemStar"))) {
            const auto model = ItemIcons::GenerateItemStarIcon_Gear(gearId);
            ItemStarIconWithBackgroundView::InteractiveEvent(model, *icon);
            icon->UpdateContents(model);
        }
        SetText(GetPath(place, "name"), GetName(gearId));
        const int owned = GetOwnedNumber(gearId);
        ShowPart(GetPath(place, "owned"), owned > 0);
        SetText(GetPath(place, "owned"), GetText("lottery.gear.owned", owned));
    }

    // Without the piece that has just come out of the chest.
    int GetOwnedNumber(int32_t gearId) const {
        return player<GearController>().FindGearNumByConfigId(gearId) - (gearId == m_choice.defaultGearID);
    }

    void Close() { PageManager::ClosePage(GetPagePath()); }

    TournamentCollectRewardModel m_choice;
};

static const engine::RegisterComponent s_tournamentCollectRewardPage =
    engine::ComponentFields<TournamentCollectRewardPage>("TournamentCollectRewardPage");

}  // namespace game
