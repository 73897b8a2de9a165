#include "pets/views/pet_selection.h"

#include <algorithm>

#include "app/app_device.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "assets/icon_lookups.h"
#include "battle/views/pve_class_cell_view.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "pets/pet_controller.h"
#include "pets/pet_model.h"
#include "player/user_model.h"
#include "proto/pets_config.pb.h"
#include "storage/config_access.h"
#include "ui/collection/cell_grid.h"
#include "ui/widgets/cell_row.h"

namespace game {
namespace {

constexpr const char* SELECTED_TYPE = "SelectedType";

void SortBest(std::vector<PetCellViewModel>& cells) {
    std::ranges::sort(cells, [](const auto& x, const auto& y) { return PetCelComeparer::Compare(x, y) < 0; });
}

}  // namespace

const std::vector<std::pair<int32_t, const char*>>& PetClassConfig::PetClassList() {
    static const std::vector<std::pair<int32_t, const char*>> s_classes{
        {ALL, "all"}, {1, "rare1"}, {2, "rare2"}, {3, "rare3"}, {4, "rare4"}, {FRAGMENTS, "frag"}};
    return s_classes;
}

// The grid of pets below the tabs.
class PetCollectionView : public BaseComponent {
  public:
    void OnActivate() override {
        using Type = MessageType;
        Listen<&PetCollectionView::OnChanegClassType>(Type::View_Select_PetClassType_Change);
        Listen<&PetCollectionView::OnPetsChanged>(
            Type::Model_Pet_Startup_Success, Type::Model_Pet_Levelup_Success, Type::Model_Pet_Obtain_News);
    }
    void OnDeactivate() override { StopRoutines(); }

    void UpdateContents(int32_t classTypeID) {
        m_selected = classTypeID;
        m_viewModels = PetSelection::ListCells();
        if (m_selected != PetClassConfig::ALL)
            std::erase_if(m_viewModels, [&](const auto& cell) { return cell.classTypeID != m_selected; });
        for (PetCellViewModel& cell : m_viewModels)
            cell.clickedAction = [this](int32_t petId) { ForgetNews(petId); };
        ShowPart("EmptyTip", m_viewModels.empty());
        Run(m_cells.Show(GetNode(), int(m_viewModels.size())));
    }

  private:
    void OnChanegClassType(Message& message) { UpdateContents(message.Get<int32_t>(SELECTED_TYPE)); }
    void OnPetsChanged(Message&) { UpdateContents(m_selected); }
    // He has seen it: its red dot stays away when he scrolls back to it.
    void ForgetNews(int32_t petId) {
        for (PetCellViewModel& cell : m_viewModels)
            if (cell.petID == petId) cell.isNew = false;
    }

    int32_t m_selected = PetClassConfig::ALL;
    std::vector<PetCellViewModel> m_viewModels;  // of those that are shown
    CellGrid m_cells{{.cell = "PetCell",
                      .size = {130, 130},
                      .space = {15, 30},
                      .margins = {.left = 10, .right = 10, .top = 5, .bottom = 5}},
                     CellGrid::FillWith<PetCellView>([this](auto& cell, int place) {
                         if (size_t(place) < m_viewModels.size())
                             cell.UpdateContent(m_viewModels[size_t(place)]);
                     })};
};

AlertPageModel PetSelection::GenAlertPageModel() {
    const bool isTall = AppDevice::IsIPhoneX();
    AlertPageModel alert{.title = GetText("alert.title.PetSelection"),
                         .range = {0, isTall ? -270.0f : -160.0f, 690, isTall ? 900.0f : 800.0f}};
    alert.frameAnchorMin = {0.04f, 0};
    alert.frameAnchorMax = {0.96f, 0.574f};
    alert.frameOffsetMin = {0, 42};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "PetSelection";
    alert.model = std::make_shared<BaseAlertComModel>();
    return alert;
}

std::vector<PetCellViewModel> PetSelection::ListCells() {
    const UserModel& user = AppState::CurrentUserContext()->model();
    const int32_t shownPet = player<PetController>().GetPerformPetId();
    std::vector<PetCellViewModel> pets, fragments;
    for (const auto& [id, pet] : user.PetModels) {
        if (!pet->IsKnown()) continue;
        pets.push_back(MakePetCell(*pet));
        pets.back().isSelected = id == shownPet;
    }
    for (const auto& [id, stock] : user.FragmentModels) {
        const auto* pet = GetConfig<Torvane::Game::PBPetConfig>(id);
        if (!pet || user.PetModels.Find(id)) continue;
        fragments.push_back(MakePetCell(*pet, player<PetController>().GetFrameCount(id)));
        fragments.back().isNew = stock->isNew;
    }
    SortBest(pets);
    SortBest(fragments);
    std::ranges::stable_partition(pets, &PetCellViewModel::isSelected);
    pets.insert(pets.end(), fragments.begin(), fragments.end());
    return pets;
}

void PetSelection::UpdateContents() {
    const auto& classes = PetClassConfig::PetClassList();
    std::vector<PVEClassCellViewModel> tabs;
    for (const auto& entry : classes) {
        const std::string id = std::to_string(entry.first);
        const bool isSelected = entry.first == m_selectedClassTypeID;
        tabs.push_back({.classTypeId = entry.first,
                        .icon = IconLookups::GetPetClassImage(id),
                        .bg = isSelected ? IconLookups::GetPetClassBackFrameImage(id)
                                         : SpriteCache::GetSprite("btn_classify_cube"),
                        .selected = isSelected,
                        .clickAction = [this, type = entry.first] { OnClickSelectionButton(type); }});
    }
    if (auto* row = GetNode().Find("classType")) ShowCells<PVEClassCellView>(*row, "PVEClassCell", tabs);
    const auto chosen =
        std::ranges::find(classes, m_selectedClassTypeID, &std::pair<int32_t, const char*>::first);
    SetText("PetsContent/Text", GetText(std::string("Pet.classtype.") + chosen->second));
    if (auto* grid = FindPart<PetCollectionView>("PetsContent")) grid->UpdateContents(m_selectedClassTypeID);
}

void PetSelection::OnClickSelectionButton(int32_t id) {
    m_selectedClassTypeID = id;
    MessageCenter::SendMessage(
        TypableMessage(MessageType::View_Select_PetClassType_Change, this).Add(SELECTED_TYPE, id));
    UpdateContents();
}

static const engine::RegisterComponent s_petSelection = engine::ComponentFields<PetSelection>("PetSelection");
static const engine::RegisterComponent s_petCollectionView =
    engine::ComponentFields<PetCollectionView>("PetCollectionView");

}  // namespace game
