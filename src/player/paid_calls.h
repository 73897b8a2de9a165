#pragma once
#include <functional>
#include <string>
#include <type_traits>
#include <vector>

#include "app/base64.h"
#include "app/guid.h"
#include "player/announced_calls.h"
#include "storage/rows/phone_rows.h"

namespace game {

// A call by which both sides pay or gain something: the server does its share when it hears of it, the phone
// when it hears the answer. Declare one where its feature lives, with what the phone does then:
//
//   const PaidCall BUY_TICKET("guildTicket", {…}, &GuildEvents::TakeTicket);
//
// Its request has a field "callId". The name stands in players' files, so it stays as it is.
class PaidCall {
  public:
    using Answer = marchlit::protobuf::APIResponseData;

    template <class Group, class Request>
    PaidCall(const char* name, const AnnouncedCall& call,
             bool (Group::*take)(const Request& request, const Answer& answer, Message& success))
        : PaidCall(
              name, call,
              [call](const std::string& request, bool showLoading, ResponseCallback callback) {
                  call.call(showLoading, Read<Request>(request), std::move(callback));
              },
              [take](UserContext& player, const std::string& request, const Answer& answer,
                     Message& success) {
                  return (player.Get<Group>().*take)(Read<Request>(request), answer, success);
              }) {}

  private:
    friend class PaidCalls;
    using Ask = std::function<void(const std::string& request, bool showLoading, ResponseCallback callback)>;
    using Take = std::function<bool(UserContext& player, const std::string& request, const Answer& answer,
                                    Message& success)>;

    PaidCall(const char* name, const AnnouncedCall& call, Ask ask, Take take);
    template <class Request>
    static Request Read(const std::string& bytes) {
        Request request;
        (void)request.ParseFromString(FromBase64(bytes).value_or(""));
        return request;
    }

    const char* m_name;
    AnnouncedCall m_call;
    Ask m_ask;
    Take m_take;
};

// Answers get lost. So the phone keeps what it has asked for, and asks again with the same number until it
// knows how it went; the server answers a number that it knows as it did the first time. Each deed is paid
// once, and brings its good once.
class PaidCalls : public UserGroup {
  public:
    using UserGroup::UserGroup;

    void Init();
    // Who asks for the same again before he has an answer still means the first time.
    template <class Request>
    void Send(const PaidCall& call, Request request, std::function<void()> onTaken = {}) {
        for (const DBPaidCall& open : GetOpen()) {
            request.set_callid(open.id);
            if (ToBase64(request.SerializeAsString()) == open.request)
                return Ask(DBPaidCall(open), true, std::move(onTaken));
        }
        request.set_callid(NewGuid());
        const DBPaidCall asked{request.callid(), call.m_name, ToBase64(request.SerializeAsString())};
        Keep(asked);
        Ask(asked, true, std::move(onTaken));
    }
    // Asks for all that has no answer yet.
    void AskAgain();
    void SaveAll();

  private:
    std::vector<DBPaidCall>& GetOpen();
    void Keep(const DBPaidCall& asked);
    void Ask(const DBPaidCall& asked, bool showLoading, std::function<void()> onTaken);
    bool TakeAnswer(const PaidCall& call, const DBPaidCall& asked, const Response& response);
    void OnLogin(Message&) { AskAgain(); }

    std::vector<DBPaidCall> m_open;
    bool m_isLoaded = false;
};

}  // namespace game
