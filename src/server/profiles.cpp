/*
 * Writes members' edits of their own data into their records. The constructor ties each request
 * path to one handler, and each handler changes the member it is given. Names go through TakeName,
 * which keeps the old name when the new one is empty or too long.
 */
#include "server/profiles.h"

#include "proto/messages.pb.h"
#include "proto/server_state.pb.h"
#include "server/names.h"

namespace server {

using namespace marchlit::protobuf;

Profiles::Profiles(Answers& answers) {
    answers.Add("member/updatePartialData", this, &Profiles::SetPartialData);
    answers.Add("member/updateBasicInfo", this, &Profiles::SetBasicInfo);
    answers.Add("member/updateUserName", this, &Profiles::SetName);
    answers.Add("member/updateUserAvatar", this, &Profiles::SetAvatar);
    answers.Add("member/updateCountry", this, &Profiles::SetCountry);
    answers.Add("member/updateLanguage", this, &Profiles::SetLanguage);
}

// An empty string or a level of 0 or less leaves the stored value alone, so a request may carry
// just one of the two.
Outcome Profiles::SetPartialData(Member& member, const MemberUpdatePartialDataRequest& request, Payload&) {
    if (!request.gearstatsdata().empty()) member.mutable_record()->set_gearstatsdata(request.gearstatsdata());
    if (request.userlevel() > 0) member.mutable_record()->set_userlevel(request.userlevel());
    return Yes();
}
// A name that doesn't fit is passed over in silence: the answer is still Yes.
Outcome Profiles::SetBasicInfo(Member& member, const MemberUpdateBasicInfoRequest& request, Payload&) {
    TakeName(*member.mutable_record(), request.basicinfo().username());
    return Yes();
}
// Here a name that is too long is refused openly. An empty one passes the check but leaves the old
// name.
Outcome Profiles::SetName(Member& member, const MemberUpdateUserNameRequest& request, Payload&) {
    if (!IsShort(request.username(), Longest::PlayerName)) return No("guild.text");
    TakeName(*member.mutable_record(), request.username());
    return Yes();
}
Outcome Profiles::SetAvatar(Member& member, const MemberUpdateUserAvatarRequest& request, Payload&) {
    member.mutable_record()->set_useravatar(request.useravatar());
    return Yes();
}
Outcome Profiles::SetCountry(Member& member, const MemberUpdateCountryRequest& request, Payload&) {
    member.mutable_record()->set_country(request.country());
    return Yes();
}
Outcome Profiles::SetLanguage(Member& member, const MemberUpdateLanguageRequest& request, Payload&) {
    // Members::FindCaller prefers this to the language header of a call; when it is empty, the
    // header counts again.
    member.mutable_record()->set_langauage(request.language());
    return Yes();
}

}  // namespace server
