#include "tours/newcomer.h"

#include <fmt/format.h>

#include <algorithm>

#include "ads/page_paths.h"
#include "app/identifies.h"
#include "app/message_center.h"
#include "battle/page_paths.h"
#include "battle/team/teams.h"
#include "engine/base/log.h"
#include "engine/input/pointer.h"
#include "engine/scene/engine.h"
#include "engine/scene/scene.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/screen.h"
#include "engine/ui/text.h"
#include "engine/ui/world_graphic.h"
#include "heroes/hero_model.h"
#include "home/page_paths.h"
#include "levelmap/stage_models.h"
#include "levelmap/stage_progress.h"
#include "levelmap/views/level_button.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "rewards/page_paths.h"
#include "tournament/page_paths.h"
#include "tutorial/page_paths.h"
#include "tutorial/views/tutorial_page.h"
#include "ui/badges/badge_component_view.h"
#include "ui/buttons/base_scene_button.h"
#include "ui/page_manager.h"
#include "ui/page_paths.h"
#include "ui/widgets/beckon.h"

namespace game {
namespace {

using engine::Node;
using engine::Vec2;
using Nodes = std::vector<const Node*>;

constexpr int AGAIN_AND_AGAIN = 15, A_WHILE = 5, A_FEW_TIMES = 3;

Vec2 GetMiddle(const Node& node) { return GetScreenArea(node).Center(); }

// What can be seen of a kind, the newest page first.
template <class Component>
std::vector<Component*> FindSeen() {
    std::vector<Component*> found;
    for (const auto& root : engine::Engine::Current().GetScene().GetRoots()) root->CollectBelow(found, false);
    std::ranges::reverse(found);
    return found;
}

// His team's power, and his heroes' levels and stars, in a report.
std::string DescribeTeam() {
    const UserModel& user = AppState::CurrentUserContext()->model();
    std::string team =
        fmt::format("power {}, heroes of", player<Teams>().GetTeamPower(*user.heroFormation).ToString());
    for (const auto& hero : user.OwnedHeros)
        if (user.heroFormation->Contains(hero->id))
            team += fmt::format(" level {}/{} stars", hero->level, hero->stars());
    return team;
}

}  // namespace

Newcomer::Newcomer(const engine::PointerInput& pointer, std::function<void(Vec2)> tap,
                   std::function<void()> goBack)
    : m_pointer(pointer), m_tap(std::move(tap)), m_goBack(std::move(goBack)) {
    MessageCenter::AddListener(MessageType::Battle_FightComplete,
                               MessageEvent::To<&Newcomer::OnFought>(this));
}

Newcomer::~Newcomer() { MessageCenter::RemoveListener(this); }

void Newcomer::OnFought(Message& message) {
    m_hasFoughtElsewhere = !message.Has(Identifies::BATTLE_VICTORY);  // in the arena or the dark rush
    if (m_hasFoughtElsewhere) return;
    const bool isVictory = message.Get<bool>(Identifies::BATTLE_VICTORY);
    ++(isVictory ? m_victories : m_defeats);
    engine::LogInfo(fmt::format("the newcomer {} stage {} with {}", isVictory ? "wins" : "loses",
                                message.Get<int32_t>(Identifies::BATTLE_STAGE), DescribeTeam()));
    m_tapped.clear();
    m_pressed.clear();
}

void Newcomer::Act() {
    if (WatchFilm() || KeepGems() || FollowGuide() || LeaveArena() ||
        TapFirst(FindButtons("green"), m_pressed, A_WHILE))
        return;
    if (TurnCard()) return;
    for (const char* battle : {PagePaths::PVEBattle, PagePaths::PVPBattle})
        if (PageManager::IsPageOpened(battle)) return;  // it goes on by itself
    if (TapFirst(FindAnswers(), m_pressed, AGAIN_AND_AGAIN)) return;
    // Behind a red dot, the same button raises another hero.
    if (TapFirst(FindWaiting(), m_tapped, A_FEW_TIMES)) return m_pressed.clear();
    if (TapFirst(FindWays(), m_tapped, AGAIN_AND_AGAIN)) return;
    m_goBack();
}

// To its end: only then it brings something. Whatever the guide points at waits below it.
bool Newcomer::WatchFilm() {
    const BasePage* film = PageManager::GetPage(PagePaths::Film);
    const Node* close = film ? film->root()->Find("close") : nullptr;
    if (!close || !IsOnTop(*close)) return false;  // a new level may be celebrated above it
    const auto* rest = film->root()->Find<engine::Text>("rest");
    if (rest && rest->GetText().empty()) m_tap(GetMiddle(*close));
    return true;
}

// Somebody new saves them up: he says no to whatever asks for gems.
bool Newcomer::KeepGems() {
    for (const engine::Image* image : FindSeen<engine::Image>()) {
        if (!image->GetSprite() || image->GetSprite()->name != "currency_icon_1") continue;
        const Node* box = &image->GetNode();
        while (box && box->GetName() != "MessageBox_TwoButton_MiddleIcon(Clone)") box = box->GetParent();
        if (const Node* no = box ? box->Find("content/bar/leftButton") : nullptr)
            return m_tap(GetMiddle(*no)), true;
    }
    return false;
}

// After one fight he looks for what else there is.
bool Newcomer::LeaveArena() {
    const BasePage* arena = m_hasFoughtElsewhere ? PageManager::GetPage(PagePaths::Tournament) : nullptr;
    const Node* fight = arena ? arena->root()->Find("content/pvp/stateInfo/attack/attackButton") : nullptr;
    if (!fight || !IsOnTop(*fight)) return false;
    m_hasFoughtElsewhere = false;
    m_goBack();
    return true;
}

// Of the hidden rewards of a walk, he takes any.
bool Newcomer::TurnCard() {
    const BasePage* cards = PageManager::GetPage(PagePaths::ShufflesReward);
    const Node* card = cards ? cards->root()->Find("content/icons/card_1") : nullptr;
    if (card) m_tap(GetMiddle(*card));
    return card;
}

// Whoever tells a story, the finger, who explains a battle until he is touched, and what is said after a
// defeat.
bool Newcomer::FollowGuide() {
    constexpr std::pair<const char*, const char*> GUIDES[] = {{PagePaths::Story, "BackgroundImage"},
                                                              {PagePaths::Tutorial, "ring"},
                                                              {PagePaths::PVERoundBattle, "backImage"},
                                                              {PagePaths::PVEDefeat, "panel/advice_0"}};
    for (const auto& [path, part] : GUIDES) {
        const BasePage* page = PageManager::GetPage(path);
        const Node* shown = page ? page->root()->Find(part) : nullptr;
        if (!shown || !shown->IsActiveInTree()) continue;
        m_tap(GetMiddle(*shown));
        return true;
    }
    return false;
}

bool Newcomer::IsOnTop(const Node& node) const {
    const Vec2 middle = GetMiddle(node), screen = engine::Screen::GetSize();
    // While a battle is fought, the bottom bar lies beside the screen.
    if (middle.x < 0 || middle.y < 0 || middle.x > screen.x || middle.y > screen.y) return false;
    const std::vector<Node*> hits = m_pointer.GetHits(middle);
    return !hits.empty() && hits.front()->IsBelow(node);
}

bool Newcomer::TapFirst(const Nodes& offers, Taps& taps, int times) {
    for (const Node* offer : offers) {
        if (!IsOnTop(*offer) || taps[offer->GetPath()] >= times) continue;
        ++taps[offer->GetPath()];
        m_tap(GetMiddle(*offer));
        return true;
    }
    return false;
}

Nodes Newcomer::FindButtons(std::string_view colour) const {
    Nodes buttons;
    for (const engine::Image* image : FindSeen<engine::Image>()) {
        const std::string look = image->GetSprite() ? image->GetSprite()->name : "";
        if (look.starts_with("btn_") && look.find(colour) != std::string::npos)
            buttons.push_back(&image->GetNode());
    }
    return buttons;
}

// What a box offers beside its green button, such as a gift for nothing, or to leave.
Nodes Newcomer::FindAnswers() const {
    Nodes answers = FindButtons("_pur");
    std::erase_if(
        answers, [](const Node* button) { return button->GetPath().find("AlertPage") == std::string::npos; });
    return answers;
}

const Node* Newcomer::FindOwner(const Node& mark) const {
    const Node* owner = mark.GetParent();
    const auto isButton = [](const Node& node) {
        return node.Get<engine::Button>() || node.Get<BaseSceneButton>();
    };
    while (owner && !(isButton(*owner) && IsOnTop(*owner))) owner = owner->GetParent();
    return owner;
}

// What has a red dot, and then what shakes with impatience.
Nodes Newcomer::FindWaiting() const {
    Nodes owners;
    const auto add = [&](const auto& marks) {
        for (const auto* mark : marks)
            if (const Node* owner = mark->IsActive() ? FindOwner(mark->GetNode()) : nullptr)
                owners.push_back(owner);
    };
    add(FindSeen<BadgeItemView>());
    add(FindSeen<Beckon>());
    return owners;
}

// To the next stage, and to the map on which it lies.
Nodes Newcomer::FindWays() const {
    Nodes ways;
    const StageProgress& progress = player<StageProgress>();
    for (const LevelButton* stage : FindSeen<LevelButton>())
        if (progress.IsMapStageOpen(stage->StageId()) && !progress.IsStagePassed(stage->StageId()))
            ways.push_back(&stage->GetNode());
    if (const BasePage* bar = PageManager::GetPage(PagePaths::CommonUI))
        if (const Node* map = bar->root()->Find("bottombar/button_3")) ways.push_back(map);
    return ways;
}

}  // namespace game
