/*
 * Checks which message follows each answer to a guild call. Ask sends the call with a reader that
 * fills the success message, the fixture's server gives the answer that was set beforehand, and
 * OnTold writes each message it hears into told. The tests compare that list, so the order of the
 * calls counts.
 */
#include "player/announced_calls.h"

#include "app/identifies.h"
#include "net/api_manager.h"
#include "proto/messages.pb.h"
#include "tests/player/player_fixture.h"

namespace game {
namespace {

using marchlit::protobuf::APIResponseData;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr AnnouncedCall CALL{APIManager::Request_GuildGet, MessageType::Model_Guild_GetDetail_Success,
                             MessageType::Model_Guild_GetDetail_Failed};

class AnnouncedCallsTest : public PlayerFixture, public engine::Trackable {
  protected:
    AnnouncedCallsTest() {
        SignIn();
        for (const MessageType type :
             {CALL.success, CALL.failure, MessageType::Model_Guild_EmptryGuild_Enter})
            MessageCenter::AddListener(type, MessageEvent::To<&AnnouncedCallsTest::OnTold>(this));
    }
    void OnTold(Message& message) {
        told.push_back(std::string(message.Name) + " " + message.Get<std::string>("who") +
                       message.Get<std::string>(Identifies::ERROR_MESSAGE));
    }
    void Ask(MessageType incomplete = CALL.failure) {
        AnnouncedCall call = CALL;
        call.incomplete = incomplete;
        // When the reader returns false, as it does for an answer without a guild, the message in
        // call.incomplete is told instead of the success.
        player<AnnouncedCalls>().Send(call, [](const APIResponseData& answer, Message& success) {
            success.Add("who", answer.guildget().guild().name());
            return answer.guildget().has_guild();
        });
    }
    std::vector<std::string> told;
};

TEST_F(AnnouncedCallsTest, EachAnswerIsToldOnce) {
    auto answer = std::make_shared<APIResponseData>();
    answer->mutable_guildget()->mutable_guild()->set_name("Owls");
    server.answer.data = answer;
    Ask();
    server.answer.data = nullptr;
    Ask();
    Ask(MessageType::Model_Guild_EmptryGuild_Enter);
    // Undefine leaves no line in told, so six calls make five lines. The next call has no reader,
    // and its success is told even without data.
    Ask(MessageType::Undefine);
    player<AnnouncedCalls>().Send(CALL);
    server.answer = {.isAnswered = true, .errorCode = 99999, .errorMessage = "No!"};
    Ask();
    EXPECT_THAT(told, ElementsAre("Model_Guild_GetDetail_Success Owls", "Model_Guild_GetDetail_Failed ",
                                  "Model_Guild_EmptryGuild_Enter ", "Model_Guild_GetDetail_Success ",
                                  "Model_Guild_GetDetail_Failed No!"));
}

TEST_F(AnnouncedCallsTest, NobodyHearsOfItOnceThePlayerHasLeft) {
    server.holdsAnswers = true;
    Ask();
    // Signing in again while the answer is held back makes it belong to a player who is gone.
    SignIn();
    server.Answer();
    EXPECT_THAT(told, IsEmpty());
}

}  // namespace
}  // namespace game
