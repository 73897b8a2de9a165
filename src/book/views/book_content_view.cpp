/*
 * Turns the book to another place by message, and keeps a book's list in step with the tabs and
 * page numbers around it. A ClassId message lists anew and reports the total. A PageIndex message
 * moves within that list.
 */
#include "book/views/book_content_view.h"

#include "app/enum_extension.h"
#include "app/message_center.h"

namespace game {

void TurnBookTo(BookPageType type, bool reset) {
    MessageCenter::SendMessage(TypableMessage(MessageType::Book_Page_Type_Change)
                                   .Add("Type", EnumExtension::ToNameString(type))
                                   .Add("Reset", reset));
}

void BookContentView::OnActivate() {
    BaseView::OnActivate();
    Listen<&BookContentView::OnContentChange>(MessageType::Book_Page_Content_Change);
}

void BookContentView::OnContentChange(Message& message) {
    if (message.Has("ClassId")) {
        m_pageIndex = 0;
        const std::optional<int> count = ListClass(message.Get<int32_t>("ClassId"));
        if (!count) return;
        m_count = count;
        MessageCenter::SendMessage(TypableMessage(MessageType::Book_Page_Index_Reload)
                                       .Add("TotalCount", *count)
                                       .Add("DataPerPage", m_entriesOnPage));
    } else if (message.Has("PageIndex")) {
        m_pageIndex = std::max(0, message.Get<int32_t>("PageIndex"));
    } else {
        return;
    }
    // A page number that comes before any class was listed has nothing to show.
    if (!m_count) return;
    ShowPage();
    // Where a page has a row to spare, somebody sits there and reads.
    constexpr double MOST_BESIDE_COMPANY = 0.7;  // of a full page
    // With 12 entries on a page the limit is 8.4: 8 entries left show the company, 9 hide it.
    ShowPart("company", *m_count - m_pageIndex * m_entriesOnPage <= m_entriesOnPage * MOST_BESIDE_COMPANY);
}

}  // namespace game
