/*
 * Shows how a fighter is doing: his health bar, level badge and buff icons, the numbers and words
 * that rise from him, and the bubble that introduces him. InitContent has to come first, as it
 * supplies the pool from which numbers, words and bubbles are taken; without a pool none appear.
 * ShowCommand first lets ShowState bring the bar and bubble up to date, then chooses what rises.
 * Numbers and words all go through SetComponentObject, which stacks them so that they don't cover
 * each other. Parts that the layout lacks are passed over.
 */
#include "battle/views/battle_actor_info_item_view.h"

#include <algorithm>

#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "battle/engine/base_actor_model.h"
#include "battle/engine/buff_view_model.h"
#include "battle/engine/commands/battle_commands.h"
#include "battle/views/floating_components.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/layouts.h"
#include "engine/ui/text.h"
#include "proto/battle_config.pb.h"
#include "storage/config_access.h"

namespace game {
namespace {

using engine::Tween;

constexpr const char *FILL = "bar/fill", *LOST = "bar/lost", *BUFFS = "buffs", *NUMBERS = "numbers";
constexpr float FILL_WIDTH = 108;
constexpr float STEP = 52;  // from one number to the next
// Stands in for the amount wherever only text is shown.
constexpr double NO_NUMBER = -1;

// Words that a command is told with, where it has no number.
const char* FindWord(CommandID id) {
    // The id alone decides, so a command listed here shows its word even if it also carries an
    // amount. Null sends ShowCommand on to the numbers.
    switch (id) {
        case CommandID::DodgeDamage:
            return "pve.battle.word.dodge";
        case CommandID::BuffTaunt:
            return "pve.battle.word.taunt";
        case CommandID::BuffTakeAim:
            return "pve.battle.word.aim";
        case CommandID::BuffBeheadedKill:
            return "pve.battle.word.behead";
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

// Elites and bosses among the enemies have a badge of their own.
const char* FindLevelBadge(const BaseActorModel& actor) {
    // Types 4 to 6 are elites, 7 and above are bosses.
    constexpr int32_t FIRST_ELITE = 4, FIRST_BOSS = 7;
    if (actor.GetGroup() == ActorGroup::User) return "icon_level_team_combat";
    const auto* monster =
        actor.IsMonster() ? GetConfig<Torvane::Game::PBMonsterConfig>(actor.GetConfigID()) : nullptr;
    // An enemy who is no monster, or whom the table lacks, counts as type 0 and gets the plain
    // badge.
    const int32_t type = monster ? monster->monstertypeid() : 0;
    // Bosses must be asked for first, because their types would pass the test for elites too.
    if (type >= FIRST_BOSS) return "icon_level_enemy_combat_boss";
    return type >= FIRST_ELITE ? "icon_level_enemy_combat_elite" : "icon_level_enemy_combat";
}

}  // namespace

// --------------------------------------------------------------------------------------------------- the bar

void BattleActorInfoItemView::InitContent(const BaseActorModel& actor, ComponentPool* components) {
    m_components = engine::Ref(components);
    SetText("level", std::to_string(actor.GetLevel()));
    if (auto* badge = GetNode().Find<engine::Image>("badge"))
        badge->SetSprite(SpriteCache::GetSprite(FindLevelBadge(actor)));
    if (auto* fill = GetNode().Find<engine::Image>(FILL))
        fill->SetSprite(SpriteCache::GetSprite(actor.GetGroup() == ActorGroup::User ? "hp_green" : "hp_red"));
    // The bar starts full whatever the actor's health is; the first command with health numbers
    // corrects it.
    ShowHealth(1, 1);
}

// What was lost stays pale for a moment.
void BattleActorInfoItemView::ShowHealth(double current, double max) {
    engine::Node *fill = GetNode().Find(FILL), *lost = GetNode().Find(LOST);
    if (!fill || !lost) return;
    // A maximum of 0 gives an empty bar instead of a division by zero, and health above the
    // maximum fills the bar without overrunning it.
    const float share = max > 0 ? float(std::clamp(current / max, 0.0, 1.0)) : 0;
    // The old share is needed below for the pale part. It stays untouched when the nodes are
    // missing, since the method has returned by then.
    const float before = std::exchange(m_shownShare, share);
    fill->SetActive(share > 0);
    fill->SetSize(engine::Axis::Horizontal, FILL_WIDTH * share);
    lost->SetActive(share < before);
    // After healing, or with no change, there is nothing pale to show. Past this line the old
    // share is above 0, so dividing by it is fine.
    if (share >= before) return;
    lost->SetSize(engine::Axis::Horizontal, FILL_WIDTH * before);
    // An earlier loss has left the node scaled down, so it must be reset before the new width
    // counts.
    lost->SetScale(1);
    // Falling from 0.75 to 0.5, the pale part starts 81 wide and shrinks to two thirds of that,
    // 54, which is just the width of the fill.
    Tween::Scale(*lost, engine::Vec2{share / before, 1}, 0.35f)
        .After(0.25f)
        .OnDone([lost = engine::Ref(lost)] {
            // The node may be gone when the movement ends, which is why a Ref is captured and
            // tested.
            if (lost) lost->SetActive(false);
        })
        .Play();
}

// The node for numbers isn't among these, so damage and words can still rise once the bar is
// hidden.
void BattleActorInfoItemView::HideBar() {
    for (const char* part : {"bar", "badge", "level", BUFFS}) ShowPart(part, false);
}

// The icons are nodes that the layout already has, and their count is the most that can be shown.
// Those left over are switched off. A row 120 wide whose icons would like 160 is scaled to 0.75;
// one with space to spare stays at 1.
void BattleActorInfoItemView::UpdateBuffContent(const BuffViewModel& buffs) {
    engine::Node* row = GetNode().Find(BUFFS);
    if (!row) return;
    int shown = 0;
    for (const BuffCellViewModel& buff : buffs.ViewModels) {
        // Buffs that are off or have no icon take up no node, so the visible icons stand without
        // gaps.
        if (!buff.isEnable || buff.iconName().empty() || shown == row->GetChildCount()) continue;
        engine::Node* icon = row->GetChild(shown++);
        icon->SetActive(true);
        if (auto* image = icon->Get<engine::Image>())
            image->SetSprite(SpriteCache::GetSprite(buff.iconName()));
    }
    while (shown < row->GetChildCount()) row->GetChild(shown++)->SetActive(false);
    // More than there is room for would lie on the next fighter's level.
    row->SetScale(std::min(1.0f, row->GetWidth() / std::max(engine::GetPreferredSize(*row).x, 1.0f)));
}

// --------------------------------------------------------------------------------------- numbers and words

void BattleActorInfoItemView::ShowState(const IBaseCommand& command) {
    // Only what lasts is changed here, the bar and the bubble; no number or word rises.
    if (const auto* health = dynamic_cast<const HealthCommand*>(&command))
        ShowHealth(health->CurrentHP, health->MaxHP);
    if (const auto* shield = dynamic_cast<const ShieldDamageCommand*>(&command))
        ShowHealth(shield->CurrentHP, shield->MaxHP);
    if (command.id == CommandID::ActorRestoreLayer) EndIntroduction();
}

void BattleActorInfoItemView::ShowCommand(const IBaseCommand& command) {
    // This comes before everything else because nearly every branch below returns early.
    ShowState(command);
    if (const auto* introduction = dynamic_cast<const BattleIntroduceCommand*>(&command))
        return Introduce(*introduction);
    if (const auto* shield = dynamic_cast<const ShieldDamageCommand*>(&command)) {
        // Damage that got past the shield has a number of its own. It is spawned first and so
        // takes the lower free place, with the absorbed amount on the next free one above.
        if (shield->HasReceiveDamage()) SetComponentObject("DamageComponent", shield->DamageCount(), "");
        return SetComponentObject("ShieldComponent", shield->AbsortDamageCount(),
                                  GetText("pve.battle.word.shield"));
    }
    if (const char* word = FindWord(command.id)) return ShowWord(word);
    const auto* health = dynamic_cast<const HealthCommand*>(&command);
    if (!health) return;
    // A dodge shows its word in place of the amount, whatever the id of the command.
    if (health->WasDodged()) return ShowWord("pve.battle.word.dodge");
    switch (command.id) {
        case CommandID::CritcalDamage:
            return SetComponentObject("CriticalComponent", health->amount,
                                      GetText("pve.battle.word.critical"));
        case CommandID::BeheadedKillDamage:
            return SetComponentObject("CriticalComponent", health->amount,
                                      GetText("pve.battle.word.beheaded"));
        case CommandID::ParryDamage:
            return SetComponentObject("DodgeElseComponent", health->amount, GetText("pve.battle.word.parry"));
        case CommandID::ActiveSkillHeal:
        case CommandID::BuffHeal:
        case CommandID::SuckBlood:
            return SetComponentObject("HealComponent", health->amount, "");
        // Any other health command counts as damage, so a new kind of healing needs a case above
        // or it will look like a hit.
        default:
            return SetComponentObject("DamageComponent", health->amount, "");
    }
}

void BattleActorInfoItemView::ShowWord(const char* key) {
    // The insertion tells whether the key is new, so a word that m_words already holds isn't shown
    // again. Numbers aren't held back like this.
    if (m_words.insert(key).second) SetComponentObject("DodgeElseComponent", NO_NUMBER, GetText(key));
}

// Above his hat: he is looked at while he gathers his strength.
void BattleActorInfoItemView::ShowSkill(const std::string& name) {
    constexpr float ABOVE = 76;
    // Goes past ShowWord and its memory, so the same skill can be named each time it is used.
    SetComponentObject("DodgeElseComponent", NO_NUMBER, name, ABOVE);
}

void BattleActorInfoItemView::SetComponentObject(const char* kind, double amount, const std::string& desc,
                                                 float above) {
    engine::Node* numbers = GetNode().Find(NUMBERS);
    auto* component =
        numbers && m_components ? m_components->Spawn<FloatingComponent>(kind, *numbers) : nullptr;
    if (!component) return;
    // The lowest free place is taken: with 0 and 2 in use the new number gets 1, and starts 52
    // above the height asked for.
    int place = 0;
    while (m_takenPlaces.contains(place)) ++place;
    m_takenPlaces.insert(place);
    component->UpdateContents(amount, desc);
    component->Play(above + STEP * float(place),
                    [self = engine::Ref(this), component = engine::Ref(component), place] {
                        // The movement can outlast the view, and then there is no place left to
                        // give back.
                        if (!self) return;
                        // The place is freed even if the component has gone, or later numbers
                        // would start higher and higher.
                        self->m_takenPlaces.erase(place);
                        if (component && self->m_components) self->m_components->Despawn(*component);
                    });
}

// ------------------------------------------------------------------------------------------------- bubbles

// The arrow points at him: a bubble whose arrow leaves the lower edge hangs above.
void BattleActorInfoItemView::Introduce(const BattleIntroduceCommand& command) {
    // There is one bubble at a time, so the old one goes back to the pool before the next is
    // taken.
    EndIntroduction();
    auto* bubble =
        m_components ? m_components->Spawn<IntroduceComponent>("IntroduceComponent", GetNode()) : nullptr;
    if (!bubble) return;
    using Arrow = IntroduceArrowType;
    const bool isAbove = command.arrowType == Arrow::BottomLeft || command.arrowType == Arrow::BottomRight;
    // An arrow at the left edge means that the bubble lies to his right. BottomLeft gives 110 and
    // 300, TopRight gives -110 and -130.
    const bool isRight = command.arrowType == Arrow::BottomLeft || command.arrowType == Arrow::TopLeft;
    bubble->GetNode().SetAnchoredPosition({isRight ? 110.f : -110.f, isAbove ? 300.f : -130.f});
    bubble->UpdateContent(command.arrowType, command.desc);
    m_introduction = engine::Ref(bubble);
}

// Can be called when no bubble is open, as Introduce does each time. The reference is cleared even
// if the pool is gone.
void BattleActorInfoItemView::EndIntroduction() {
    if (m_introduction && m_components) m_components->Despawn(*m_introduction);
    m_introduction = {};
}

static const engine::RegisterComponent s_battleActorInfoItemView =
    engine::ComponentFields<BattleActorInfoItemView>("BattleActorInfoItemView");

}  // namespace game
