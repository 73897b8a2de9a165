#include "steps/views/player_buff_row.h"

#include <set>

#include "assets/sprite_cache.h"
#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "proto/player_config.pb.h"
#include "steps/player_buff_texts.h"
#include "steps/player_buffs.h"
#include "steps/step_days.h"
#include "steps/step_models.h"
#include "storage/config_access.h"
#include "ui/buttons/button_com.h"
#include "ui/tips/held_tip.h"
#include "ui/tips/tool_tips_page.h"
#include "ui/widgets/cell_row.h"

namespace game {
namespace {

using Torvane::Game::PBPlayerBuffConfig;

// It has done its part for today. Better steps never end.
bool IsStepFull(const PBPlayerBuffConfig& buff) {
    return buff.playerbuffid() != PlayerBuffs::BETTER_STEPS &&
           buff.playerbuffmaxsteps() <= player<StepDays>().GetTodayActivity().totalSteps;
}

void ShowBuffTips(const PBPlayerBuffConfig& buff, engine::Vec2 finger) {
    using Texts = PlayerBuffTexts;
    const int32_t id = buff.playerbuffid();
    const Texts& texts = player<Texts>();
    if (!player<PlayerBuffs>().IsPlayerBuffActive(id))
        ToolTipsPage::ShowTips(Texts::GetDisableTalentBuffName(id), Texts::GetDisableTalentBuffDesc(id),
                               finger, false);
    else if (IsStepFull(buff))
        ToolTipsPage::ShowTips(Texts::GetTalentStepFullTitle(id), texts.GetTalentStepFullDesc(id), finger,
                               false);
    else
        ToolTipsPage::ShowTips(Texts::GetTalentBuffName(id), texts.GetTalentBuffDesc(id), finger, false);
}

}  // namespace

// One buff, bright while it works; it tells about itself while it is held.
class HealthTalentBuffItemCellView : public BaseView {
  public:
    void UpdateContent(int32_t id) {
        const auto* buff = GetConfig<PBPlayerBuffConfig>(id);
        if (!buff) return;
        const bool isAtWork = player<PlayerBuffs>().IsPlayerBuffActive(id) && !IsStepFull(*buff);
        if (auto* icon = GetNode().Find<engine::Image>("icon"))
            icon->SetSprite(SpriteCache::GetSprite(isAtWork ? buff->playerbufficonname()
                                                            : buff->playerbuffinactiveiconname()));
        if (auto* button = GetNode().Get<ButtonCom>())
            ShowTipWhileHeld(*button, [id](const engine::PointerEvent& event) {
                if (const auto* held = GetConfig<PBPlayerBuffConfig>(id)) ShowBuffTips(*held, event.position);
            });
    }
};

void HealthTalentBuffContentView::OnReloadContent() {
    std::set<int32_t> ids;
    for (const PBPlayerBuffConfig& buff : GetAllConfigs<PBPlayerBuffConfig>())
        ids.insert(buff.playerbuffid());
    ShowCells<HealthTalentBuffItemCellView>(GetNode(), "HealthTalentBuffItemCellView", ids);
}

static const engine::RegisterComponent s_healthTalentBuffItemCellView =
    engine::ComponentFields<HealthTalentBuffItemCellView>("HealthTalentBuffItemCellView");
static const engine::RegisterComponent s_healthTalentBuffContentView =
    engine::ComponentFields<HealthTalentBuffContentView>("HealthTalentBuffContentView");

}  // namespace game
