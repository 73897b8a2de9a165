#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "ui/base_view.h"

namespace game {

// The badge of one level of a collection, as it stands in the row of all of them.
class BookLevelItemCellView : public BaseView {
  public:
    void Init(int32_t collectionId, int32_t collectionType);
    int32_t CollectionId() const { return m_collectionId; }
    void UpdateContent();
    void UpdateFocus(bool isFocused);

  private:
    int32_t m_collectionId = 0;
    int32_t m_collectionType = 0;
};

// All levels of a collection in a row that the player turns: what each of them grants, and its reward.
class BookPrivilegeContentView : public BaseView {
  public:
    // Begins with the player's present level.
    void UpdateContent(int32_t collectionType);

    void OnActivate() override;

  private:
    engine::Node* FindSlot(int place) const;
    void InitializeCollectionLevel();
    void UpdateCollectionLevel();
    void UpdateInfoView();
    void PutAway(engine::Node& cell) const;
    void Roll(int step);
    engine::Routine PlayRoll(int step);
    void OnGetBtnClick();
    void OnClaimed();

    int32_t m_collectionType = 0;
    int m_currentIndex = 0;
    bool m_isPlayingRollAnimation = false;
    std::vector<engine::Ref<BookLevelItemCellView>> m_levelItemViews;
};

}  // namespace game
