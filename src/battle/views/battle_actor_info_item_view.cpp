#include "battle/views/battle_actor_info_item_view.h"

#include <algorithm>

#include "app/custom_double.h"
#include "app/localization_service.h"
#include "assets/asset_bundle_config_map.h"
#include "assets/packed_assets.h"
#include "assets/sprite_cache.h"
#include "battle/engine/base_actor_model.h"
#include "battle/engine/buff_view_model.h"
#include "battle/engine/commands/battle_commands.h"
#include "engine/base/hex_color.h"
#include "engine/scene/component_type.h"
#include "engine/scene/template.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace game {
namespace {

using engine::Tween;

constexpr const char *FILL = "bar/fill", *LEVEL = "level", *BUFFS = "buffs", *NUMBERS = "numbers";
constexpr float FILL_WIDTH = 124;
constexpr float STEP = 46;  // from one number to the next
constexpr double NO_NUMBER = -1;

struct NumberLook {
    const char* color;
    float size, rise, seconds;
};
constexpr NumberLook LOOKS[] = {{"#ffffff", 0.9f, 70, 0.7f},
                                {"#ffb02e", 1.5f, 90, 1.0f},
                                {"#c3cdfa", 0.9f, 60, 0.9f},
                                {"#7dff6e", 1.0f, 80, 0.9f},
                                {"#7fd4ff", 0.9f, 70, 0.9f}};

// Words that a command is told with, where it has no number.
const char* FindWord(CommandID id) {
    switch (id) {
        case CommandID::BuffTaunt:
            return "pve.battle.word.taunt";
        case CommandID::BuffTakeAim:
            return "pve.battle.word.aim";
        case CommandID::BuffConfusion:
            return "pve.battle.word.confused";
        case CommandID::BuffImmunteControl:
            return "pve.battle.word.immune";
        case CommandID::BuffComboHit:
            return "pve.battle.word.combo";
        case CommandID::BuffDamageLink:
            return "pve.battle.word.linked";
        case CommandID::BuffSuckBlood:
            return "pve.battle.word.lifeSteal";
        case CommandID::BuffBounceHit:
            return "pve.battle.word.reflect";
        case CommandID::BuffCounterHit:
            return "pve.battle.word.counter";
        case CommandID::InterveneByOther:
            return "pve.battle.word.protected";
        case CommandID::Dizzy:
            return "pve.battle.word.stunned";
        default:
            return nullptr;
    }
}

}  // namespace

void BattleActorInfoItemView::InitContent(const BaseActorModel& actor) {
    if (auto* level = GetNode().Find<engine::Text>(LEVEL)) level->SetText(std::to_string(actor.GetLevel()));
    if (auto* fill = GetNode().Find<engine::Image>(FILL))
        fill->SetSprite(SpriteCache::GetSprite(actor.GetGroup() == ActorGroup::User ? "hp_green" : "hp_red"));
    ShowHealth(1, 1);
}

void BattleActorInfoItemView::ShowHealth(double current, double max) {
    engine::Node* fill = GetNode().Find(FILL);
    if (!fill) return;
    const float share = max > 0 ? float(std::clamp(current / max, 0.0, 1.0)) : 0;
    fill->SetSize(engine::Axis::Horizontal, FILL_WIDTH * share);
}

void BattleActorInfoItemView::UpdateBuffContent(const BuffViewModel& buffs) {
    const engine::Node* row = GetNode().Find(BUFFS);
    if (!row) return;
    int shown = 0;
    for (const BuffCellViewModel& buff : buffs.ViewModels) {
        if (!buff.isEnable || buff.iconName().empty() || shown == row->GetChildCount()) continue;
        engine::Node* icon = row->GetChild(shown++);
        icon->SetActive(true);
        if (auto* image = icon->Get<engine::Image>())
            image->SetSprite(SpriteCache::GetSprite(buff.iconName()));
    }
    while (shown < row->GetChildCount()) row->GetChild(shown++)->SetActive(false);
}

