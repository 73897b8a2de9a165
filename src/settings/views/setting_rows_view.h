#pragma once
#include <vector>

#include "settings/views/setting_item_cell_view.h"
#include "ui/base_view.h"
#include "ui/collection/row_list.h"

namespace game {

class Message;

// One tab of the settings: rows that lead somewhere or change something. They are made anew with each change,
// also of the language.
class SettingRowsView : public BaseView {
  public:
    using Rows = std::vector<SettingItemCellViewModel>;
    using ComponentType = SettingItemCellViewModel::ComponentType;

    explicit SettingRowsView(float firstHeight = 0);

    void ForceReloadData();

    void OnActivate() override;

  protected:
    virtual Rows SetupViewModels() = 0;

    // A row of an icon and a title. All of it takes the touch.
    static SettingItemCellViewModel MakeRow(const char* icon, const char* titleKey,
                                            std::function<void()> buttonEvent);

  private:
    Rows m_viewModels;
    RowList m_list;
};

}  // namespace game
