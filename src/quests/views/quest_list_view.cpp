#include <vector>

#include "app/localization_service.h"
#include "app/message_center.h"
#include "app/string_custom_format.h"
#include "assets/packed_assets.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "quests/quest_controller.h"
#include "quests/quest_model.h"
#include "quests/views/quest_item_cell_view.h"
#include "ui/base_view.h"
#include "ui/collection/collection_view_flow_layout.h"

namespace game {
namespace {

constexpr const char* QUEST_CELL = "QUEST_CELL";
constexpr float ROW_HEIGHT = 176, ROW_SPACE = 12;

}  // namespace

// The player's quests of one kind, behind one tab of the page. What can be claimed comes first.
class QuestListView : public BaseView,
                      public ICollectionViewDataSource,
                      public ICollectionViewDelegateFlowLayout {
  public:
    int32_t kind = QuestKind::NORMAL_QUEST;
    std::string description;  // the key of a text that says when the next ones come

    void OnActivate() override {
        BaseView::OnActivate();
        MessageCenter::AddListener(MessageType::Model_Quest_SubmitSuccess,
                                   MessageEvent::To<&QuestListView::OnReloadView>(this));
        ForceReloadData();
    }
    void OnDeactivate() override {
        BaseView::OnDeactivate();
        MessageCenter::RemoveListener(this);
    }

    int NumberOfSections(CollectionView&) override { return 1; }
    int NumberOfItemsInSection(int, CollectionView&) override { return int(m_viewModels.size()); }
    CollectionViewCell* CellForItemAtIndexPath(IndexPath path, CollectionView& list) override {
        auto* cell =
            dynamic_cast<QuestItemCellView*>(list.DequeueReusableCellWithReuseIdentifier(QUEST_CELL, path));
        if (cell) cell->UpdateContent(m_viewModels[size_t(path.row)]);
        return cell;
    }
    engine::Vec2 SizeForItemAtIndexPath(CollectionView& list, CollectionViewLayout&, IndexPath) override {
        return {list.GetNode().GetWidth(), ROW_HEIGHT};
    }
    float MinimumLineSpacingForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) override {
        return ROW_SPACE;
    }

  private:
    void OnReloadView(Message&) { ForceReloadData(); }

    void ForceReloadData() {
        m_viewModels.clear();
        for (const auto& quest : player<QuestController>().GetListedQuests(kind))
            m_viewModels.push_back(GetQuestItemCellViewModel(*quest));
        if (engine::Node* nothing = GetNode().Find("nothing")) nothing->SetActive(m_viewModels.empty());
        if (auto* text = GetNode().Find<engine::Text>("title/desc"); text && !description.empty())
            text->SetText(
                StringCustomFormat::CustomFormat(LocalizationService::Instance().Get(description), "00:00"));
        Run(Reload());
    }

    // A list that has just been made gets its size with the first frame.
    engine::Routine Reload() {
        co_await engine::NextFrame();
        if (CollectionView* list = GetList()) list->ReloadData();
    }

    CollectionView* GetList() {
        if (m_list) return m_list.Get();
        m_list = GetNode().Find<CollectionView>("CollectionView");
        if (!m_list) return nullptr;
        m_list->Init(std::make_unique<CollectionViewFlowLayout>(), this, this);
        m_list->RegisterTemplateForCell(QUEST_CELL,
                                        PackedAssets::LoadTemplate("ab_ui.ab", "QuestItemCellView"));
        return m_list.Get();
    }

    std::vector<QuestItemCellViewModel> m_viewModels;
    engine::Ref<CollectionView> m_list;
};

static const engine::RegisterComponent s_list = engine::ComponentFields<QuestListView>("QuestListView")
                                                    .Field("kind", &QuestListView::kind)
                                                    .Field("description", &QuestListView::description);

}  // namespace game
