#include "app/fixed_rules.h"
#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "engine/ui/input_field.h"
#include "engine/ui/text.h"
#include "guild/guild_controller.h"
#include "guild/guild_models.h"
#include "guild/views/guild_boxes.h"
#include "player/currency_price_model.h"
#include "player/user_model.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/buttons/button_com.h"
#include "ui/buttons/common_button.h"
#include "ui/buttons/price_button.h"

namespace game {
namespace {

constexpr GuildBox CREATE{AlertTagIdentifies::GUILD_CREATE_BOX, "guild.create.title", "GuildNameBox", 710},
    RENAME{AlertTagIdentifies::GUILD_RENAME_BOX, "guild.rename.title", "GuildNameBox", 710};

struct GuildNameModel : BaseAlertComModel {
    GuildBox box;
    std::string name;
    const char *hint, *sure, *cancel;  // keys of texts
    const FixedRules::AmountsByCurrency* price;
    void (GuildController::*submit)(const std::string& name);
    MessageType success;
};

}  // namespace

// Where the player writes the name of a new guild, or another one for his own. It closes when the server has
// taken the name.
class GuildNameBox : public BaseAlertComponent {
  public:
    void UpdateContents() override {
        const auto shown = GetModel<GuildNameModel>();
        if (!shown) return;
        SetText("desc", GetText(shown->hint));
        if (auto* field = FindPart<engine::InputField>("InputField")) field->SetText(shown->name);
        if (auto* sure = FindPart<CommonButton>("sureButton")) {
            ShowPriceButton(*sure,
                            {.title = GetText(shown->sure), .price = CurrencyPriceModel(*shown->price)});
            Bind(sure->OnClick(), [this] { Submit(); });
        }
        auto* cancel = FindPart<ButtonCom>("cancelButton");
        SetLabel(cancel, GetText(shown->cancel));
        SetAction(cancel, [this] { Close(); });
        Listen<&GuildNameBox::Close>(shown->success);
    }

  private:
    void Submit() {
        const auto shown = GetModel<GuildNameModel>();
        const auto* field = FindPart<engine::InputField>("InputField");
        if (shown && field) (player<GuildController>().*shown->submit)(field->GetText());
    }
    void Close() {
        if (const auto shown = GetModel<GuildNameModel>()) shown->box.Close();
    }
};

void OpenGuildCreateBox() {
    auto shown = std::make_shared<GuildNameModel>();
    shown->box = CREATE;
    shown->hint = "guild.create.hint";
    shown->sure = "guild.create.button.ok";
    shown->cancel = "guild.create.button.cancel";
    shown->price = &FixedRules::GUILD_CREATE_PRICE;
    shown->submit = &GuildController::CreateGuild;
    shown->success = MessageType::Model_Guild_CreateGuild_Success;
    CREATE.Open(shown);
}

void OpenGuildRenameBox() {
    const auto& guild = AppState::CurrentUserContext()->model().guildModel;
    if (!guild) return;
    auto shown = std::make_shared<GuildNameModel>();
    shown->box = RENAME;
    shown->name = guild->guildName;
    shown->hint = "guild.rename.hint";
    shown->sure = "guild.rename.sure";
    shown->cancel = "guild.rename.cancel";
    shown->price = &FixedRules::GUILD_RENAME_PRICE;
    shown->submit = &GuildController::Rename;
    shown->success = MessageType::Model_Guild_EditName_Success;
    RENAME.Open(shown);
}

static const engine::RegisterComponent s_guildNameBox = engine::ComponentFields<GuildNameBox>("GuildNameBox");

}  // namespace game
