#include "rewards/views/get_reward_page.h"

#include "app/audio_manager.h"
#include "app/texts.h"
#include "assets/packed_assets.h"
#include "engine/scene/component_type.h"
#include "rewards/page_paths.h"
#include "ui/alerts/pointer_close_event_com.h"
#include "ui/buttons/button_com.h"
#include "ui/collection/collection_view_flow_layout.h"
#include "ui/currencies/currency_bar.h"
#include "ui/page_manager.h"
#include "ui/widgets/list_view_ctrl.h"

namespace game {
namespace {

constexpr const char* REWARDS = "Rewards";
constexpr const char* GET_REWARDS_ITEM_IDENTIFIER = "GET_REWARDS_ITEM_IDENTIFIER";
constexpr engine::Vec2 ROW_SIZE{600, 104};
constexpr float ROW_SPACE = 24;
constexpr const char* GET_BUTTON = "content/Bottom/Get";

}  // namespace

// One row of up to five icons.
class RewardLineCellView : public CollectionViewCell {
  public:
    void UpdateContent(const RewardLineCellViewModel& model) {
        m_viewModels = model.ViewModels;
        auto* list = GetNode().Get<ListViewCtrl>();
        if (!list) return;
        if (!m_isListReady) {
            list->SetContent(&GetNode());
            list->Register(PackedAssets::LoadTemplate("ab_ui.ab", "ItemIconView"),
                           [this](int index, ListViewCell& cell) { UpdateItemCellView(index, cell); });
            m_isListReady = true;
        }
        list->Reload(int(m_viewModels.size()));
    }

    void LetRewardsFly() const {
        const auto* list = GetNode().Get<ListViewCtrl>();
        if (!list) return;
        for (size_t i = 0; i < std::min(m_viewModels.size(), list->CellViewList().size()); ++i)
            if (m_viewModels[i].type == RewardTypeIdentifies::CURRENCY_TYPE)
                CurrencyBar::LetFly(m_viewModels[i].id, m_viewModels[i].value,
                                    list->CellViewList()[i]->GetNode());
    }

  private:
    void UpdateItemCellView(int index, ListViewCell& cell) {
        if (auto* icon = cell.GetNode().Get<ItemIconView>())
            icon->UpdateContent(m_viewModels[size_t(index)], {104, 104, 24, 24, 5, 17});
    }

    std::vector<ItemIconViewModel> m_viewModels;
    bool m_isListReady = false;
};

void GetRewardPage::Open(std::vector<CommonItemModel> rewards) {
    UiParams uiParams;
    uiParams.Set(REWARDS, std::move(rewards));
    PageManager::OpenPage(PagePaths::GetReward, uiParams);
}

std::string GetRewardPage::GetPagePath() const { return PagePaths::GetReward; }

ButtonCom* GetRewardPage::closeButton() { return root()->Find<ButtonCom>("content/close"); }

void GetRewardPage::SetParams(const UiParams& uiParams) {
    BaseClosablePage::SetParams(uiParams);
    UpdateContents(uiParams.Get<std::vector<CommonItemModel>>(REWARDS));
    AudioManager::PlayAudio(AudioType::OpenBox);
}

void GetRewardPage::OnActivate() {
    BaseClosablePage::OnActivate();
    if (auto* background = FindPart<PointerCloseEventCom>("background")) background->disableClose = true;
    BindClick(GET_BUTTON, [this] { ClosePage(); });
}

void GetRewardPage::ClosePage() {
    if (CollectionView* list = GetList())
        for (const CollectionViewCell* cell : list->VisibleCells())
            if (const auto* row = dynamic_cast<const RewardLineCellView*>(cell)) row->LetRewardsFly();
    BaseClosablePage::ClosePage();
}

void GetRewardPage::UpdateContents(const std::vector<CommonItemModel>& rewards) {
    m_viewModels.clear();
    for (size_t i = 0; i < rewards.size(); ++i) {
        if (i % ROW_ITEM_COUNT == 0) m_viewModels.emplace_back();
        m_viewModels.back().ViewModels.push_back(
            {.type = rewards[i].type, .id = rewards[i].id, .value = rewards[i].count});
    }
    FitFrame();
    SetText(GET_BUTTON, GetText("get"));
    Run(Reload());
}

// As high as its rows need, up to its template's height; the rest is scrolled.
void GetRewardPage::FitFrame() {
    engine::Node* frame = FindPart("content");
    const engine::Node* list = FindPart("content/CollectionView");
    if (!frame || !list) return;
    if (m_highestFrame == 0) m_highestFrame = frame->GetHeight();
    const float around = frame->GetHeight() - list->GetHeight();
    const float rows = float(std::max<size_t>(m_viewModels.size(), 1)) * (ROW_SIZE.y + ROW_SPACE) - ROW_SPACE;
    frame->SetSize(engine::Axis::Vertical, std::min(around + rows + ROW_SPACE, m_highestFrame));
}

// A page that has just been made gets its size with the first frame.
engine::Routine GetRewardPage::Reload() {
    co_await engine::NextFrame();
    if (CollectionView* list = GetList()) list->ReloadData();
}

CollectionView* GetRewardPage::GetList() {
    if (m_list) return m_list.Get();
    m_list = FindPart<CollectionView>("content/CollectionView");
    if (!m_list) return nullptr;
    m_list->Init(std::make_unique<CollectionViewFlowLayout>(), this, this);
    m_list->RegisterTemplateForCell(GET_REWARDS_ITEM_IDENTIFIER,
                                    PackedAssets::LoadTemplate("ab_startup.ab", "RewardLineCell"));
    return m_list.Get();
}

CollectionViewCell* GetRewardPage::CellForItemAtIndexPath(IndexPath path, CollectionView& list) {
    auto* cell = dynamic_cast<RewardLineCellView*>(
        list.DequeueReusableCellWithReuseIdentifier(GET_REWARDS_ITEM_IDENTIFIER, path));
    if (cell) cell->UpdateContent(m_viewModels[size_t(path.row)]);
    return cell;
}

engine::Vec2 GetRewardPage::SizeForItemAtIndexPath(CollectionView&, CollectionViewLayout&, IndexPath) {
    return ROW_SIZE;
}

float GetRewardPage::MinimumLineSpacingForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) {
    return ROW_SPACE;
}

static const engine::RegisterComponent s_rewardLineCellView =
    engine::ComponentFields<RewardLineCellView, CollectionReusableView>("RewardLineCellView");
static const engine::RegisterComponent s_getRewardPage =
    engine::ComponentFields<GetRewardPage>("GetRewardPage");

}  // namespace game
