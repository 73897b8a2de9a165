#include "battle/views/battle_round_content_view.h"

#include <algorithm>

#include "app/message_center.h"
#include "app/texts.h"
#include "assets/icon_lookups.h"
#include "battle/actor_defines.h"
#include "battle/battle_controller.h"
#include "battle/engine/commands/battle_commands.h"
#include "battle/modes/battle_model.h"
#include "battle/team/user_actor_model.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "heroes/hero_model.h"
#include "proto/battle_config.pb.h"
#include "ui/widgets/cell_row.h"

namespace game {
namespace {

// The command that a message is about, if it is of this kind.
template <class Command>
std::shared_ptr<const Command> GetCommand(const Message& message) {
    return std::dynamic_pointer_cast<const Command>(
        message.Get<std::shared_ptr<const IBaseCommand>>(ActorDefines::COMMAND_ID));
}

}  // namespace

void BattleRoundContentView::OnActivate() {
    BaseView::OnActivate();
    using View = BattleRoundContentView;
    Listen<&View::OnSideEnters>(MessageType::Battle_FightPrepare, MessageType::View_Battle_NextBracket,
                                MessageType::View_Battle_NextHeroRound);
    Listen<&View::OnSelectSkill>(MessageType::View_Battle_SelectSkill);
    Listen<&View::OnUpdateSkill>(MessageType::View_Battle_UpdateSkill);
    Listen<&View::OnSelectRole>(MessageType::View_Battle_SelectRole);
    Listen<&View::OnActorInfo>(MessageType::View_Battle_UpdateActorInfo);
    Listen<&View::OnSkillSelected>(MessageType::View_Battle_SendSkillToBackground);
}

// ---------------------------------------------------------------------------------------------- the heroes

void BattleRoundContentView::OnSideEnters(Message& message) {
    if (message.Get<ActorGroup>(ActorDefines::ACTOR_GROUP) == ActorGroup::User) ShowHeroes();
}

void BattleRoundContentView::ShowHeroes() {
    m_heroes.clear();
    const auto& battle = BattleModel::Current();
    if (!battle) return;
    for (const BaseActorModel* actor : battle->InitialUserFormation)
        if (const auto* hero = dynamic_cast<const UserActorModel*>(actor))
            m_heroes.push_back(
                {.actorId = hero->GetID(), .icon = IconLookups::GetHeroAvata(hero->Hero().photograph())});
    UpdateContents();
}

void BattleRoundContentView::UpdateContents() {
    for (BattleAvatarCell::Model& hero : m_heroes) {
        const bool isCaster = m_choice && m_choice->actor->GetID() == hero.actorId;
        hero.skill =
            isCaster ? SpriteCache::GetSprite(m_choice->skillConfig->activeskilliconname()) : nullptr;
        hero.clickAction = isCaster ? [this] { Choose(0); } : std::function<void()>();
    }
    if (engine::Node* row = GetNode().Find("roundInfo/avatarInfo"))
        ShowCells<BattleAvatarCell>(*row, "BattleAvatarCell", m_heroes);
}

void BattleRoundContentView::OnUpdateSkill(Message& message) {
    const auto command = GetCommand<ColddownUpdateCommand>(message);
    const auto hero = command
                          ? std::ranges::find(m_heroes, command->roleID, &BattleAvatarCell::Model::actorId)
                          : m_heroes.end();
    if (hero == m_heroes.end()) return;
    hero->wait = command->colddownIndex == ColddownUpdateCommand::NEVER ? 0 : command->colddownIndex;
    UpdateContents();
}

void BattleRoundContentView::OnActorInfo(Message& message) {
    const auto command = GetCommand<IBaseCommand>(message);
    if (!command || command->id != CommandID::Die || !command->executor) return;
    for (BattleAvatarCell::Model& hero : m_heroes)
        hero.hasFallen = hero.hasFallen || hero.actorId == command->executor->GetID();
    UpdateContents();
}

// ---------------------------------------------------------------------------------------------- his choice

void BattleRoundContentView::ShowHint(const char* key) {
    engine::Node* hint = GetNode().Find("roundInfo/desc");
    if (!hint) return;
    hint->SetActive(*key);
    if (auto* text = hint->Find<engine::Text>("Text"); text && *key) text->SetText(GetText(key));
}

void BattleRoundContentView::OnSelectSkill(Message& message) {
    m_choice = GetCommand<ActiveSkillSelectCommand>(message);
    ShowHint("pve.battle.clickAvatar.desc");
    UpdateContents();
}

void BattleRoundContentView::OnSelectRole(Message& message) {
    const auto actorId = message.Get<int32_t>("RoleID");
    if (m_choice && std::ranges::find(m_choice->target, actorId) != m_choice->target.end()) Choose(actorId);
}

void BattleRoundContentView::Choose(int32_t actorId) {
    const auto choice = m_choice;
    BattleController* controller = BattleController::GetActiveBattleController();
    if (!choice || !controller) return;
    MessageCenter::SendMessage(TypableMessage(MessageType::View_Battle_SendSkillToBackground, this));
    if (actorId) Run(TellOfRest());
    controller->OnReleaseCommandComplete(choice->actor->GetID(), actorId, choice->target,
                                         *choice->skillConfig);
}

engine::Routine BattleRoundContentView::TellOfRest() {
    ShowHint("pve.battle.cdRound");
    co_await engine::Seconds(1.5);
    if (!m_choice) ShowHint("");
}

// Also when the battle ends before he has chosen.
void BattleRoundContentView::OnSkillSelected(Message&) {
    m_choice = nullptr;
    ShowHint("");
    UpdateContents();
}

static const engine::RegisterComponent s_battleRoundContentView =
    engine::ComponentFields<BattleRoundContentView>("BattleRoundContentView");

}  // namespace game
