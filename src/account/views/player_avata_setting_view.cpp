#include <algorithm>
#include <vector>

#include "account/profile_updates.h"
#include "app/app_state.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "player/user_storage.h"
#include "proto/player_config.pb.h"
#include "settings/views/setting_alerts.h"
#include "storage/config_access.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/collection/cell_grid.h"

namespace game {
namespace {

constexpr const char *AVATAR_TAG = "PlayerAvata", *AVATA = "PLAYER_AVATA";

// One of the player's portraits.
struct PlayerAvataSettingModel {
    std::string resrouce_name;  // of the sprite, and what others are told
    bool isSelect = false;
    int32_t id = 0;
};

}  // namespace

class PlayerAvataSettingCell : public CollectionViewCell {
  public:
    void UpdateContent(const PlayerAvataSettingModel& model) {
        if (auto* icon = GetNode().Find<engine::Image>("icon"))
            icon->SetSprite(SpriteCache::GetSprite(model.resrouce_name));
        for (const char* mark : {"select", "check"}) ShowPart(mark, model.isSelect);
        BindClick([name = model.resrouce_name] {
            MessageCenter::SendMessage(
                TypableMessage(MessageType::View_Player_Avata_Change).Add(AVATA, name));
        });
    }
};

// The face that others see of the player. He has that of each hero and pet that he has met.
class PlayerAvataSettingView : public BaseAlertComponent {
  public:
    void SetupListeners() override {
        Listen<&PlayerAvataSettingView::OnPicked>(MessageType::View_Player_Avata_Change);
    }

    void UpdateContents() override {
        m_selectedAvata = GetModel().userProfileImage;
        SetText("ok_button", GetText("rpg.common.OK"));
        BindClick("ok_button", [this] { OnOk(); });
        SetText("desc_text", GetText("alert.desc.playeravatar"));
        Reload();
    }

  private:
    static UserModel& GetModel() { return AppState::CurrentUserContext()->model(); }

    void SetupModels() {
        m_settingModels.clear();
        for (const int32_t id : GetModel().PlayerOwnedAvatas)
            if (const auto* config = GetConfig<Torvane::Game::PBPlayerAvatarConfig>(id)) {
                const std::string& name = config->playeravatarresourcename();
                m_settingModels.push_back({name, name == m_selectedAvata, id});
            }
        std::ranges::sort(m_settingModels, {}, &PlayerAvataSettingModel::id);
    }

    void Reload() {
        SetupModels();
        if (engine::Node* content = GetNode().Find("Content"))
            Run(m_grid.Show(*content, int(m_settingModels.size())));
    }

    void OnPicked(Message& message) {
        m_selectedAvata = message.Get<std::string>(AVATA);
        Reload();
    }

    void OnOk() {
        const std::string avatar = m_selectedAvata;
        GetModel().userProfileImage = avatar;
        SaveUserModelOnly(GetModel());
        MessageCenter::SendMessage(TypableMessage(MessageType::Model_Player_Avata_Change).Add(AVATA, avatar));
        BaseAlert::CloseAlert(AVATAR_TAG);
        ProfileUpdates::MemberUpdate_UserAvatar(avatar);
    }

    std::vector<PlayerAvataSettingModel> m_settingModels;
    std::string m_selectedAvata;
    CellGrid m_grid{{.cell = "PlayerAvataSettingCell",
                     .size = {136, 136},
                     .space = {8, 13},
                     .margins = {.left = 5, .right = 5, .top = 5, .bottom = 5}},
                    CellGrid::FillWith<PlayerAvataSettingCell>([this](auto& cell, int item) {
                        if (size_t(item) < m_settingModels.size())
                            cell.UpdateContent(m_settingModels[size_t(item)]);
                    })};
};

void OpenPlayerAvataSetting() {
    AlertPageModel alert{.title = GetText("alert.title.avata.setting"), .range = {0, 0, 630, 940}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "PlayerAvataSetting";
    BaseAlert::ShowAlert(alert, AVATAR_TAG);
}

static const engine::RegisterComponent s_playerAvataSettingCell =
    engine::ComponentFields<PlayerAvataSettingCell, CollectionReusableView>("PlayerAvataSettingCell");
static const engine::RegisterComponent s_playerAvataSettingView =
    engine::ComponentFields<PlayerAvataSettingView>("PlayerAvataSettingView");

}  // namespace game
