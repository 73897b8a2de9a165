#include "tutorial/views/story_page.h"

#include <algorithm>

#include "account/views/name_alert.h"
#include "app/identifies.h"
#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "engine/scene/asset_finder.h"
#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"
#include "engine/scene/tween.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "proto/story_config.pb.h"
#include "storage/config_access.h"
#include "tutorial/page_paths.h"
#include "ui/page_manager.h"

namespace game {
namespace {

using engine::Image;
using engine::Node;
using Torvane::Game::PBPlotCharacterConfig;

constexpr int32_t PLAYER = 1;
constexpr const char *NAME_COLOR = "aeff45ff", *UNKNOWN = "???";
constexpr const char *GROUND = "BackgroundImage", *COVER = "FrontImage", *MEMORY = "FrontImage/memory/Text",
                     *MEMORY_PICTURE = "FrontImage/memory/picture", *SKIP = "Content/skipBar/skip",
                     *WORDS = "Content/dailog/Text", *BOX = "Content/dailog", *PICTURE = "Content/image",
                     *ARROW = "Content/arrow", *NAMES = "Content/names", *DARK = "backdrop",
                     *CONTENT = "Content", *SHADE = "shade";

enum EventType : int32_t {
    TEXT = 1,
    ILLUSTRATION = 2,
    ILLUSTRATION_WITH_TEXT = 3,
    MEMORY_SCREEN = 4,
    CREDITS = 5
};

std::string At(const char* pattern, int position) { return fmt::format(fmt::runtime(pattern), position + 1); }
std::string Portrait(int position) { return At("Content/characters/character ({})", position); }
std::string Plate(int position) { return At("Content/names/name ({})", position); }

std::string GetPlayerName() {
    const std::string& name = AppState::CurrentUserContext()->model().userName;
    return name.empty() ? UNKNOWN : name;
}

std::string GetCharacterName(int32_t characterId) {
    if (characterId == PLAYER) return GetPlayerName();
    return GetConfig<PBPlotCharacterConfig>(characterId)
               ? GetText(fmt::format("dailog.character.name.{}", characterId))
               : "";
}

// The sprite of somebody's mood; empty for one that he hasn't got.
std::string GetCharacterResourcesPath(int32_t characterId, int32_t expressionId) {
    const auto* who = GetConfig<PBPlotCharacterConfig>(characterId);
    if (!who) return "";
    const std::string moods[] = {who->normalimageresources(),
                                 who->laugh(),
                                 who->shy(),
                                 who->cry(),
                                 who->dizzy(),
                                 who->shock(),
                                 who->anger()};
    return expressionId >= 0 && expressionId < std::ssize(moods) ? moods[expressionId] : "";
}

engine::SpriteRef LoadSprite(const std::string& name) {
    return name.empty() ? nullptr : engine::Engine::Current().GetAssets()->FindSprite(name);
}

// A line in pieces that are written one after the other: letters, and the player's name as a whole.
std::vector<std::string> Split(const std::string& key) {
    const std::string name = engine::EscapeMarkup(GetPlayerName()),
                      mark = fmt::format("<color=#{}>{}</color>", NAME_COLOR, name),
                      text = GetText(key, mark);
    std::vector<std::string> pieces;
    for (size_t i = 0; i < text.size();) {
        size_t length = 1;
        if (text.compare(i, mark.size(), mark) == 0) length = mark.size();
        while (i + length < text.size() && (text[i + length] & 0xC0) == 0x80) ++length;  // of the same letter
        pieces.push_back(text.substr(i, length));
        i += length;
    }
    return pieces;
}

// Letters of languages that write more with one of them are also longer here.
double GetReadingTime(const std::string& text) {
    constexpr double SHORTEST = 1.5, TO_FIND_IT = 1, LETTERS_A_SECOND = 25;
    return std::max(SHORTEST, TO_FIND_IT + double(text.size()) / LETTERS_A_SECOND);
}

std::string Join(const std::vector<std::string>& pieces, size_t from, size_t to) {
    std::string text;
    for (size_t i = from; i < to; ++i) text += pieces[i];
    return text;
}

}  // namespace

std::string StoryPage::GetPagePath() const { return PagePaths::Story; }

// ---------------------------------------------------------------------------------------------------- hooks

void StoryPage::OnActivate() {
    BasePage::OnActivate();
    BindClick(GROUND, engine::Delegate<void()>::To<&StoryPage::OnButtonClicked>(this));
    BindClick(SKIP, engine::Delegate<void()>::To<&StoryPage::OnSkipClicked>(this));
    Listen<&StoryPage::OnCloseUIMessage>(MessageType::CloseUI);
}

void StoryPage::SetParams(const UiParams& uiParams) {
    BasePage::SetParams(uiParams);
    m_tasks = uiParams.Get<std::vector<DailogTask>>(Identifies::PLOT_TASKS);
    m_callback = uiParams.Get<std::function<void()>>("CALLBACK");
    if (uiParams.Has("MODEL")) m_mode = uiParams.Get<StoryMode>("MODEL");
    ShowScene(true);
    if (Node* skip = FindPart(SKIP)) skip->SetActive(m_mode == StoryMode::BATTLE);
    if (m_tasks.empty()) return End();
    if (m_mode != StoryMode::TUTORIAL) return Play(0);
    m_line = Run(LookFirst());
}

// ----------------------------------------------------------------------------------------------- the lines

// One that is played still ends there.
void StoryPage::Play(size_t step) {
    m_line.Stop();
    m_step = std::min(step, m_tasks.size() - 1);
    m_line = Run(RunCurrentTask());
}

// The player sees what he has just done, a hero who grows or a way that opens, before anybody talks about it.
engine::Routine StoryPage::LookFirst() {
    constexpr double SECONDS = 0.9;
    m_touch = Touch::Nothing;
    ShowScene(false);
    co_await engine::Seconds(SECONDS);
    ShowScene(true);
    Play(0);
}

engine::Routine StoryPage::RunCurrentTask() {
    m_touch = Touch::Finish;
    SetTaskData();
    ShowArrow(false);
    const int32_t event = GetTask().EventType;
    if (event != MEMORY_SCREEN && event != CREDITS) ShowBox(true);
    auto* picture = FindPart<Image>(PICTURE);
    if (event == TEXT) {
        if (picture) picture->SetAlpha(0);
        co_await TextProgress(GetTask().SubtitleKey);
        m_touch = Touch::Nothing;
        co_await WaitDelay();
    } else if (event == ILLUSTRATION) {
        m_touch = Touch::Nothing;
        co_await IllustrationProgress();
        co_await WaitDelay();
    } else if (event == ILLUSTRATION_WITH_TEXT) {
        const engine::RoutineHandle fading = Run(IllustrationProgress());
        co_await TextProgress(GetTask().SubtitleKey);
        co_await fading;
        co_await WaitDelay();
    } else if (event == MEMORY_SCREEN) {
        m_touch = Touch::Nothing;
        co_await Remember();
        co_return;
    } else if (event == CREDITS) {
        m_touch = Touch::Nothing;
        co_await ShowCredits();
        co_return;
    }
    Complete();
}

void StoryPage::Complete() {
    ShowArrow(true);
    m_touch = Touch::GoOn;
}

// A letter a frame. What is still to come takes up its room already, so that no word jumps to the next line.
engine::Routine StoryPage::TextProgress(std::string key) {
    const std::vector<std::string> pieces = Split(key);
    for (size_t shown = 1; shown <= pieces.size(); ++shown) {
        SetText(WORDS, Join(pieces, 0, shown) + (shown == pieces.size() ? "" : "<color=#00000000>") +
                           Join(pieces, shown, pieces.size()) + (shown == pieces.size() ? "" : "</color>"));
        co_await engine::NextFrame();
    }
}

engine::Routine StoryPage::IllustrationProgress() {
    constexpr float STEP = 0.05f;
    auto* picture = FindPart<Image>(PICTURE);
    if (!picture || picture->GetAlpha() >= 1) co_return;
    for (float alpha = 0; alpha < 1; alpha += STEP) {
        picture->SetAlpha(alpha);
        co_await engine::NextFrame();
    }
    picture->SetAlpha(1);
}

// The screen goes dark, lines stand alone on it, and the next scene is there when it gets light again. A
// story that begins so darkens what was seen before it.
engine::Routine StoryPage::Remember() {
    if (m_step == 0) ShowScene(false);
    co_await Fade(0, 1);
    if (m_step == 0) ShowScene(true);
    ShowBox(false);
    for (; m_step < m_tasks.size() && GetTask().EventType == MEMORY_SCREEN; ++m_step) {
        auto* memory = FindPart<engine::Text>(MEMORY);
        if (!memory) continue;
        memory->SetText(GetText(GetTask().SubtitleKey));
        memory->GetNode().SetActive(true);
        ShowMemoryPicture(GetTask().IllustrationResource);
        co_await engine::Seconds(GetReadingTime(memory->GetText()));
        memory->GetNode().SetActive(false);
        ShowMemoryPicture("");
    }
    co_await ShowNextScene();
}

void StoryPage::ShowMemoryPicture(const std::string& name) {
    auto* picture = FindPart<Image>(MEMORY_PICTURE);
    if (!picture) return;
    picture->SetSprite(LoadSprite(name));
    picture->GetNode().SetActive(!name.empty());
}

engine::Routine StoryPage::ShowCredits() {
    ShowBox(false);
    if (auto* cover = FindPart<Image>(COVER)) cover->SetColor({0, 0, 0, 255});
    if (PageManager::OpenPage(PagePaths::Credits, nullptr, true))
        co_await engine::Until([] { return !PageManager::IsPageOpened(PagePaths::Credits); });
    ++m_step;
    co_await ShowNextScene();
}

// Below the cover, which then goes.
engine::Routine StoryPage::ShowNextScene() {
    const size_t next = m_step;
    m_step = std::min(m_step, m_tasks.size() - 1);
    if (next < m_tasks.size()) SetTaskData();
    co_await Fade(1, 0);
    next < m_tasks.size() ? Play(next) : End();
}

engine::Routine StoryPage::Fade(float from, float to) {
    constexpr int FRAMES = 50;
    auto* cover = FindPart<Image>(COVER);
    for (int i = 0; cover && i <= FRAMES; ++i) {
        cover->SetAlpha(from + (to - from) * float(i) / FRAMES);
        co_await engine::NextFrame();
    }
}

// In whole seconds.
engine::Routine StoryPage::WaitDelay() {
    const int seconds = int(GetTask().DelayTime / 1000) % 60;
    if (seconds > 0) co_await engine::Seconds(seconds);
}

void StoryPage::End() {
    m_line.Stop();
    const auto callback = std::exchange(m_callback, nullptr);
    PageManager::ClosePage(PagePaths::Story);
    if (callback) callback();
}

// -------------------------------------------------------------------------------------------- what is seen

void StoryPage::SetTaskData() {
    for (const int position : {0, 1}) ShowCharacter(position);
    const DailogTask& task = GetTask();
    if (auto* picture = FindPart<Image>(PICTURE);
        picture && (!task.IllustrationResource.empty() || task.EventType == MEMORY_SCREEN)) {
        picture->SetSprite(LoadSprite(task.IllustrationResource));
        picture->SetColor(engine::Color{}.WithAlpha(0));
    }
    SwitchBgColor(task.BackgoundReferences);
    SwitchColor(task.HueType);
}

// Who speaks comes forward.
void StoryPage::ShowCharacter(int position) {
    constexpr float FORWARD = 1, BEHIND = 0.92f, HIDDEN = 0.55f, SECONDS = 0.18f;
    const DailogTask& task = GetTask();
    const int32_t who = task.CharacterIds[size_t(position)];
    const engine::SpriteRef face =
        LoadSprite(GetCharacterResourcesPath(who, task.CharacterResrouceIds[size_t(position)]));
    const bool speaks = position == task.HighLightCharacterIndex;
    if (auto* portrait = FindPart<Image>(Portrait(position))) {
        portrait->GetNode().SetActive(face != nullptr);
        portrait->SetSprite(face);
        portrait->SetBrightness(speaks ? 1 : HIDDEN);
        const float scale = speaks ? FORWARD : BEHIND;  // and they look at each other
        engine::Tween::Scale(portrait->GetNode(), engine::Vec2{position == 0 ? scale : -scale, scale},
                             SECONDS)
            .With(engine::Ease::OutBack)
            .Play();
    }
    if (Node* plate = FindPart(Plate(position))) {
        plate->SetActive(face && speaks);
        if (auto* name = plate->Find<engine::Text>("Text"))
            name->SetText(engine::EscapeMarkup(GetCharacterName(who)));
    }
}

// "t" lets one see what lies below, "d" is dark, "w" white; all else is a picture.
void StoryPage::SwitchBgColor(const std::string& background) {
    auto *ground = FindPart<Image>(GROUND), *cover = FindPart<Image>(COVER);
    if (!ground || !cover) return;
    constexpr engine::Color BLACK{0, 0, 0, 255}, WHITE{255, 255, 255, 255};
    const bool isPlain = background == "t" || background == "d" || background == "w";
    ground->SetSprite(isPlain ? nullptr : LoadSprite(background));
    ground->SetColor(background == "t" ? BLACK.WithAlpha(0.45f) : background == "d" ? BLACK : WHITE);
    if (isPlain) cover->SetColor((background == "w" ? WHITE : BLACK).WithAlpha(cover->GetAlpha()));
}

// Purple for friends, yellow when it gets serious.
void StoryPage::SwitchColor(int32_t hue) {
    if (hue != 0 && hue != 1) return;
    if (auto* box = FindPart<Image>(BOX))
        box->SetSprite(SpriteCache::GetSprite(hue == 0 ? "story_box_pur" : "story_box_y"));
    for (const int position : {0, 1})
        if (auto* plate = FindPart<Image>(Plate(position)))
            plate->SetSprite(SpriteCache::GetSprite(hue == 0 ? "title_ribbon_blue" : "title_ribbon_yellow"));
}

// All but the cover. Touches are caught also while it is hidden.
void StoryPage::ShowScene(bool isShown) {
    ShowPart(CONTENT, isShown);
    ShowPart(SHADE, isShown);
    ShowPart(DARK, isShown && m_mode == StoryMode::START);
    if (auto* ground = FindPart<Image>(GROUND); ground && !isShown) ground->SetAlpha(0);
}

// What is said, and by whom.
void StoryPage::ShowBox(bool isShown) {
    ShowPart(BOX, isShown);
    ShowPart(NAMES, isShown);
}

void StoryPage::ShowArrow(bool isShown) {
    if (Node* arrow = FindPart(ARROW)) arrow->SetActive(isShown);
}

// ------------------------------------------------------------------------------------------------- touches

void StoryPage::OnButtonClicked() {
    if (m_touch == Touch::Nothing) return;
    if (m_touch == Touch::Finish) {
        m_line.Stop();
        SetTaskData();
        const std::vector<std::string> pieces = Split(GetTask().SubtitleKey);
        if (auto* words = FindPart<engine::Text>(WORDS); words && !pieces.empty())
            words->SetText(Join(pieces, 0, pieces.size()));
        if (auto* picture = FindPart<Image>(PICTURE);
            picture && GetTask().EventType == ILLUSTRATION_WITH_TEXT)
            picture->SetAlpha(1);
        return Complete();
    }
    const size_t next = m_step + 1;
    if (next >= m_tasks.size()) return End();
    if (GetTask().PopupEvent != 1) return Play(next);
    NameAlert::OpenAlert([self = engine::Ref(this), next] {
        if (self) self->Play(next);
    });
}

void StoryPage::OnSkipClicked() { End(); }
void StoryPage::OnCloseUIMessage(Message&) { End(); }

static const engine::RegisterComponent s_storyPage = engine::ComponentFields<StoryPage>("StoryPage");

}  // namespace game
