#include "battle/views/battle_slot_item_view.h"

#include "assets/skeleton_animation_manager.h"
#include "battle/actor_defines.h"
#include "battle/engine/commands/battle_commands.h"
#include "battle/modes/battle_model.h"
#include "battle/team/user_actor_model.h"
#include "battle/views/battle_actor_info_item_view.h"
#include "engine/figure/figure_views.h"
#include "engine/scene/component_type.h"
#include "heroes/hero_model.h"
#include "proto/battle_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace game {
namespace {

using engine::Tween;
using engine::Vec2;
using Time = ActorDefines::TimeType;
using Torvane::Game::PBActionConfig;

constexpr float FIGURE_SCALE = 0.6f, READY_SCALE = 0.75f;
constexpr const char *IDLE = "Idle", *MOVE = "Move", *HURT = "Hurt", *DIE = "Die", *WIN = "Win";

float GetTime(Time time) {
    const auto& battle = BattleModel::Current();
    return ActorTimeConfig::GetTimeAttribute(time,
                                             battle ? battle->speedValue : FlagModel::SpeedFlag::Origin);
}

template <class Entries>
std::string First(const Entries& entries, const char* fallback = "") {
    return entries.empty() ? fallback : entries.Get(0).value();
}

bool Hurts(CommandID id) {
    switch (id) {
        case CommandID::ActiveSkillDamage:
        case CommandID::CritcalDamage:
        case CommandID::BuffDamage:
        case CommandID::BeheadedKillDamage:
        case CommandID::ReceiveDamage:
        case CommandID::ShieldDamage:
        case CommandID::InterveneDamage:
        case CommandID::ParryDamage:
            return true;
        default:
            return false;
    }
}

}  // namespace

void BattleSlotItemView::Init(const BaseActorModel& actor, Vec2 place, Field field) {
    m_actor = &actor;
    m_place = place;
    m_field = std::move(field);
    GetNode().SetLocalPosition(place);
    MakeFigure();
    if (BattleActorInfoItemView* info = GetInfo()) info->InitContent(actor);
    Idle();
}

void BattleSlotItemView::MakeFigure() {
    auto& figures = SkeletonAnimationManager::Instance();
    if (const auto* hero = dynamic_cast<const UserActorModel*>(m_actor)) {
        const HeroModel& model = hero->Hero();
        const auto* heroClass = model.classConfig();
        auto skins = SkeletonAnimationManager::GetDefaultSkinIdsOfHero(*heroClass);
        for (const auto& body : Column(heroClass->bodyskinpartids())) {
            skins.push_back(body.value());
            break;
        }
        for (const int32_t skin :
             SkeletonAnimationManager::GetSkinIdsOfHero(model.configId, model.ClothesMap))
            skins.push_back(skin);
        m_figure = figures.GenBattleFeildsAvatar(model.configId, heroClass->skeletonname(), skins);
    } else {
        m_figure = figures.GenBattleFeildsAvatar(m_actor->GetConfigID());
    }
    m_figure->SetParent(&GetNode());
    m_figure->SetLocalPosition({0, 0});
    // Both sides look at each other.
    const float side = m_actor->GetGroup() == ActorGroup::User ? 1.f : -1.f;
    m_figure->SetScale(Vec2{side * FIGURE_SCALE, FIGURE_SCALE});
    m_figure->SetLayerOfTree(GetNode().GetLayer());
    const auto place = size_t(std::clamp(m_actor->GetPosition(), 1, 6));
    m_sortingOrder = m_actor->GetGroup() == ActorGroup::User ? ActorDefines::userSortOrderMap[place]
                                                             : ActorDefines::enemySortOrderMap[place];
    if (auto* shown = m_figure->Get<engine::WorldFigure>()) shown->SetSortingOrder(m_sortingOrder);
    if (engine::Figure* figure = GetFigure()) figure->SetTimeScale(GetTime(Time::ANIMATION_SCALE));
}

engine::Figure* BattleSlotItemView::GetFigure() const {
    return m_figure ? engine::FindFigure(*m_figure) : nullptr;
}

BattleActorInfoItemView* BattleSlotItemView::GetInfo() const {
    return GetNode().Find<BattleActorInfoItemView>("info");
}

// Heroes fight as their class does, monsters have an action of their own.
const PBActionConfig* BattleSlotItemView::GetAction() const {
    if (const auto* hero = dynamic_cast<const UserActorModel*>(m_actor))
        return GetConfig<PBActionConfig>(hero->Hero().classId);
    const auto* monster = GetConfig<Torvane::Game::PBMonsterConfig>(m_actor->GetConfigID());
    return monster ? GetConfig<PBActionConfig>(monster->actionid()) : nullptr;
}

void BattleSlotItemView::Idle() {
    if (auto* shown = m_figure ? m_figure->Get<engine::WorldFigure>() : nullptr)
        shown->SetSortingOrder(m_sortingOrder);
    if (engine::Figure* figure = GetFigure()) figure->Play(IDLE, true);
}

// -------------------------------------------------------------------------------------------------- commands

void BattleSlotItemView::Display(const IBaseCommand& command) { m_play = Run(Play(command)); }

void BattleSlotItemView::Settle(const IBaseCommand& command) {
    m_play.Stop();
    GetNode().SetLocalPosition(m_place);
    if (command.id == CommandID::Die) return GetNode().SetActive(false);
    if (BattleActorInfoItemView* info = GetInfo()) info->ShowCommand(command);
    Idle();
}

