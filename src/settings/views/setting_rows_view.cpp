/*
 * Holds the rows of one settings tab and keeps the list on screen in step with them. A derived
 * view supplies the rows through SetupViewModels; ForceReloadData stores them and shows the list,
 * which calls back with a cell and a row number to have each cell filled.
 */
#include "settings/views/setting_rows_view.h"

#include "app/texts.h"
#include "assets/sprite_cache.h"

namespace game {

SettingRowsView::SettingRowsView(float firstHeight)
    : m_list({.cell = "SettingItemCellView", .height = 108, .space = 12, .firstHeight = firstHeight},
             RowList::FillWith<SettingItemCellView>([this](SettingItemCellView& cell, int row) {
                 // The list knows only row numbers, so a number beyond the present rows is ignored
                 // and the cell is left as it is.
                 if (size_t(row) < m_viewModels.size()) cell.UpdateContents(m_viewModels[size_t(row)]);
             })) {}

void SettingRowsView::ForceReloadData() {
    // The rows must be replaced before the list is shown, since both its length and the callback
    // that fills the cells depend on them.
    m_viewModels = SetupViewModels();
    Run(m_list.Show(GetNode(), int(m_viewModels.size())));
}

void SettingRowsView::OnActivate() {
    BaseView::OnActivate();
    Listen<&SettingRowsView::ForceReloadData>(MessageType::View_Select_Language);
    ForceReloadData();
}

SettingItemCellViewModel SettingRowsView::MakeRow(const char* icon, const char* titleKey,
                                                  std::function<void()> buttonEvent) {
    SettingItemCellViewModel row;
    row.sprite = SpriteCache::GetSprite(icon);
    row.title = GetText(titleKey);
    row.buttonEvent = std::move(buttonEvent);
    row.componentTypes = {ComponentType::Icon, ComponentType::Title};
    return row;
}

}  // namespace game
