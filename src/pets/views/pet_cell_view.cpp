#include "pets/views/pet_cell_view.h"

#include "app/badge_type.h"
#include "app/identifies.h"
#include "app/message_center.h"
#include "assets/icon_lookups.h"
#include "assets/view_item_type.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "pets/pet_controller.h"
#include "pets/pet_model.h"
#include "pets/pet_upgrades.h"
#include "pets/views/pet_detail_alert.h"
#include "pets/views/pet_selection.h"
#include "proto/pets_config.pb.h"
#include "storage/config_access.h"
#include "ui/badges/badge_component_view.h"
#include "ui/buttons/button_com.h"
#include "ui/icons/level_star_icon_with_background_view.h"

namespace game {
namespace {

using Torvane::Game::PBPetConfig;

constexpr engine::Vec2 SIZE{130, 130}, BOOK_SIZE{124, 124};
constexpr int STAR_SIZE = 24, LEVEL_SIZE = 20, MARGIN = 5;
constexpr float BRIGHTNESS_BEFORE_MEETING = 0.4f;

}  // namespace

PetCellViewModel MakePetCell(const PBPetConfig& pet, CustomDouble fragments) {
    return {.stars = pet.petstarlevel(),
            .petID = pet.petid(),
            .classTypeID = PetClassConfig::FRAGMENTS,
            .quality = pet.petquality(),
            .cardsRefrence = IconLookups::GetPetImageByAvatarName(pet.petavatarresourcename()),
            .fragmentsCount = fragments,
            .fragmentsUpgrate = pet.petbornexpendcurrencynum()};
}

PetCellViewModel MakePetCell(const PetModel& pet) {
    PetCellViewModel cell = MakePetCell(*pet.Config(), player<PetController>().GetFrameCount(pet.configId));
    cell.level = pet.PetLevel();
    cell.stars = pet.PetStar();
    cell.classTypeID = cell.quality;
    cell.isNew = pet.isNew;
    cell.isObtain = true;
    cell.canStarup = !pet.banEvolveBadge &&
                     player<PetUpgrades>().UpgradePetStarEnable(pet) == PetCheckUpgradeState::UPGRADEABLE;
    return cell;
}

int PetCelComeparer::Compare(const PetCellViewModel& x, const PetCellViewModel& y) {
    if (x.level != y.level) return x.level > y.level ? -1 : 1;
    if (x.stars != y.stars) return x.stars > y.stars ? -1 : 1;
    if (x.quality != y.quality) return x.quality > y.quality ? -1 : 1;
    return x.petID == y.petID ? 0 : x.petID < y.petID ? -1 : 1;
}

void PetCellView::ShowIcon(const PetCellViewModel& model, const std::string& text, engine::Vec2 size) {
    auto* icon = GetNode().Find<LevelStarIconWithBackgroundView>("item");
    if (!icon) return;
    if (!icon->IsInited()) icon->Init(size.x, size.y, STAR_SIZE, LEVEL_SIZE, MARGIN, 0, MARGIN);
    icon->UpdateContents(SpriteCache::GetButtonIconSprite(ViewItemType::Equipment_Icon_BG),
                         model.cardsRefrence, IconLookups::GetPetFrameSprite(model.quality), model.stars,
                         text, model.isObtain);
}

void PetCellView::SetAction(std::function<void()> action) {
    auto* button = GetNode().Get<ButtonCom>();
    if (!button) return;
    button->SetInteractable(true);
    Bind(button->GetOnClick(), std::move(action));
    if (auto* icon = GetNode().Find<LevelStarIconWithBackgroundView>("item"))
        button->SetTargetGraphics({icon->GetIconImage()});
}

void PetCellView::UpdateContent(const PetCellViewModel& model) {
    m_viewModel = model;
    PetCellViewModel shown = model;
    if (!model.isObtain) shown.stars = 0;
    ShowIcon(shown,
             model.isObtain ? fmt::format("  Lv.{}", model.level)
                            : model.fragmentsCount.ToString() + "/" + model.fragmentsUpgrate.ToString(),
             GetNode().GetSize());
    ShowPart("FragTag", !model.isObtain);
    ShowPart("FragBg", !model.isObtain);
    ShowPart("IsSelectTag", model.isSelected);
    SetAction([this] { OnButtonClicked(); });
    if (auto* badge = GetNode().Find<BadgeComponentView>("badge"))
        badge->Show(model.isNew || model.canStarup);
}

void PetCellView::UpdateBookContent(const PetCellViewModel& model) {
    m_viewModel = model;
    PetCellViewModel shown = model;
    shown.isObtain = false;  // without the strip on which a level stands
    ShowIcon(shown, "", BOOK_SIZE);
    for (const char* part : {"FragTag", "FragBg", "IsSelectTag"}) ShowPart(part, false);
    if (auto* icon = GetNode().Find<LevelStarIconWithBackgroundView>("item"); icon && icon->GetIconImage())
        icon->GetIconImage()->SetBrightness(model.isObtain ? 1 : BRIGHTNESS_BEFORE_MEETING);
    SetAction([this] {
        if (m_viewModel.clickedAction) m_viewModel.clickedAction(m_viewModel.petID);
    });
    auto* badge = GetNode().Find<BadgeComponentView>("badge");
    if (!badge) return;
    badge->SetType(BadgeType::Book_Pet_Icon);
    badge->userData = model.petID;
    const Message question = TypableMessage(MessageType::View_UpdateBadge)
                                 .Add(Identifies::BADGE_TYPE, BadgeType::Book_Pet_Icon)
                                 .Add(Identifies::BOOK_PET_ID, model.petID);
    badge->UpdateContent(&question);
}

void PetCellView::UpdateContent(int32_t petConfigID) {
    const auto* pet = GetConfig<PBPetConfig>(petConfigID);
    if (!pet) return;
    PetCellViewModel portrait = MakePetCell(*pet, 0);
    portrait.isObtain = true;
    ShowIcon(portrait, "  Lv.1", SIZE);
    for (const char* part : {"FragTag", "FragBg", "IsSelectTag"}) ShowPart(part, false);
    if (auto* button = GetNode().Get<ButtonCom>()) button->SetInteractable(false);
}

void PetCellView::OnButtonClicked() {
    if (m_viewModel.clickedAction) m_viewModel.clickedAction(m_viewModel.petID);
    if (m_viewModel.isNew) {
        m_viewModel.isNew = false;
        player<PetController>().RemovePetNewTag(m_viewModel.petID, m_viewModel.isObtain);
        if (auto* badge = GetNode().Find<BadgeComponentView>("badge")) badge->Show(m_viewModel.canStarup);
    }
    if (m_viewModel.isObtain)
        MessageCenter::SendMessage(TypableMessage(MessageType::View_Select_Pet_Change, this)
                                       .Add(Identifies::PET_SELECTED_ID, m_viewModel.petID));
    else if (const auto* pet = GetConfig<PBPetConfig>(m_viewModel.petID))
        PetDetailifFragView::Open(PetDetailifFragView::GenDetailIfFragModel(*pet));
}

static const engine::RegisterComponent s_petCellView = engine::ComponentFields<PetCellView>("PetCellView");

}  // namespace game
