#pragma once
#include <vector>

#include "book/book_quests.h"
#include "quests/views/quest_item_cell_view.h"
#include "ui/base_view.h"
#include "ui/collection/row_list.h"

namespace game {

// The quests of one thing in the book, such as a hero. Those that can still be done come first. Each time it
// is filled, it tells the badges whether something can be claimed.
class BookQuestListView : public BaseView {
  public:
    void OnActivate() override {
        BaseView::OnActivate();
        ForceReloadData();
    }

  protected:
    // Shows the quests of another thing; 0 for none.
    void ShowQuestsOf(int32_t id);

    virtual BookQuests::Ids GetFirstQuests(int32_t id) const = 0;
    virtual void TellClaimable(int32_t id, bool isClaimable) const = 0;

  private:
    void ForceReloadData();
    void SetupViewModels();
    void OnQuestComplete(int32_t questId);

    int32_t m_id = 0;
    std::vector<QuestItemCellViewModel> m_viewModels;
    RowList m_rows{{.cell = "QuestItemCellView", .height = 176, .space = 12},
                   RowList::FillWith<QuestItemCellView>(
                       [this](auto& cell, int row) { cell.UpdateContent(m_viewModels[size_t(row)]); })};
};

// Those of a whole collection.
class BookQuestContentView : public BookQuestListView {
  public:
    void UpdateContent(int32_t collectionType) { ShowQuestsOf(collectionType); }

  protected:
    BookQuests::Ids GetFirstQuests(int32_t collectionType) const override;
    void TellClaimable(int32_t collectionType, bool isClaimable) const override;
};

class HeroBookQuestContentView : public BookQuestListView {
  public:
    void UpdateContent(int32_t heroId) { ShowQuestsOf(heroId); }

  protected:
    BookQuests::Ids GetFirstQuests(int32_t heroId) const override;
    void TellClaimable(int32_t heroId, bool isClaimable) const override;
};

class PetBookQuestContentView : public BookQuestListView {
  public:
    void UpdateContent(int32_t petId) { ShowQuestsOf(petId); }

  protected:
    BookQuests::Ids GetFirstQuests(int32_t petId) const override;
    void TellClaimable(int32_t petId, bool isClaimable) const override;
};

}  // namespace game
