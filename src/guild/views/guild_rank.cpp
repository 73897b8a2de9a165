#include "app/identifies.h"
#include "app/message.h"
#include "engine/scene/component_type.h"
#include "guild/guild_controller.h"
#include "guild/views/guild_boxes.h"
#include "guild/views/guild_list_view.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert_component.h"

namespace game {
namespace {

constexpr GuildBox RANK_BOX{AlertTagIdentifies::GUILD_RANK_BOX, "guild.rank", "GuildRank", 1140};

struct GuildRankAlertModel : BaseAlertComModel {
    explicit GuildRankAlertModel(const ItemMap& firstPage) : answer(firstPage) {}
    ItemMap answer;
};

}  // namespace

// All guilds of the server, for members who want to know where theirs stands.
class GuildRank : public BaseAlertComponent {
  public:
    void OnActivate() override {
        BaseAlertComponent::OnActivate();
        Listen<&GuildRank::OnDetail>(MessageType::Model_Guild_GetDetail_Success);
        Listen<&GuildRank::OnRankList>(MessageType::Model_Guild_RankList_Success);
    }

    void UpdateContents() override {
        if (const auto shown = GetModel<GuildRankAlertModel>()) Show(shown->answer);
    }

  private:
    void Show(const ItemMap& answer) {
        if (auto* list = FindPart<GuildListView>("list")) list->Show(answer);
    }
    void OnRankList(Message& answer) { Show(answer); }
    // Who is in a guild can't join another.
    void OnDetail(Message& answer) {
        OpenGuildDetailBox(answer.Get<GuildController::Guild>(Identifies::GUILD_DETAIL), true);
    }
};

void OpenGuildRank(const Message& answer) { RANK_BOX.Open(std::make_shared<GuildRankAlertModel>(answer)); }

static const engine::RegisterComponent s_guildRank = engine::ComponentFields<GuildRank>("GuildRank");

}  // namespace game
