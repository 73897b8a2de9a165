#include "ads/views/film_page.h"

#include "ads/page_paths.h"
#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "ui/page_manager.h"

namespace game {
namespace {

constexpr int SECONDS = 5;

}  // namespace

void FilmPage::Open(std::function<void(bool isWatchedToTheEnd)> onClosed) {
    auto* page = dynamic_cast<FilmPage*>(PageManager::OpenPage(PagePaths::Film, nullptr, true));
    if (!page) return onClosed(false);
    page->m_onClosed = std::move(onClosed);
}

std::string FilmPage::GetPagePath() const { return PagePaths::Film; }

void FilmPage::OnStart() { Run(Play()); }

engine::Routine FilmPage::Play() {
    auto* rest = FindPart<engine::Text>("rest");
    auto* title = FindPart<engine::Text>("title");
    if (!rest || !title) co_return;
    for (int left = SECONDS; left > 0; --left) {
        rest->SetText(std::to_string(left));
        co_await engine::RealSeconds(1);
    }
    m_isWatched = true;
    rest->SetText("");
    title->SetText(GetText("ad.film.end"));
}

// However it goes: by its button, by the back key, or with everything else when the game starts anew.
void FilmPage::OnDestroyed() {
    BaseClosablePage::OnDestroyed();
    if (const auto onClosed = std::exchange(m_onClosed, {})) onClosed(m_isWatched);
}

static const engine::RegisterComponent s_filmPage = engine::ComponentFields<FilmPage>("FilmPage");

}  // namespace game