// ------------------------------------------------------------------------------------------ numbers and
// words

void BattleActorInfoItemView::ShowCommand(const IBaseCommand& command) {
    if (const auto* health = dynamic_cast<const HealthCommand*>(&command)) {
        ShowHealth(health->CurrentHP, health->MaxHP);
        const std::string parry = LocalizationService::Instance().Get("pve.battle.word.parry");
        switch (command.id) {
            case CommandID::CritcalDamage:
            case CommandID::BeheadedKillDamage:
                return SetComponentObject(Look::Critical, health->amount, "");
            case CommandID::ParryDamage:
                return SetComponentObject(Look::Dodge, health->amount, parry);
            case CommandID::ActiveSkillHeal:
            case CommandID::BuffHeal:
            case CommandID::SuckBlood:
                return SetComponentObject(Look::Heal, health->amount, "");
            default:
                return SetComponentObject(Look::Damage, health->amount, "");
        }
    }
    if (const auto* shield = dynamic_cast<const ShieldDamageCommand*>(&command)) {
        ShowHealth(shield->CurrentHP, shield->MaxHP);
        if (shield->HasReceiveDamage()) SetComponentObject(Look::Damage, shield->DamageCount(), "");
        return SetComponentObject(Look::Shield, shield->AbsortDamageCount(),
                                  LocalizationService::Instance().Get("pve.battle.word.shield"));
    }
    if (command.id == CommandID::DodgeDamage) return ShowWord("pve.battle.word.dodge");
    if (const char* word = FindWord(command.id)) ShowWord(word);
}

void BattleActorInfoItemView::ShowWord(const char* key) {
    SetComponentObject(Look::Dodge, NO_NUMBER, LocalizationService::Instance().Get(key));
}

// Numbers that have risen are used again.
void BattleActorInfoItemView::SetComponentObject(Look look, double amount, const std::string& desc) {
    engine::Node* numbers = GetNode().Find(NUMBERS);
    if (!numbers) return;
    engine::Node* number = nullptr;
    for (const auto& child : numbers->GetChildren())
        if (!child->IsActive()) number = child.get();
    if (!number) {
        const TemplateRef source =
            PackedAssets::LoadTemplate(AssetBundleConfigMap::AB_BATTLE, "BattleNumber");
        number = source ? source->Instantiate(numbers) : nullptr;
    }
    auto* text = number ? number->Get<engine::Text>() : nullptr;
    if (!text) return;
    const char* sign = look == Look::Heal ? "+" : "-";
    std::string line = amount < 0 ? "" : sign + CustomDouble(amount).ToString();
    if (!desc.empty()) line = line.empty() ? desc : desc + " " + line;
    text->SetText(line);
    text->SetColor(engine::ReadHexColor(LOOKS[int(look)].color).value_or(engine::Color()));
    number->SetActive(true);
    Run(Rise(engine::Ref(number), look, m_rising++));
}

engine::Routine BattleActorInfoItemView::Rise(engine::Ref<engine::Node> number, Look look, int place) {
    const NumberLook& style = LOOKS[int(look)];
    const float y = STEP * float(place);
    auto* text = number->Get<engine::Text>();
    text->SetAlpha(1);
    number->SetAnchoredPosition({0, y});
    number->SetScale(style.size * 0.5f);
    co_await Tween::Scale(*number, style.size, style.seconds * 0.25f).With(engine::Ease::OutBack).Play();
    co_await Tween::MoveY(*number, y + style.rise, style.seconds * 0.5f).Play();
    --m_rising;
    if (number) co_await engine::TweenAlpha(*text, 0, style.seconds * 0.25f).Play();
    if (number) number->SetActive(false);
}

static const engine::RegisterComponent s_view =
    engine::ComponentFields<BattleActorInfoItemView>("BattleActorInfoItemView");

}  // namespace game
