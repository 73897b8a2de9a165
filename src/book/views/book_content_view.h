#pragma once
#include <algorithm>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "ui/base_view.h"

namespace game {

class Message;

// Where the collection book is open. Messages carry the name.
enum class BookPageType : int32_t { Index, Hero, Gear, GearSet, Pet, PetFetter };

// Opens the book at another place. Without reset, its tabs stay as they are.
void TurnBookTo(BookPageType type, bool reset = true);

// One of the books in the collection book: a long list, of which the class of the chosen tab is shown, page
// by page. The page around it says when either changes, and hears how long the list is.
class BookContentView : public BaseView {
  public:
    explicit BookContentView(int entriesOnPage) : m_entriesOnPage(entriesOnPage) {}

    void OnActivate() override;

  protected:
    // Lists what belongs to a class and tells how much that is. Nothing when another book shows that class,
    // to which it has turned then.
    virtual std::optional<int> ListClass(int32_t classId) = 0;
    virtual void ShowPage() = 0;

    // What of the whole list stands on the page that is shown; nothing behind its end.
    template <class Entry>
    std::span<const Entry> GetPage(const std::vector<Entry>& all) const {
        const size_t first = std::min(all.size(), size_t(m_pageIndex) * size_t(m_entriesOnPage));
        return std::span(all).subspan(first, std::min(all.size() - first, size_t(m_entriesOnPage)));
    }

  private:
    void OnContentChange(Message& message);

    const int m_entriesOnPage;
    int32_t m_pageIndex = 0;
    std::optional<int> m_count;  // of the entries that are listed
};

}  // namespace game
