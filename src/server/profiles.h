/*
 * Gives each kind of edit a private handler that the constructor registers under its request path,
 * so edits come in through Answers and not by direct calls. The request types are only declared
 * here, which is enough for references; the source file includes their definitions.
 */
#pragma once
#include "server/answers.h"

namespace marchlit::protobuf {
class MemberUpdateBasicInfoRequest;
class MemberUpdateCountryRequest;
class MemberUpdateLanguageRequest;
class MemberUpdatePartialDataRequest;
class MemberUpdateUserAvatarRequest;
class MemberUpdateUserNameRequest;
}  // namespace marchlit::protobuf

namespace server {

// Takes down what members change about themselves: name, picture, country.
class Profiles {
  public:
    explicit Profiles(Answers& answers);

  private:
    Outcome SetPartialData(Member& member, const marchlit::protobuf::MemberUpdatePartialDataRequest& request,
                           Payload& payload);
    Outcome SetBasicInfo(Member& member, const marchlit::protobuf::MemberUpdateBasicInfoRequest& request,
                         Payload& payload);
    // Unlike SetBasicInfo, this one tells the player when his name is too long.
    Outcome SetName(Member& member, const marchlit::protobuf::MemberUpdateUserNameRequest& request,
                    Payload& payload);
    Outcome SetAvatar(Member& member, const marchlit::protobuf::MemberUpdateUserAvatarRequest& request,
                      Payload& payload);
    Outcome SetCountry(Member& member, const marchlit::protobuf::MemberUpdateCountryRequest& request,
                       Payload& payload);
    Outcome SetLanguage(Member& member, const marchlit::protobuf::MemberUpdateLanguageRequest& request,
                        Payload& payload);
};

}  // namespace server
