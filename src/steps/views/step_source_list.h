#pragma once
#include <functional>
#include <vector>

#include "steps/sync_option.h"
#include "ui/base_view.h"
#include "ui/collection/row_list.h"

namespace game {

class Message;

// Who can count the player's steps on this phone. A touch makes him the one who does, or, in the step test,
// only marks him and tells.
class HealthBasicSetConnectContentView : public BaseView {
  public:
    HealthBasicSetConnectContentView();

    // Begins without a choice.
    void LetChoose(std::function<void(SyncOption)> onChosen);

    void OnActivate() override;
    void OnDeactivate() override;

  private:
    // Rows with a hint are higher.
    class Rows : public RowList {
      public:
        explicit Rows(HealthBasicSetConnectContentView& list);
        engine::Vec2 SizeForItemAtIndexPath(CollectionView& list, CollectionViewLayout& layout,
                                            IndexPath path) override;

      private:
        const std::vector<SyncOption>& m_sources;
    };

    void OnReloadContent(Message& message);
    void Reload();
    void Choose(SyncOption option);

    std::vector<SyncOption> m_sources;
    std::function<void(SyncOption)> m_onChosen;
    SyncOption m_selectSyncOption = SyncOption::None;
    Rows m_rows{*this};
};

}  // namespace game