engine::Routine BattleSlotItemView::Play(const IBaseCommand& command) {
    const int32_t id = m_actor->GetID();
    BattleActorInfoItemView* info = GetInfo();
    if (info) info->ShowCommand(command);
    if (const auto* buffs = dynamic_cast<const BuffUpdateCommand*>(&command))
        if (info) info->UpdateBuffContent(buffs->viewModel);
    if (Hurts(command.id)) {
        co_await PlayOnce(HURT);
    } else if (command.id == CommandID::Attack) {
        co_await Strike(GetAction(), static_cast<const AttackCommand&>(command).targets);
    } else if (command.id == CommandID::ActiveSkill) {
        co_await Cast(static_cast<const ActiveSkillCommand&>(command));
    } else if (command.id == CommandID::ActiveSkillEffect) {
        co_await Strike(static_cast<const ActiveSkillEffectCommand&>(command).GetActionConfig(), {});
    } else if (command.id == CommandID::MoveTarget) {
        const Vec2 goal = m_field.getAttackPosition(static_cast<const MoveCommand&>(command).targetID);
        co_await MoveTo(goal, GetTime(Time::MOVE_TARGET), ActorDefines::moveSortOrder);
    } else if (command.id == CommandID::MoveBack) {
        co_await MoveTo(m_place, GetTime(Time::MOVE_BACK), 0);
    } else if (command.id == CommandID::Die) {
        co_await Die();
    } else {
        co_await engine::NextFrame();
    }
    if (command.id != CommandID::Die && command.id != CommandID::MoveTarget) Idle();
    m_field.onFinished(id);
}

engine::Routine BattleSlotItemView::PlayOnce(std::string animation) {
    engine::Figure* figure = GetFigure();
    if (figure && figure->HasAnimation(animation)) co_await figure->Play(animation);
}

// The targets react when the blow lands; without such a moment, at its end.
engine::Routine BattleSlotItemView::Strike(const PBActionConfig* action, std::vector<int32_t> targets) {
    engine::Figure* figure = GetFigure();
    if (!action || !figure) {
        m_field.onHit(targets);
        co_return;
    }
    const std::string hit = First(action->hurteventname()), effect = First(action->strikeeffectname());
    const auto land = [self = engine::Ref(this), targets, effect, hasLanded = std::make_shared<bool>(false)] {
        if (!self || std::exchange(*hasLanded, true)) return;
        self->m_field.onHit(targets);
        for (const int32_t target : targets)
            if (!effect.empty()) self->m_field.showEffect(effect, target);
    };
    figure->GetSignalled().RemoveAll();  // of a strike that was cut short
    figure->GetSignalled().Add([hit, land](const std::string& signal) {
        if (signal == hit) land();
    });
    co_await figure->Play(First(action->strikeanimationname(), "Attack"));
    land();
}

// A skill that is ready pulses before it strikes.
engine::Routine BattleSlotItemView::Cast(const ActiveSkillCommand& command) {
    const auto* action = GetConfig<PBActionConfig>(command.GetSkillConfig().actionid());
    const std::vector<int32_t> targets = command.GetTargetList();
    m_field.showEffect("skill_cast_101", m_actor->GetID());
    const float side = m_actor->GetGroup() == ActorGroup::User ? 1.f : -1.f;
    const float seconds = 0.5f / GetTime(Time::RELEASE_SKILL_SCALE);
    if (auto* shown = m_figure->Get<engine::WorldFigure>())
        shown->SetSortingOrder(m_sortingOrder + ActorDefines::moveSortOrder);
    co_await Tween::Scale(*m_figure, Vec2{side * READY_SCALE, READY_SCALE}, seconds).Play();
    co_await Tween::Scale(*m_figure, Vec2{side * FIGURE_SCALE, FIGURE_SCALE}, seconds).Play();
    co_await Strike(action ? action : GetAction(), targets);
}

engine::Routine BattleSlotItemView::MoveTo(Vec2 goal, float seconds, int addedOrder) {
    if (auto* shown = m_figure->Get<engine::WorldFigure>())
        shown->SetSortingOrder(m_sortingOrder + addedOrder);
    if (engine::Figure* figure = GetFigure()) figure->Play(MOVE, true);
    co_await Tween::MoveLocal(GetNode(), goal, seconds).With(engine::Ease::Linear).Play();
}

engine::Routine BattleSlotItemView::Die() {
    if (BattleActorInfoItemView* info = GetInfo()) info->GetNode().SetActive(false);
    engine::Figure* figure = GetFigure();
    if (figure && figure->HasAnimation(DIE)) co_await figure->Play(DIE);
    auto* shown = m_figure ? m_figure->Get<engine::WorldFigure>() : nullptr;
    if (shown) co_await engine::TweenAlpha(*shown, 0, 0.25f).Play();
    GetNode().SetActive(false);
}

void BattleSlotItemView::PlayWin() {
    engine::Figure* figure = GetFigure();
    if (figure && figure->HasAnimation(WIN)) figure->Play(WIN, true);
}

void BattleSlotItemView::WalkIn(Vec2 from) {
    constexpr float SECONDS = 0.5f;
    GetNode().SetLocalPosition(from);
    if (engine::Figure* figure = GetFigure()) figure->Play(MOVE, true);
    Tween::MoveLocal(GetNode(), m_place, SECONDS)
        .OnDone([self = engine::Ref(this)] {
            if (self) self->Idle();
        })
        .Play();
}

void BattleSlotItemView::SetChoosable(bool isChoosable) {
    if (engine::Node* arrow = GetNode().Find("arrow")) arrow->SetActive(isChoosable);
}

void BattleSlotItemView::OnPointerClick(engine::PointerEvent&) { m_field.onTapped(m_actor->GetID()); }

static const engine::RegisterComponent s_view =
    engine::ComponentFields<BattleSlotItemView>("BattleSlotItemView");

}  // namespace game
