#include "guild/views/search_bar.h"

#include "engine/scene/component_type.h"
#include "engine/ui/input_field.h"

namespace game {
namespace {

constexpr const char *SEARCH_FIELD = "InputField", *CROSS = "InputField/clearButton",
                     *SEARCH = "searchButton";

}  // namespace

void SearchBar::OnActivate() {
    BaseComponent::OnActivate();
    if (auto* field = GetNode().Find<engine::InputField>(SEARCH_FIELD)) {
        Bind(field->GetOnValueChanged(), [this](const std::string&) { ShowCross(); });
        Bind(field->GetOnSubmit(), [this] { Search(); });
    }
    BindClick(SEARCH, [this] { Search(); });
    BindClick(CROSS, [this] { Clear(); });
    ShowCross();
}

void SearchBar::Search() {
    const auto* field = GetNode().Find<engine::InputField>(SEARCH_FIELD);
    if (!field) return;
    m_hasSearched = !field->GetText().empty();
    ShowCross();
    if (onSearch) onSearch(field->GetText());
}

void SearchBar::Clear() {
    const bool isListHidden = std::exchange(m_hasSearched, false);
    if (auto* field = GetNode().Find<engine::InputField>(SEARCH_FIELD)) field->SetText("");
    ShowCross();
    if (isListHidden && onCleared) onCleared();
}

// It stays as long as there is something to undo.
void SearchBar::ShowCross() {
    const auto* field = GetNode().Find<engine::InputField>(SEARCH_FIELD);
    engine::Node* cross = GetNode().Find(CROSS);
    if (field && cross) cross->SetActive(m_hasSearched || !field->GetText().empty());
}

static const engine::RegisterComponent s_searchBar = engine::ComponentFields<SearchBar>("SearchBar");

}  // namespace game
