#include "account/login_completion.h"

#include "account/social_binding.h"
#include "app/app_clock.h"
#include "app/app_model.h"
#include "app/app_models.h"
#include "app/badge_rule.h"
#include "guild/guild_controller.h"
#include "player/flag_model.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "player/user_storage.h"
#include "proto/messages.pb.h"
#include "settings/language_choice.h"
#include "settings/language_model.h"

namespace game {

void OnLoginComplete(const marchlit::protobuf::MemberLoginResponseData& login) {
    UserModel& model = AppState::CurrentUserContext()->model();
    if (!model.CurrentLanguage)
        model.CurrentLanguage = std::make_shared<LanguageModel>(AppModels::appModel()->currentLanguageInfo());
    LanguageChoice::ChangeLanguageTo(
        LanguageInfo::GetLanguageInfoByAbbreviation(model.CurrentLanguage->Abbreviation));

    const auto& member = login.member();
    FlagModel& flags = model.flagModel;
    if (member.needshowannouncement()) flags.hasTriggedAnnouncement = true;
    // He may have got letters while the game was open, which the server takes for read.
    flags.showNew_Mail |= member.hasunreadmail();
    BadgeRule::Refresh(BadgeType::Home_Button_Email);
    model.serverID = member.serverid();
    model.userCountry = member.country();
    SocialBinding::UpdateUserModelDeviceData(model, member);
    if (member.has_portfolioreward()) model.PortfolioRewardCode = member.portfolioreward().code();
    player<GuildController>().UpdateGuildMemberData(member);

    if (!login.refreshconfig().guildeventcheckin().empty() && flags.guildLastSignInTime != DateTime()) {
        model.guildCheckInRefreshTime = AppClock::Today();
        if (model.guildCheckInRefreshTime > flags.guildLastSignInTime) flags.guildSignInStatus = true;
    }
    AppModels::SaveAppModel();
    SaveUserModelOnly(model);  // his next login compares when his last backup was made
}

}  // namespace game
