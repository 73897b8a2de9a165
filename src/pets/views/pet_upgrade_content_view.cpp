#include "app/identifies.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "engine/figure/figure.h"
#include "engine/scene/component_type.h"
#include "pets/pet_model.h"
#include "pets/pet_upgrades.h"
#include "pets/views/pet_gifts.h"
#include "pets/views/pet_property_line.h"
#include "pets/views/pet_tab_view.h"
#include "pets/views/pet_target_view.h"
#include "player/dialogs.h"
#include "player/wallet.h"
#include "proto/pets_config.pb.h"
#include "ui/buttons/common_button.h"
#include "ui/buttons/price_button.h"
#include "ui/stage/figure_stage.h"
#include "ui/widgets/cell_row.h"

namespace game {
namespace {

using State = PetCheckUpgradeState;

constexpr double SECONDS_BEFORE_REPEATING = 1.1, SECONDS_BETWEEN = 0.1;

const char* FindRefusal(State state) {
    switch (state) {
        case State::MAX_LEVEL_LIMITED:
            return "pet.upgrade.maxLevel";
        case State::SRAR_LEVEL_LIMITED:
            return "pet.upgrade.maxStarLevel";
        default:
            return nullptr;
    }
}

}  // namespace

// Where a pet grows: each press on the button is a level, and a finger that stays there wins one after the
// other.
class PetUpgradeContentView : public PetTabView {
  public:
    void OnActivate() override {
        PetTabView::OnActivate();
        auto* button = GetNode().Find<CommonButton>("upgradeButton");
        if (!button) return;
        using Touch = engine::Delegate<void()>;
        Bind(button->OnClick(), [this] { OnClickedUpgradeButton(); });
        button->SetTouchStartEvent(Touch::To<&PetUpgradeContentView::OnUpgradeButtonTouchStart>(this));
        button->SetTouchEndEvent(Touch::To<&PetUpgradeContentView::OnUpgradeButtonTouchEnd>(this));
    }
    void OnDeactivate() override {
        PetTabView::OnDeactivate();
        OnUpgradeButtonTouchEnd();
        auto* button = GetNode().Find<CommonButton>("upgradeButton");
        if (!button) return;
        button->RemoveTouchStartEvent();
        button->RemoveTouchEndEvent();
    }

  protected:
    void ShowPet(PetModel& shown) override {
        if (auto* target = GetNode().Find<PetTargetView>("about/preference"))
            target->UpdateContent(*shown.Config());
        if (engine::Node* lines = GetNode().Find("about/basePropertyLine"))
            ShowCells<CollectionablePropertyLineCellView>(*lines, "CollectionablePropertyLineCellViewModel",
                                                          MakePropertyLines(shown.GetBaseAttributes()));
        if (engine::Node* gifts = GetNode().Find("about/upgradeProperty")) ShowPetGifts(*gifts, shown);
        if (auto* button = GetNode().Find<CommonButton>("upgradeButton")) {
            const State state = player<PetUpgrades>().UpgradePetLevelEnable(shown);
            ShowPriceButton(*button, {.title = GetText("rpg.common.upgrade"),
                                      .price = PetUpgrades::GetPriceUpgradePetLevel(shown.PetLevel(), 1),
                                      .isAvailable = state != State::SRAR_LEVEL_LIMITED,
                                      .isMax = state == State::MAX_LEVEL_LIMITED});
        }
    }

  private:
    void OnUpgradeButtonTouchStart() {
        if (m_isHeld) return;
        m_isHeld = m_isArmed = true;
        Run(UpgradeWhileHeld());
    }
    void OnUpgradeButtonTouchEnd() {
        m_isHeld = false;
        StopRoutines();
    }
    engine::Routine UpgradeWhileHeld() {
        co_await engine::Seconds(SECONDS_BEFORE_REPEATING);
        while (m_isHeld) {
            m_isArmed = true;
            OnClickedUpgradeButton();
            co_await engine::Seconds(SECONDS_BETWEEN);
        }
    }

    // The click that ends a long press brings no further level.
    void OnClickedUpgradeButton() {
        if (!m_isArmed || !pet()) return;
        m_isArmed = false;
        const std::shared_ptr<PetModel> shown = pet();
        const State state = player<PetUpgrades>().UpgradePetLevelEnable(*shown);
        if (state != State::UPGRADEABLE) {
            m_isHeld = false;
            if (const char* refusal = FindRefusal(state)) return ShowTips(refusal);
            return player<Wallet>().TellWhatIsMissing(
                PetUpgrades::GetPriceUpgradePetLevel(shown->PetLevel(), 1));
        }
        player<PetUpgrades>().UpgradePetLevel(*shown);
        MessageCenter::SendMessage(
            TypableMessage(MessageType::Model_Pet_Levelup_Success).Add(Identifies::PET_LEVELUP_MODEL, shown));
        if (auto* stage = GetNode().Find<FigureStage>("scene/stage")) stage->PlayEffect();
    }

    bool m_isHeld = false;
    bool m_isArmed = false;  // one level may be won
};

static const engine::RegisterComponent s_petUpgradeContentView =
    engine::ComponentFields<PetUpgradeContentView>("PetUpgradeContentView");

}  // namespace game
