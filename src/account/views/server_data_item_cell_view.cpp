#include "account/views/server_data_item_cell_view.h"

#include "account/cloud_backup.h"
#include "account/member_login.h"
#include "account/player_name.h"
#include "app/app_model.h"
#include "app/app_models.h"
#include "app/app_state.h"
#include "app/custom_double.h"
#include "app/date_time.h"
#include "app/phrases.h"
#include "app/texts.h"
#include "assets/asset_bundle_config_map.h"
#include "assets/icon_lookups.h"
#include "assets/packed_assets.h"
#include "assets/sprite_cache.h"
#include "assets/view_item_type.h"
#include "engine/draw/text_layout.h"
#include "engine/scene/component_type.h"
#include "engine/scene/template.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "proto/server_records.pb.h"
#include "ui/buttons/button_com.h"
#include "ui/icons/icon_with_background_view.h"

namespace game {
namespace {

constexpr float AVATAR = 84;
constexpr float FADED = 0.75f;

std::string MakeServerLine(const ServerDataItemCellViewModel& shown) {
    const char* tag = shown.localData   ? "dataConflict.alert.local"
                      : shown.cloudData ? "dataConflict.alert.Cloud"
                                        : nullptr;
    const std::string name = engine::EscapeMarkup(shown.serverId + " - " + shown.serverName);
    return tag ? WithRemark(name, fmt::format("<color=#7bce21>{}</color>", GetText(tag))) : name;
}

}  // namespace

ServerDataItemCellViewModel ServerDataItemCellViewModel::MakeOwn() {
    const UserModel& model = AppState::CurrentUserContext()->model();
    ServerDataItemCellViewModel own;
    own.serverId = AppModels::appModel()->row.currentServerID;
    own.serverName = MemberLogins::GetServerName(own.serverId);
    own.userLevel = std::max(model.UserLevel(), 1);
    own.power = CloudBackup::GetMaxPower();
    own.userName = model.userName;
    own.userProfileName = model.userProfileImage;
    own.lastLoginDesc = GetText("dataConflict.alert.lastLogin", GetText("dataConflict.alert.currentDesc"));
    return own;
}

ServerDataItemCellViewModel ServerDataItemCellViewModel::Make(
    const Torvane::Game::PBServerMemberModel& member) {
    ServerDataItemCellViewModel other;
    other.serverId = member.serverid();
    other.serverName = MemberLogins::GetServerName(other.serverId);
    other.userLevel = member.userlevel();
    other.power = member.maxpower();
    other.userName = PlayerName::OfOther(member.username());
    other.userProfileName = member.useravatar();
    other.lastLoginDesc =
        GetText("dataConflict.alert.lastLogin",
                DateTime::ParseOrMin(member.lastlogindate()).ToLocalTime().ToShortDateString());
    return other;
}

ServerDataItemCellViewModel ServerDataItemCellViewModel::MakeCopyToShow() const {
    ServerDataItemCellViewModel copy = *this;
    copy.chooseAction = nullptr;
    copy.showChooseButton = false;
    return copy;
}

bool ServerDataItemCellViewModel::HasComeFurtherThan(const ServerDataItemCellViewModel& other) const {
    return std::pair(userLevel, power) > std::pair(other.userLevel, other.power);
}

void ServerDataItemCellView::UpdateContent(const ServerDataItemCellViewModel& viewModel) {
    SetText("server/Text", MakeServerLine(viewModel));
    for (const char* part : {"avatar", "userContent"}) ShowPart(part, !viewModel.emptyData);
    ShowPart("emptyData", viewModel.emptyData);
    if (auto* look = GetNode().Get<engine::CanvasGroup>()) look->SetAlpha(viewModel.isGoing ? FADED : 1);
    if (!viewModel.emptyData) ShowPlayer(viewModel);

    auto* button = GetNode().Find<ButtonCom>("chooseButton");
    if (!button) return;
    button->GetNode().SetActive(viewModel.showChooseButton);
    button->GetOnClick().RemoveAll();
    if (viewModel.chooseAction) button->GetOnClick().Add(viewModel.chooseAction);
    // Who hurries takes the green one.
    if (auto* picture = button->GetNode().Get<engine::Image>())
        picture->SetSprite(SpriteCache::GetSprite(viewModel.isBest ? "btn_common_green" : "btn_common_blue"));
    if (auto* label = button->GetNode().Find<engine::Text>("Text"))
        label->SetText(GetText(viewModel.localData   ? "dataConflict.alert.keepButton"
                               : viewModel.emptyData ? "dataConflict.alert.createNewButton"
                                                     : "dataConflict.alert.chooseButton"));
}

void ServerDataItemCellView::ShowPlayer(const ServerDataItemCellViewModel& viewModel) {
    if (auto* avatar = GetNode().Find<IconWithBackgroundView>("avatar")) {
        if (!avatar->IsInited()) avatar->Init(AVATAR, AVATAR, {3, 3, 3, 3}, {5, 5, 5, 5});
        avatar->UpdateContents(SpriteCache::GetButtonIconSprite(ViewItemType::Slot_Lock_BG),
                               IconLookups::GetHeroAvata(viewModel.userProfileName),
                               SpriteCache::GetButtonIconSprite(ViewItemType::Frame_IconHero),
                               IconSuperscriptType::None);
    }
    SetText("userContent/level/Text", std::to_string(viewModel.userLevel));
    SetText("userContent/name", engine::EscapeMarkup(viewModel.userName));
    SetText("userContent/power", CustomDouble(viewModel.power).ToString());
    SetText("userContent/lastLogin", viewModel.lastLoginDesc);
}

void ServerDataItemCellView::ShowIn(engine::Node* slot, const char* name,
                                    const ServerDataItemCellViewModel& viewModel) {
    if (!slot) return;
    engine::Node* card = slot->Find(name);
    if (!card) {
        const TemplateRef source =
            PackedAssets::LoadTemplate(AssetBundleConfigMap::AB_STARTUP, "ServerDataItemCellView");
        card = source ? source->Instantiate(slot) : nullptr;
        if (!card) return;
        card->SetName(name);
        card->SetAnchors({0, 0}, {1, 1});
        card->SetOffsets({0, 0}, {0, 0});
    }
    card->SetActive(true);
    if (auto* view = card->Get<ServerDataItemCellView>()) view->UpdateContent(viewModel);
}

static const engine::RegisterComponent s_serverDataItemCellView =
    engine::ComponentFields<ServerDataItemCellView>("ServerDataItemCellView");

}  // namespace game
