#include "guild/views/guild_list_view.h"

#include "app/identifies.h"
#include "app/item_map.h"
#include "app/texts.h"
#include "assets/icon_lookups.h"
#include "assets/sprite_cache.h"
#include "engine/draw/text_layout.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "guild/guild_controller.h"
#include "guild/guild_models.h"
#include "guild/views/guild_people.h"
#include "player/user_model.h"
#include "ui/widgets/player_row.h"

namespace game {
namespace {

constexpr int GUILDS_ON_A_PAGE = 10;
constexpr RowList::Look OVERVIEW{.cell = "GuildOverviewCellView", .height = 104, .space = 10},
    RANKING{.cell = "GuildRankCellView", .height = 92, .space = 8};

}  // namespace

// One guild: its rank, its name and level, how many it has, and in the ranking its points.
class GuildCellView : public CollectionViewCell {
  public:
    // Without a rank it shows the sign of all guilds in its place.
    void UpdateContents(const GuildModel& guild, std::optional<int> rank, bool isSelected,
                        std::function<void()> clicked) {
        SetText("nameInfo/nameText", engine::EscapeMarkup(guild.guildName));
        const auto& own = AppState::CurrentUserContext()->model().guildModel;
        MarkOwn(*this, "nameInfo/nameText", own && own->guildID == guild.guildID);
        SetText("nameInfo/levelText", GetText("LV.{0}", guild.guildLevel));
        SetText("memberText", fmt::format("{}/{}", guild.memberNumber, guild.maxMemberNumber));
        SetText("bounsPoint", guild.guildPoint.ToString());
        SetText("range/Text", rank ? std::to_string(*rank) : "");
        ShowPart("selected", isSelected);
        ShowMedal(rank ? IconLookups::GetRangeTopThreeSprite(*rank)
                       : SpriteCache::GetSprite(GuildController::DEFAULT_GUILD_AVATAR));
        m_clicked = std::move(clicked);
    }

    void OnActivate() override {
        CollectionViewCell::OnActivate();
        BindClick("detailButton", [this] {
            if (const auto clicked = m_clicked) clicked();
        });
    }

  private:
    // The first three have one in place of the number.
    void ShowMedal(const engine::SpriteRef& medal) {
        ShowPart("range", !medal);
        auto* image = GetNode().Find<engine::Image>("rangeFront");
        if (!image) return;
        image->SetSprite(medal);
        image->GetNode().SetActive(medal != nullptr);
    }

    std::function<void()> m_clicked;
};

void GuildListView::OnCreate() {
    m_rows.emplace(isRanking ? RANKING : OVERVIEW,
                   [this](CollectionViewCell& cell, int row) { FillRow(cell, row); });
}

void GuildListView::ShowFound(const ItemMap& answer) {
    m_isRanked = false;
    ShowGuilds(answer);
}

void GuildListView::Show(const ItemMap& answer) {
    m_isRanked = true;
    ShowGuilds(answer);
}

void GuildListView::ShowGuilds(const ItemMap& answer) {
    m_guilds = answer.Get<std::vector<std::shared_ptr<GuildModel>>>(Identifies::GUILD_LIST);
    m_page = answer.Get<int>(Identifies::GUILD_PAGE_INDEX);
    m_pages.Show(GetNode(), m_page, answer.Get<int>(Identifies::GUILD_TOTAL_PAGE));
    ShowPart("nothing", m_guilds.empty());
    Reload();
}

void GuildListView::FillRow(CollectionViewCell& cell, int row) {
    auto* view = dynamic_cast<GuildCellView*>(&cell);
    const auto guild = size_t(row) < m_guilds.size() ? m_guilds[size_t(row)] : nullptr;
    if (!view || !guild) return;
    const int rank = (m_page - 1) * GUILDS_ON_A_PAGE + row + 1;
    view->UpdateContents(*guild, m_isRanked ? std::optional(rank) : std::nullopt,
                         guild->guildShortID == m_picked, [this, guild] { Pick(*guild); });
}

void GuildListView::Pick(const GuildModel& guild) {
    m_picked = guild.guildShortID;
    Reload();
    player<GuildController>().Guild_GetDetail(guild.guildID);
}

void GuildListView::Ask(int page) const {
    if (isRanking)
        player<GuildController>().Guild_RequestEnterRankList(page);
    else
        player<GuildController>().Guild_RequestEnterOverviewList(page);
}

static const engine::RegisterComponent s_guildCellView =
    engine::ComponentFields<GuildCellView, CollectionReusableView>("GuildCellView");
static const engine::RegisterComponent s_guildListView =
    engine::ComponentFields<GuildListView>("GuildListView").Field("ranking", &GuildListView::isRanking);

}  // namespace game
