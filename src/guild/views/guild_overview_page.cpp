#include "app/identifies.h"
#include "app/message.h"
#include "engine/scene/component_type.h"
#include "guild/guild_controller.h"
#include "guild/page_paths.h"
#include "guild/views/guild_boxes.h"
#include "guild/views/guild_list_view.h"
#include "guild/views/guild_page.h"
#include "guild/views/search_bar.h"
#include "ui/base_page.h"
#include "ui/page_manager.h"

namespace game {
namespace {

constexpr const char *GUILD_LIST = "content/list", *CREATE_BUTTON = "content/createButton";

// The server knows no guild without an ID.
void Search(const std::string& shortId) {
    if (!shortId.empty()) player<GuildController>().Guild_RequstSearch(shortId);
}

}  // namespace

// Where a player without a guild finds one, or founds his own.
class GuildOverviewPage : public BaseClosablePage {
  public:
    std::string GetPagePath() const override { return PagePaths::GuildOverview; }
    void ClosePage() override { PageManager::ClosePage(PagePaths::GuildOverview); }

    void SetParams(const UiParams& answer) override {
        BaseClosablePage::SetParams(answer);
        ShowList(answer);
    }

    void OnActivate() override {
        BaseClosablePage::OnActivate();
        BindClick(CREATE_BUTTON, &OpenGuildCreateBox);
        if (auto* search = FindPart<SearchBar>("content/guildInfo")) {
            search->onSearch = &Search;
            search->onCleared = [] { player<GuildController>().Guild_RequestEnterOverviewList(1); };
        }
        Listen<&GuildOverviewPage::OnListed>(MessageType::Model_Guild_EnterGuildOverviewList_Success);
        Listen<&GuildOverviewPage::OnFound>(MessageType::Model_Guild_Search_Success);
        Listen<&GuildOverviewPage::OnDetail>(MessageType::Model_Guild_GetDetail_Success);
        Listen<&GuildOverviewPage::OnJoined>(MessageType::Model_Guild_CreateGuild_Success,
                                             MessageType::Model_Guild_Apply_Enter_Success);
    }

  private:
    void ShowList(const ItemMap& answer) {
        if (auto* list = FindPart<GuildListView>(GUILD_LIST)) list->Show(answer);
    }
    void OnListed(Message& answer) { ShowList(answer); }
    void OnFound(Message& answer) {
        if (auto* list = FindPart<GuildListView>(GUILD_LIST)) list->ShowFound(answer);
    }

    void OnDetail(Message& answer) {
        OpenGuildDetailBox(answer.Get<GuildController::Guild>(Identifies::GUILD_DETAIL),
                           answer.Get<bool>(Identifies::GUILD_DISABLE_JOIN_STATUS));
    }

    void OnJoined(Message&) {
        ClosePage();
        OpenGuildPage();
    }
};

static const engine::RegisterComponent s_guildOverviewPage =
    engine::ComponentFields<GuildOverviewPage>("GuildOverviewPage");

}  // namespace game
