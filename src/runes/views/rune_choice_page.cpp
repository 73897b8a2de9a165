#include <algorithm>

#include "app/identifies.h"
#include "engine/scene/component_type.h"
#include "home/door.h"
#include "runes/page_paths.h"
#include "runes/rune_controller.h"
#include "runes/rune_model.h"
#include "runes/views/rune_package_item_cell_view.h"
#include "runes/views/rune_profile_view.h"
#include "runes/views/rune_synthesis.h"
#include "ui/base_page.h"
#include "ui/page_manager.h"

namespace game {
namespace {

constexpr const char *EQUIP = "content/detail/equip", *TAKE_OFF = "content/detail/takeoff",
                     *MERGE = "content/detail/synthesis";

}  // namespace

// Chooses a rune for one of a hero's places: those that fit, and all about the one that is looked at.
class RuneChoicePage : public BaseClosablePage {
  public:
    std::string GetPagePath() const override { return PagePaths::RuneChoice; }
    void ClosePage() override { PageManager::ClosePage(PagePaths::RuneChoice); }

    void SetParams(const UiParams& uiParams) override {
        BaseClosablePage::SetParams(uiParams);
        m_heroUUID = uiParams.Get<std::string>(Identifies::RUNE_SELECT_TARGET_HERO_UUID);
        m_slotIndex = uiParams.Get<int32_t>(Identifies::RUNE_SELECT_SLOT_INDEX);
        m_selectedRuneUUID = uiParams.Get<std::string>(Identifies::RUNE_SELECT_UUID);
        UpdateContent();
    }

    void OnActivate() override {
        BaseClosablePage::OnActivate();
        using Type = MessageType;
        Listen<&RuneChoicePage::UpdateContent>(Type::Model_Rune_TakeOff_Success,
                                               Type::Model_Rune_Equip_Success,
                                               Type::Model_Rune_Replace_Success, Type::Model_Rune_ExpChange,
                                               Type::Model_Rune_LevelChange, Type::Model_Rune_LockSuccess);
        const auto bind = [this](const char* path, void (RuneChoicePage::*action)()) {
            BindClick(path, [this, action] { (this->*action)(); });
        };
        bind(EQUIP, &RuneChoicePage::Equip);
        bind(TAKE_OFF, &RuneChoicePage::TakeOff);
        bind(MERGE, &RuneChoicePage::Merge);
    }

  private:
    using Rune = RuneController::Rune;

    // In the slot, or nothing.
    Rune GetWorn() const {
        for (const Rune& rune : player<RuneController>().GetHeroEquipingRuneModels(m_heroUUID))
            if (rune->belongHeroSlot == m_slotIndex) return rune;
        return nullptr;
    }
    Rune GetSelected() const { return player<RuneController>().GetRuneModelByUUID(m_selectedRuneUUID); }

    void UpdateContent() {
        const Rune worn = GetWorn(), selected = GetSelected();
        m_runes = player<RuneController>().GetAllChoiceableRuneModels(worn ? worn->id : "", m_slotIndex,
                                                                      m_heroUUID);
        std::ranges::stable_sort(m_runes, &RuneOrder::InPackage);
        if (engine::Node* list = FindPart("content/collection")) Run(m_grid.Show(*list, int(m_runes.size())));
        const bool isWorn = selected && selected == worn;
        ShowPart("content/detail", selected != nullptr);
        ShowPart(EQUIP, !isWorn);
        ShowPart(TAKE_OFF, isWorn);
        auto* profile = FindPart<RuneProfileView>("content/detail/profile");
        if (profile && selected) profile->UpdateContent(*selected);
    }
    void FillCell(RunePackageItemCellView& cell, int place) {
        const Rune& rune = m_runes[size_t(place)];
        cell.UpdateContent({.rune = rune,
                            .selected = rune->id == m_selectedRuneUUID,
                            .rightCheck = rune->belongHero,
                            .isMaterial = true,
                            .clickEvent = [this, id = rune->id] {
                                m_selectedRuneUUID = id;
                                UpdateContent();
                            }});
    }

    void Equip() {
        const Rune worn = GetWorn(), selected = GetSelected();
        if (!selected) return;
        if (worn)
            player<RuneController>().ReplaceEquipRune(*selected, *worn, m_heroUUID, m_slotIndex);
        else
            player<RuneController>().EquipRune(*selected, m_heroUUID, m_slotIndex);
    }
    void TakeOff() {
        if (const Rune selected = GetSelected()) player<RuneController>().TakeOffRune(*selected, m_heroUUID);
    }
    void Merge() {
        if (const Rune selected = GetSelected()) RuneSynthesis::OpenAlert(selected);
    }

    std::string m_heroUUID, m_selectedRuneUUID;
    int32_t m_slotIndex = 0;
    RuneController::Runes m_runes;
    CellGrid m_grid{RUNE_GRID, CellGrid::FillWith<RunePackageItemCellView>(
                                   [this](auto& cell, int place) { FillCell(cell, place); })};
};

static const Door s_runeChoicePageDoor(Place::RuneChoice, [](const ItemMap& params) {
    PageManager::OpenPage(PagePaths::RuneChoice, params);
});
static const engine::RegisterComponent s_runeChoicePage =
    engine::ComponentFields<RuneChoicePage>("RuneChoicePage");

}  // namespace game
