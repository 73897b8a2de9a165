#pragma once
#include <functional>
#include <vector>

#include "steps/sync_option.h"
#include "ui/base_view.h"
#include "ui/collection/row_list.h"

namespace game {

struct SourceLook;

// Who can count the player's steps on this phone, and how things stand with him. A touch makes him the one
// who does; in the step test it only marks him and tells.
class HealthBasicSetConnectContentView : public BaseView {
  public:
    HealthBasicSetConnectContentView();

    // Begins without a choice.
    void LetChoose(std::function<void(SyncOption)> onChosen);

    void OnActivate() override;

  private:
    // Rows with a hint are higher.
    class Rows : public RowList {
      public:
        explicit Rows(HealthBasicSetConnectContentView& list);
        engine::Vec2 SizeForItemAtIndexPath(CollectionView& list, CollectionViewLayout& layout,
                                            IndexPath path) override;

      private:
        const HealthBasicSetConnectContentView& m_list;
    };

    void Reload();
    void Choose(SyncOption option);
    std::vector<SyncOption> GetOfferedSources() const;
    SourceLook GetLook(SyncOption option) const;

    std::vector<SyncOption> m_sources;
    std::function<void(SyncOption)> m_onChosen;
    SyncOption m_selectSyncOption = SyncOption::None;
    Rows m_rows{*this};
};

}  // namespace game
