#include "app/identifies.h"
#include "app/localization_service.h"
#include "app/message_center.h"
#include "app/string_custom_format.h"
#include "assets/sprite_cache.h"
#include "engine/figure/figure.h"
#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "pets/pet_model.h"
#include "pets/pet_texts.h"
#include "pets/pet_upgrades.h"
#include "pets/views/pet_property_line.h"
#include "pets/views/pet_tab_view.h"
#include "pets/views/pet_target_view.h"
#include "proto/pets_config.pb.h"
#include "storage/config_access.h"
#include "ui/buttons/button_com.h"
#include "ui/buttons/common_button.h"
#include "ui/buttons/price_button.h"
#include "ui/stage/figure_stage.h"
#include "ui/tips/held_tip.h"
#include "ui/tips/tiny_tips_page.h"
#include "ui/tips/tool_tips_page.h"
#include "ui/widgets/cell_row.h"

namespace game {
namespace {

using State = PetCheckUpgradeState;

constexpr double SECONDS_BEFORE_REPEATING = 1.1, SECONDS_BETWEEN = 0.1;
constexpr const char* REACHED = "<color=#7BCE21>{}</color>";

std::string Read(const char* key) { return LocalizationService::Instance().Get(key); }

const char* FindRefusal(State state) {
    switch (state) {
        case State::MAX_LEVEL_LIMITED:
            return "pet.upgrade.maxLevel";
        case State::SRAR_LEVEL_LIMITED:
            return "pet.upgrade.maxStarLevel";
        case State::NOT_ENOUGHT_CURRENCY:
            return "rpg.common.error.currency";
        default:
            return nullptr;
    }
}

}  // namespace

// A gift that a pet gains with a level.
struct PetUpgradePropertyCellViewModel {
    int32_t level = 0;
    bool active = false;  // the pet has reached it
    std::string title, desc;
};

class PetUpgradePropertyCellView : public BaseView {
  public:
    void UpdateContent(const PetUpgradePropertyCellViewModel& model) {
        if (auto* ground = GetNode().Get<engine::Image>())
            ground->SetSprite(SpriteCache::LoadCachedSprite(model.active ? "bg_bonus_attributes_01"
                                                                         : "bg_bonus_attributes_02"));
        if (auto* text = GetNode().Find<engine::Text>("levelText"))
            text->SetText(fmt::format("LV {}", model.level));
        if (auto* button = GetNode().Get<ButtonCom>())
            ShowTipWhileHeld(*button, [model](const engine::PointerEvent& event) {
                ToolTipsPage::ShowTips(model.title, model.desc, event.position, false);
            });
    }
};

// Where a pet grows: each press on the button is a level, and a finger that stays there wins one after the
// other.
class PetUpgradeContentView : public PetTabView {
  public:
    void OnActivate() override {
        PetTabView::OnActivate();
        auto* button = GetNode().Find<CommonButton>("upgradeButton");
        if (!button) return;
        using Touch = engine::Delegate<void()>;
        button->OnClick().Add([this] { OnClickedUpgradeButton(); });
        button->SetTouchStartEvent(Touch::To<&PetUpgradeContentView::OnUpgradeButtonTouchStart>(this));
        button->SetTouchEndEvent(Touch::To<&PetUpgradeContentView::OnUpgradeButtonTouchEnd>(this));
    }
    void OnDeactivate() override {
        PetTabView::OnDeactivate();
        OnUpgradeButtonTouchEnd();
        auto* button = GetNode().Find<CommonButton>("upgradeButton");
        if (!button) return;
        button->OnClick().RemoveAll();
        button->RemoveTouchStartEvent();
        button->RemoveTouchEndEvent();
    }

  protected:
    void ShowPet(PetModel& shown) override {
        if (auto* target = GetNode().Find<PetTargetView>("preference"))
            target->UpdateContent(*shown.Config());
        if (engine::Node* lines = GetNode().Find("basePropertyLine"))
            ShowCells<CollectionablePropertyLineCellView>(*lines, "CollectionablePropertyLineCellViewModel",
                                                          MakePropertyLines(shown.GetBaseAttributes()));
        UpdateUpgradeProperty(shown);
        if (auto* button = GetNode().Find<CommonButton>("upgradeButton")) {
            const State state = player<PetUpgrades>().UpgradePetLevelEnable(shown);
            ShowPriceButton(*button, {.title = Read("rpg.common.upgrade"),
                                      .price = PetUpgrades::GetPriceUpgradePetLevel(shown.PetLevel(), 1),
                                      .isAvailable = state != State::SRAR_LEVEL_LIMITED,
                                      .isMax = state == State::MAX_LEVEL_LIMITED});
        }
    }

  private:
    void UpdateUpgradeProperty(const PetModel& shown) {
        engine::Node* row = GetNode().Find("upgradeProperty");
        if (!row) return;
        std::vector<PetUpgradePropertyCellViewModel> gifts;
        for (const PetGift& gift : shown.GetGifts()) {
            const auto* attribute = GetConfig<Torvane::Game::PBPetAttributeConfig>(gift.attriteuteId);
            if (!attribute) continue;
            const bool isReached = shown.PetLevel() >= gift.activeLevel;
            const auto colour = [&](const std::string& text) {
                return isReached ? fmt::format(fmt::runtime(REACHED), text) : text;
            };
            gifts.push_back(
                {gift.activeLevel, isReached,
                 colour(StringCustomFormat::CustomFormat(Read("pet.upgrade.levelDetail"), gift.activeLevel)),
                 colour(PetTexts::GetPetAttirbuteDescString(gift.attriteuteId))});
        }
        ShowCells<PetUpgradePropertyCellView>(*row, "PetUpgradePropertyCellView", gifts);
    }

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
            if (const char* refusal = FindRefusal(state)) TinyTipsPage::ShowTips(Read(refusal));
            return;
        }
        player<PetUpgrades>().UpgradePetLevel(*shown);
        MessageCenter::SendMessage(
            TypableMessage(MessageType::Model_Pet_Levelup_Success).Add(Identifies::PET_LEVELUP_MODEL, shown));
        if (auto* stage = GetNode().Find<FigureStage>("scene/stage")) stage->PlayEffect();
    }

    bool m_isHeld = false;
    bool m_isArmed = false;  // one level may be won
};

static const engine::RegisterComponent s_cell =
    engine::ComponentFields<PetUpgradePropertyCellView>("PetUpgradePropertyCellView");
static const engine::RegisterComponent s_tab =
    engine::ComponentFields<PetUpgradeContentView>("PetUpgradeContentView");

}  // namespace game
