#include "heroes/views/hero_gear_choice_page.h"

#include <algorithm>
#include <memory>
#include <vector>

#include "app/identifies.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "assets/packed_assets.h"
#include "engine/scene/component_type.h"
#include "gear/gear_controller.h"
#include "gear/gear_model.h"
#include "gear/gear_upgrades.h"
#include "gear/views/gear_detail_com.h"
#include "gear/views/gear_slot_cell_view.h"
#include "gear/views/hero_choice_gear_content_view.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "heroes/page_paths.h"
#include "home/door.h"
#include "net/api_manager.h"
#include "player/currency_type.h"
#include "player/dialogs.h"
#include "player/game_actions.h"
#include "player/user_texts.h"
#include "player/wallet.h"
#include "proto/messages.pb.h"
#include "ui/base_page.h"
#include "ui/collection/collection_view_flow_layout.h"
#include "ui/currencies/currency_bar.h"
#include "ui/page_manager.h"
#include "ui/tips/tiny_tips_page.h"

namespace game {
namespace {

using Pieces = GearController::Pieces;

constexpr const char* CELL = "GEAR_SLOT_IDENTITIES";

void ReportGear(const std::string& id) {
    if (!AppState::CurrentUserContext()) return;
    player<GearUpgrades>().SaveCacheGearContents();
    const auto gear = player<GearController>().FindGearModelWithEquipped(id);
    if (!gear) return;
    marchlit::protobuf::GearLevelRequest request;
    *request.mutable_gear() = gear->ConvertToProtoBuffer();
    request.set_tolevel(gear->GearLevel);
    player<GameActions>().Send(
        APIManager::Request_GearLevel, request, [](const Response&) {}, GameActions::InTutorial::Ignore);
}

// What he wears there comes first, then what lies in the bag for him, the best before all others.
Pieces FindAllowedGear(const HeroModel& hero, int32_t location) {
    Pieces fitting =
        player<GearController>().FindGearModelsForSpecialLcationWithClassFilter(location, hero.classTypeId());
    std::ranges::stable_sort(fitting, &GearController::GearChoiceComparer);
    if (const auto worn = hero.Gears[location]) fitting.insert(fitting.begin(), worn);
    return fitting;
}

}  // namespace

HeroGearChoicePage::HeroGearChoicePage() : m_report(&ReportGear) {}

std::string HeroGearChoicePage::GetPagePath() const { return PagePaths::HeroGearChoice; }
void HeroGearChoicePage::ClosePage() { PageManager::ClosePage(PagePaths::HeroGearChoice); }

void HeroGearChoicePage::SetParams(const UiParams& uiParams) {
    BaseClosablePage::SetParams(uiParams);
    m_allowedGearModels = uiParams.Get<Pieces>(Identifies::GEAR_MODEL_LIST);
    m_heroId = uiParams.Get<std::string>(Identifies::GEAR_OWNED_ID);
    m_locationIndex = uiParams.Get<int32_t>(Identifies::GEAR_BAR_LOCATION);
    m_selectCellIndex = 0;
    UpdateContents();
}

// --- hooks

void HeroGearChoicePage::OnActivate() {
    BaseClosablePage::OnActivate();
    using Type = MessageType;
    using Page = HeroGearChoicePage;
    Listen<&Page::OnReloadContent>(Type::Model_WearGear_Success, Type::Model_TakeoffGear_Success,
                                   Type::Model_UpdateGearLevel_Success,
                                   Type::Model_Gear_Compare_MaxLevel_Switch);
    Listen<&Page::OnStarred>(Type::Model_UpdateGearStarLevel_Success);
    Listen<&Page::OnPackFulled>(Type::Model_GearPack_Is_Fulled);
    Listen<&Page::OnSlotClicked>(Type::View_GearSettingPage_SlotViewClicked);
    Listen<&Page::OnDressupGear>(Type::View_GearInfoView_DressupClicked,
                                 Type::View_GearInfoView_ReplaceClicked);
    Listen<&Page::OnTakeoffClicked>(Type::View_GearInfoView_TakoffClicked);
    Listen<&Page::OnGearUpgradeClicked>(Type::View_GearInfoView_UpdateClicked);
    Listen<&Page::OnDetailClicked>(Type::View_GearInfoView_SuitClicked,
                                   Type::View_GearInfoView_SpecialClicked,
                                   Type::View_GearInfoView_IconClicked);
}

void HeroGearChoicePage::OnStart() {
    using Type = CurrencyType;
    if (auto* bar = FindPart<CurrencyBar>("CurrencyBar"))
        bar->Show({Type::GEM, Type::COIN, Type::BlessingGem});
}

void HeroGearChoicePage::OnDeactivate() {
    if (AppState::CurrentUserContext()) player<GearUpgrades>().SaveCacheGearContents();
    m_report.Send();
    BaseClosablePage::OnDeactivate();
}

// --- what is seen

HeroModel* HeroGearChoicePage::hero() const { return player<HeroController>().GetHeroModelByUUID(m_heroId); }

HeroGearChoicePage::Piece HeroGearChoicePage::GetChosen() const {
    return m_selectCellIndex >= 0 && size_t(m_selectCellIndex) < m_allowedGearModels.size()
               ? m_allowedGearModels[size_t(m_selectCellIndex)]
               : nullptr;
}

CollectionViewCell* HeroGearChoicePage::CellForItemAtIndexPath(IndexPath path, CollectionView& list) {
    auto* cell = dynamic_cast<GearSlotCellView*>(list.DequeueReusableCellWithReuseIdentifier(CELL, path));
    const HeroModel* shown = hero();
    if (!cell || !shown) return cell;
    GearSlotCellModel model(*m_allowedGearModels[size_t(path.row)], shown->Gears);
    model.isSelected = path.row == m_selectCellIndex;
    cell->UpdateAsSettingCell(model, path.row);
    return cell;
}

CollectionView* HeroGearChoicePage::GetList() {
    if (m_list) return m_list.Get();
    m_list = FindPart<CollectionView>("content/collection");
    if (!m_list) return nullptr;
    m_list->Init(std::make_unique<CollectionViewFlowLayout>(), this, this);
    m_list->RegisterTemplateForCell(CELL, PackedAssets::LoadTemplate("ab_ui.ab", "GearSlotCellView"));
    return m_list.Get();
}

void HeroGearChoicePage::UpdateContents() {
    const HeroModel* shown = hero();
    auto* panel = FindPart<HeroChoiceGearContentView>("content/gear_info");
    if (panel && shown) panel->UpdateContents(GetChosen(), shown->Gears[m_locationIndex]);
    if (CollectionView* list = GetList()) list->ReloadData();
}

// --- what the player does

void HeroGearChoicePage::OnPackFulled(Message&) { ShowTips("rpg.common.package.full"); }

// Only when the server has agreed.
void HeroGearChoicePage::OnStarred(Message&) {
    UpdateContents();
    MessageCenter::SendMessage(TypableMessage(MessageType::View_UpdateAnimation_MayPlayed, this));
}

void HeroGearChoicePage::OnSlotClicked(Message& message) {
    m_report.Send();
    m_selectCellIndex = message.Get<int32_t>(Identifies::GEAR_BAR_LOCATION);
    UpdateContents();
}

void HeroGearChoicePage::OnDressupGear(Message&) {
    player<GearUpgrades>().SaveCacheGearContents();
    if (hero() && GetChosen())
        player<GearController>().WearGear(GetChosen()->InstanceID, m_locationIndex, *hero());
}

void HeroGearChoicePage::OnTakeoffClicked(Message&) {
    player<GearUpgrades>().SaveCacheGearContents();
    if (hero()) player<GearController>().TakeoffGear(m_locationIndex, *hero());
}

void HeroGearChoicePage::OnDetailClicked(Message& message) {
    player<GearUpgrades>().SaveCacheGearContents();
    ItemMap params;
    params.Set(Identifies::GEAR_MODEL_LIST, message.Get<Piece>(Identifies::GEAR_MODEL_LIST));
    params.Set(Identifies::GEAR_OWNED_ID, m_heroId);
    params.Set(GearDetailCom::OPENS_SET, message.Get<bool>(GearDetailCom::OPENS_SET));
    Door::Enter(Place::GearDetail, params);
}

void HeroGearChoicePage::OnGearUpgradeClicked(Message& message) {
    const Piece gear = message.Get<Piece>(Identifies::GEAR_UPDATE_MODEL);
    if (!gear) return;
    const auto key = message.Get<std::string>(Identifies::GEAR_UPDATEBUTTON_KEY);
    if (key == Identifies::GEAR_UPDATEBUTTON_FUNC_LEVEL &&
        player<GearUpgrades>().UpdateGearLevel(gear, false))
        m_report.Note(gear->InstanceID);
    if (key == Identifies::GEAR_UPDATEBUTTON_FUNC_STARLEVEL) AskForStar(gear);
}

void HeroGearChoicePage::AskForStar(const Piece& gear) {
    const CurrencyPriceModel price = player<GearUpgrades>().GetGearUpdateStarLevelRequire(*gear);
    if (!player<Wallet>().AffordSpendCurrency(price)) return player<Wallet>().TellWhatIsMissing(price);
    Dialogs::Current().Ask({.title = GetText("shop.iap.alert.title"),
                            .text = GetText("gear.starup.desc"),
                            .yes =
                                [gear] {
                                    player<GearUpgrades>().SaveCacheGearContents();
                                    player<GearUpgrades>().UpdateGearStarLevel(*gear);
                                },
                            .price = price});
}

bool HeroGearChoicePage::OpenSettingPage(int32_t location, const std::string& heroUuid) {
    const HeroModel* hero = player<HeroController>().GetHeroModelByUUID(heroUuid);
    if (!hero) return false;
    const Pieces allowed = FindAllowedGear(*hero, location);
    if (allowed.empty()) {
        TinyTipsPage::ShowTips(GetText("gear.setting.no_allowed.tips",
                                       UserTexts::GetClassTypeName(hero->classTypeId()),
                                       GetText(fmt::format("gear.type.{}", location))));
        return false;
    }
    UiParams params;
    params.Set(Identifies::GEAR_MODEL_LIST, allowed);
    params.Set(Identifies::GEAR_OWNED_ID, heroUuid);
    params.Set(Identifies::GEAR_BAR_LOCATION, location);
    PageManager::OpenPage(PagePaths::HeroGearChoice, params);
    return true;
}

static const Door s_choice(Place::GearChoice, [](const ItemMap& params) {
    HeroGearChoicePage::OpenSettingPage(params.Get<int32_t>(Identifies::GEAR_BAR_LOCATION),
                                        params.Get<std::string>(Identifies::GEAR_OWNED_ID));
});
static const engine::RegisterComponent s_heroGearChoicePage =
    engine::ComponentFields<HeroGearChoicePage>("HeroGearChoicePage");

}  // namespace game
