#include "heroes/views/skin_dressing_alert.h"

#include "app/identifies.h"
#include "app/message.h"
#include "app/texts.h"
#include "assets/packed_assets.h"
#include "assets/sprite_cache.h"
#include "engine/base/log.h"
#include "engine/base/text_values.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "heroes/views/skin_detail_alert.h"
#include "heroes/views/skin_dressing_item_cell_view.h"
#include "proto/heroes_config.pb.h"
#include "proto/store_records.pb.h"
#include "storage/config_access.h"
#include "ui/alerts/base_alert.h"
#include "ui/collection/collection_view_flow_layout.h"
#include "ui/stage/figure_stage.h"
#include "ui/widgets/labels.h"

namespace game {
namespace {

constexpr const char* SKIN_CELL = "SKIN_DRESSING_ITEM_CELL";
constexpr int32_t MODEL_CLASS = 171;  // who stands there until a skin is chosen

struct SkinDressingAlertModel : BaseAlertComModel {
    std::vector<int32_t> skins;
    int32_t rareSkin = 0;  // 0 for none
};

std::vector<int32_t> ReadIds(
    const google::protobuf::RepeatedPtrField<Torvane::Game::PBServerPurchaseSkinModel>& skins) {
    std::vector<int32_t> ids;
    for (const auto& skin : skins) {
        const auto id = engine::ReadNumber<int32_t>(skin.skinid());
        if (id && GetConfig<Torvane::Game::PBSkinAttributeConfig>(*id))
            ids.push_back(*id);
        else
            engine::LogWarning("a chest offers a skin that there isn't: " + skin.skinid());
    }
    return ids;
}

}  // namespace

void SkinDressingAlertCom::OpenAlert(const Torvane::Game::PBServerPurchaseSkinChestModel& chest) {
    auto shown = std::make_shared<SkinDressingAlertModel>();
    shown->skins = ReadIds(chest.normalskin());
    const std::vector<int32_t> rare = ReadIds(chest.rareskin());
    if (!rare.empty()) shown->rareSkin = rare.front();
    AlertPageModel alert{.title = GetText(chest.chestnamekey()), .range = {0, 0, 690, 960}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "SkinDressingAlertCom";
    alert.model = shown;
    BaseAlert::ShowAlert(alert);
}

void SkinDressingAlertCom::OnActivate() {
    BaseAlertComponent::OnActivate();
    SpriteCache::CacheSpritesIn_NETWORK_AB_EQUIP();
    Listen<&SkinDressingAlertCom::OnSelected>(MessageType::View_Select_SkinItem);
}

void SkinDressingAlertCom::UpdateContents() {
    const auto shown = GetModel<SkinDressingAlertModel>();
    if (!shown) return;
    m_skins = shown->skins;
    m_selected = 0;
    ShowRareSkin(shown->rareSkin);
    RefreshSelection();
}

void SkinDressingAlertCom::ShowRareSkin(int32_t skinId) {
    engine::Node* rare = GetNode().Find("rare");
    if (!rare) return;
    rare->SetActive(skinId > 0);
    if (skinId < 1) return;
    if (auto* cell = rare->Find<SkinDressingItemCellView>("cell")) cell->UpdateCellView(skinId);
    if (auto* text = rare->Find<engine::Text>("desc"))
        text->SetText(GetText(fmt::format("skin.effect.{}", skinId)));
}

// Until a skin is chosen, a model in his own clothes says what can be done here.
void SkinDressingAlertCom::RefreshDescriptionBlock() {
    const bool isChosen = m_selected > 0;
    ShowPart("info", isChosen);
    ShowPart("hint", !isChosen);
    SetText("title", GetText(isChosen ? fmt::format("skin.name.{}", m_selected) : "shop.skin.title.tips"));
    const auto* skin = GetConfig<Torvane::Game::PBSkinAttributeConfig>(m_selected);
    ShowModelOnStage(FindPart<FigureStage>("stage"), skin ? skin->skinpartclassid() : MODEL_CLASS,
                     m_selected);
    if (isChosen)
        ShowSkinLabels(FindPart<IconLabel>("info/classLabel"), FindPart<IconLabel>("info/partLabel"),
                       m_selected);
}

void SkinDressingAlertCom::RefreshSelection() {
    RefreshDescriptionBlock();
    if (auto* rare = GetNode().Find<SkinDressingItemCellView>("rare/cell")) rare->UpdateSelector(m_selected);
    if (CollectionView* list = GetList()) list->ReloadData();
}

void SkinDressingAlertCom::OnSelected(Message& message) {
    m_selected = message.Get<int32_t>(Identifies::SELECTED_SKIN);
    RefreshSelection();
}

CollectionView* SkinDressingAlertCom::GetList() {
    if (m_list) return m_list.Get();
    m_list = FindPart<CollectionView>("skinSelector");
    if (!m_list) return nullptr;
    auto layout = std::make_unique<CollectionViewFlowLayout>();
    layout->scrollDirection = ScrollDirection::Horizontal;
    m_list->Init(std::move(layout), this, this);
    m_list->RegisterTemplateForCell(SKIN_CELL,
                                    PackedAssets::LoadTemplate("ab_ui.ab", "SkinDressingItemCell"));
    return m_list.Get();
}

CollectionViewCell* SkinDressingAlertCom::CellForItemAtIndexPath(IndexPath path, CollectionView& list) {
    auto* cell =
        dynamic_cast<SkinDressingItemCellView*>(list.DequeueReusableCellWithReuseIdentifier(SKIN_CELL, path));
    if (!cell) return nullptr;
    cell->UpdateCellView(m_skins[size_t(path.row)]);
    cell->UpdateSelector(m_selected);
    return cell;
}

static const engine::RegisterComponent s_skinDressingAlertCom =
    engine::ComponentFields<SkinDressingAlertCom>("SkinDressingAlertCom");

}  // namespace game
