#include "battle/views/pve_battle_level_page.h"

#include "app/app_device.h"
#include "app/message_center.h"
#include "assets/asset_bundle_config_map.h"
#include "assets/packed_assets.h"
#include "assets/skeleton_animation_manager.h"
#include "battle/actor_defines.h"
#include "battle/battle_controller.h"
#include "battle/engine/commands/battle_commands.h"
#include "battle/engine/commands/command_factory.h"
#include "battle/modes/battle_finish_command.h"
#include "battle/modes/battle_model.h"
#include "battle/page_paths.h"
#include "battle/views/battle_slot_item_view.h"
#include "engine/figure/figure_views.h"
#include "engine/scene/asset_finder.h"
#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"
#include "engine/scene/template.h"
#include "engine/ui/camera.h"
#include "engine/ui/world_graphic.h"
#include "levelmap/pve_result_view_model.h"
#include "ui/custom_camera_size.h"
#include "ui/page_manager.h"
#include "ui/render_layers.h"

namespace game {
namespace {

using engine::Vec2;

constexpr const char *FIGHTERS = "content/layer_character", *EFFECTS = "content/layer_effect";
constexpr const char* LAND = "content/layer_level";
constexpr int EFFECT_ORDER = 100;
constexpr float OUTSIDE = 5;  // where nobody sees them yet

// Places 1 to 3 stand in front, from top to bottom, 4 to 6 behind them.
Vec2 GetPlace(int32_t position, ActorGroup group) {
    constexpr float FRONT = 0.95f, BACK = 2.55f, HEIGHTS[] = {0.1f, -1.75f, -3.6f};
    const int index = std::clamp(position, 1, 6) - 1;
    const float x = index < 3 ? FRONT : BACK;
    return {group == ActorGroup::User ? -x : x, HEIGHTS[index % 3]};
}

engine::Routine PlayEffect(engine::Ref<engine::Node> effect) {
    engine::Figure* figure = engine::FindFigure(*effect);
    if (figure) co_await figure->Play("animation");
    if (effect) effect->Destroy();
}

}  // namespace

std::string PVEBattleLevelPage::GetPagePath() const { return PagePaths::PVEBattleLevel; }

void PVEBattleLevelPage::OnActivate() {
    BasePage::OnActivate();
    AdjustToScreen();
    MessageCenter::AddListener(MessageType::Battle_CommandPackageSended,
                               MessageEvent::To<&PVEBattleLevelPage::OnPackage>(this));
    MessageCenter::AddListener(MessageType::Battle_FightComplete,
                               MessageEvent::To<&PVEBattleLevelPage::OnFightComplete>(this));
    MessageCenter::AddListener(MessageType::ApplicationPauseStatusChanged,
                               MessageEvent::To<&PVEBattleLevelPage::OnApplicationPauseStatusChanged>(this));
}

void PVEBattleLevelPage::AdjustToScreen() {
    constexpr float TALL = 7.75f;
    auto* camera = FindPart<engine::Camera>("MapCamera");
    if (!camera) return;
    camera->SetSize(AppDevice::IsIPhoneX() ? TALL : CustomCameraSize::GetCameraSizeByFOV());
    camera->SetLayers(MaskOf(RenderLayer::Battle));
    GetNode().SetLayerOfTree(int(RenderLayer::Battle));
}

void PVEBattleLevelPage::OnDeactivate() {
    BasePage::OnDeactivate();
    MessageCenter::RemoveListener(this);
    m_player.Clear();
}

void PVEBattleLevelPage::SetParams(const UiParams& uiParams) {
    BasePage::SetParams(uiParams);
    if (auto* land = FindPart<engine::SpriteView>(LAND))
        land->SetSprite(engine::Engine::Current().GetAssets()->FindSprite(
            uiParams.Get<std::string>(ActorDefines::STAGE_RESOURCE_MAP)));
    BattleModel* battle = BattleModel::Current().get();
    if (!battle) return;
    EnterSide(battle->InitialUserFormation, ActorGroup::User);
    EnterSide(battle->InitialEnemyFormation, ActorGroup::Enemy);
    MessageCenter::SendMessage(TypableMessage(MessageType::Battle_FightPrepare, this));
    Run(Begin());
}

// The curtain opens on a finished field; then the enemies come.
engine::Routine PVEBattleLevelPage::Begin() {
    constexpr double CURTAIN_SECONDS = 2;
    std::vector<BattleSlotItemView*> enemies;
    for (const auto& [id, view] : m_actors)
        if (view && view->Actor()->GetGroup() == ActorGroup::Enemy) enemies.push_back(view.Get());
    for (BattleSlotItemView* enemy : enemies)
        enemy->GetNode().SetLocalPosition(enemy->Place() + Vec2{OUTSIDE, 0});
    co_await engine::Seconds(CURTAIN_SECONDS);
    MessageCenter::SendMessage(TypableMessage(MessageType::Battle_LoadingComplete, this));
    for (BattleSlotItemView* enemy : enemies) enemy->WalkIn(enemy->Place() + Vec2{OUTSIDE, 0});
    co_await engine::Seconds(0.8);
    MessageCenter::SendMessage(TypableMessage(MessageType::Battle_FightBegin, this));
}

void PVEBattleLevelPage::UpdateMe() {
    if (BattleController* controller = BattleController::GetActiveBattleController()) controller->Update();
    m_player.Update(engine::Engine::Current().GetDeltaTime());
}

void PVEBattleLevelPage::OnPackage(Message& message) {
    const auto package = message.Get<std::shared_ptr<const CommandPackage>>("Package");
    m_lastPackage = package;
    m_player.Add(package);
}

void PVEBattleLevelPage::OnApplicationPauseStatusChanged(Message& message) {
    MessageCenter::SendMessage(TypableMessage(MessageType::Battle_PauseStatus_Changed)
                                   .Add("pauseStatus", message.Get<bool>("pauseStatus")));
}

// The player has left: nothing of the battle stays.
void PVEBattleLevelPage::OnFightComplete(Message&) {
    for (const char* page :
         {PagePaths::PVEVictory, PagePaths::PVEBattleLevel, PagePaths::PVEBattle, PagePaths::PVPBattle,
          PagePaths::PVEDefeat, PagePaths::PVERoundBattle, PagePaths::PVPRoundBattle})
        if (PageManager::GetPage(page)) PageManager::ClosePage(page);
}

// ------------------------------------------------------------------------------------------------- who
// fights

void PVEBattleLevelPage::EnterSide(const std::vector<BaseActorModel*>& actors, ActorGroup group) {
    ClearSide(group);
    engine::Node* parent = FindPart(FIGHTERS);
    const TemplateRef slot = PackedAssets::LoadTemplate(AssetBundleConfigMap::AB_BATTLE, "BattleSlotItem");
    if (!parent || !slot) return;
    for (const BaseActorModel* actor : actors) {
        engine::Node* node = slot->Instantiate(parent);
        node->SetName(
            fmt::format("{}_{}", group == ActorGroup::User ? "hero" : "enemy", actor->GetPosition()));
        node->SetLayerOfTree(int(RenderLayer::Battle));
        auto* view = node->Get<BattleSlotItemView>();
        if (!view) return;
        view->Init(*actor, GetPlace(actor->GetPosition(), group),
                   {.getAttackPosition = [this](int32_t id) { return GetAttackPosition(id); },
                    .onHit = [this](const std::vector<int32_t>& targets) { OnHit(targets); },
                    .onFinished = [this](int32_t id) { m_player.OnFinished(id); },
                    .showEffect = [this](const std::string& name, int32_t id) { ShowEffect(name, id); },
                    .onTapped = [this](int32_t id) { OnTapped(id); }});
        m_actors[actor->GetID()] = engine::Ref(view);
    }
}

void PVEBattleLevelPage::ClearSide(ActorGroup group) {
    std::erase_if(m_actors, [group](auto& entry) {
        BattleSlotItemView* view = entry.second.Get();
        if (view && view->Actor()->GetGroup() != group) return false;
        if (view) view->GetNode().Destroy();
        return true;
    });
}

BattleSlotItemView* PVEBattleLevelPage::FindActor(int32_t actorId) const {
    const auto found = m_actors.find(actorId);
    return found == m_actors.end() ? nullptr : found->second.Get();
}

Vec2 PVEBattleLevelPage::GetAttackPosition(int32_t actorId) const {
    constexpr float DISTANCE = 1.3f;
    const BattleSlotItemView* target = FindActor(actorId);
    if (!target) return {};
    const float side = target->Actor()->GetGroup() == ActorGroup::User ? 1.f : -1.f;
    return target->Place() + Vec2{side * DISTANCE, -0.05f};
}

void PVEBattleLevelPage::OnHit(const std::vector<int32_t>& targets) {
    if (targets.empty()) return m_player.TriggerAll();
    for (const int32_t target : targets) m_player.NextCommandTrigger(target);
}

void PVEBattleLevelPage::ShowEffect(const std::string& name, int32_t actorId) {
    const BattleSlotItemView* target = FindActor(actorId);
    engine::Node* layer = FindPart(EFFECTS);
    if (!target || !layer) return;
    engine::Node* effect = SkeletonAnimationManager::Instance().GenBattleFeildsEffect(name);
    effect->SetParent(layer);
    effect->SetLocalPosition(target->GetNode().GetLocalPosition());
    effect->SetLayerOfTree(layer->GetLayer());
    if (auto* shown = effect->Get<engine::WorldFigure>()) shown->SetSortingOrder(EFFECT_ORDER);
    Run(PlayEffect(engine::Ref(effect)));
}

// -------------------------------------------------------------------------------------------------- commands

// The page above the field shows the text, and lets the battle go on when he has read it.
void PVEBattleLevelPage::Introduce(const BattleIntroduceCommand& command) {
    MessageCenter::SendMessage(TypableMessage(MessageType::View_Battle_IntroduceRound, this)
                                   .Add(ActorDefines::COMMAND_ID, &command));
}

void PVEBattleLevelPage::Show(int32_t actorId, const IBaseCommand& command) {
    if (const auto* introduction = dynamic_cast<const BattleIntroduceCommand*>(&command))
        Introduce(*introduction);
    BattleSlotItemView* actor = FindActor(actorId);
    if (!actor) return m_player.OnFinished(actorId);  // he has gone
    actor->Display(command);
}

void PVEBattleLevelPage::Settle(int32_t actorId, const IBaseCommand& command) {
    if (BattleSlotItemView* actor = FindActor(actorId)) actor->Settle(command);
}

void PVEBattleLevelPage::ShowOnField(const IBaseCommand& command) {
    if (const auto* round = dynamic_cast<const NewRoundUpdateCommand*>(&command))
        MessageCenter::SendMessage(TypableMessage(MessageType::View_Battle_CircleStart, this)
                                       .Add(ActorDefines::ROUND_INDEX, round->RoundIndex)
                                       .Add(ActorDefines::USER_ROUND_INFO, round->UserRoundInfo)
                                       .Add(ActorDefines::ENEMY_ROUND_INFO, round->EnemyRoundInfo));
    if (const auto* next = dynamic_cast<const NextBracketCommand*>(&command))
        Run(NextBracket(next->GetActorGroup(), next->GetActors()));
    if (const auto* next = dynamic_cast<const NextHeroRoundCommand*>(&command)) {
        EnterSide(next->GetHeroList(), ActorGroup::User);
        Run(NextBracket(ActorGroup::Enemy, next->GetEnemyList()));
    }
    if (const auto* choice = dynamic_cast<const ActiveSkillSelectCommand*>(&command)) ShowChoice(choice);
    if (const auto* introduction = dynamic_cast<const BattleIntroduceCommand*>(&command))
        Introduce(*introduction);
    if (const auto* end = dynamic_cast<const BattleFinishCommand*>(&command)) Run(End(m_lastPackage, *end));
}

// ---------------------------------------------------------------------------------------- choosing a target

void PVEBattleLevelPage::ShowChoice(const ActiveSkillSelectCommand* choice) {
    m_choice = choice;
    for (const auto& [id, view] : m_actors)
        if (view) view->SetChoosable(choice && std::ranges::find(choice->target, id) != choice->target.end());
    MessageCenter::SendMessage(TypableMessage(
        choice ? MessageType::View_Battle_SelectSkill : MessageType::View_Battle_SendSkillToBackground,
        this));
}

// The caster himself stands for a simple blow.
void PVEBattleLevelPage::OnTapped(int32_t actorId) {
    const ActiveSkillSelectCommand* choice = m_choice;
    BattleController* controller = BattleController::GetActiveBattleController();
    if (!choice || !controller) return;
    const bool isTarget = std::ranges::find(choice->target, actorId) != choice->target.end();
    if (!isTarget && actorId != choice->actor->GetID()) return;
    const std::shared_ptr<const CommandPackage> alive = m_lastPackage;
    ShowChoice(nullptr);
    controller->OnReleaseCommandComplete(choice->actor->GetID(), isTarget ? actorId : 0, choice->target,
                                         *choice->skillConfig);
}

// ---------------------------------------------------------------------------------------------- waves and
// end

engine::Routine PVEBattleLevelPage::NextBracket(ActorGroup group, std::vector<BaseActorModel*> actors) {
    MessageCenter::SendMessage(
        TypableMessage(MessageType::View_Battle_NextBracket, this).Add(ActorDefines::ACTOR_GROUP, group));
    EnterSide(actors, group);
    const float side = group == ActorGroup::User ? -1.f : 1.f;
    for (const BaseActorModel* actor : actors)
        if (BattleSlotItemView* view = FindActor(actor->GetID()))
            view->WalkIn(view->Place() + Vec2{side * OUTSIDE, 0});
    co_await engine::Seconds(0.8);
    MessageCenter::SendMessage(TypableMessage(MessageType::View_Battle_NextBracketBegin, this));
}

// The winners are glad, then the result comes.
engine::Routine PVEBattleLevelPage::End(std::shared_ptr<const CommandPackage> package,
                                        const BattleFinishCommand& result) {
    constexpr double GLAD_SECONDS = 1.6;
    const std::shared_ptr<const CommandPackage> alive = std::move(package);
    const ActorGroup winners = result.m_isVictory ? ActorGroup::User : ActorGroup::Enemy;
    for (const auto& [id, view] : m_actors)
        if (view && view->Actor()->GetGroup() == winners) view->PlayWin();
    const PVEResultViewModel shown = PVEResultViewModel::GenerateViewModel(result);
    co_await engine::Seconds(GLAD_SECONDS);
    UiParams parameters;
    parameters.Set("ViewModel", shown);
    if (shown.victory) SendStageVictory(shown);
    PageManager::OpenPage(shown.victory ? PagePaths::PVEVictory : PagePaths::PVEDefeat, &parameters, true);
}

static const engine::RegisterComponent s_page =
    engine::ComponentFields<PVEBattleLevelPage>("PVEBattleLevelPage");

}  // namespace game
