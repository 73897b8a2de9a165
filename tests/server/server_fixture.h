#pragma once
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <memory>
#include <string>

#include "proto/messages.pb.h"
#include "server/game_server.h"
#include "tests/own_folder.h"

namespace server {

// A phone as the server sees it: what it sends along with every call.
struct Phone {
    std::string deviceId;
    std::string token = {};
    std::string playerId = {};
};

// A server whose clock stands still until the test moves it, and whose dice fall the same every time.
class ServerTest : public testing::Test {
  protected:
    using Response = marchlit::protobuf::APIResponse;
    using Login = marchlit::protobuf::MemberLoginResponseData;

    // The next server goes on from what the last one has written, however it ended.
    void Restart() {
        m_server.reset();
        m_server = std::make_unique<GameServer>(m_file, m_folder / "patch", m_content, m_world);
    }

    // From now on the server has this table in place of the packed one.
    template <class Table>
    void UseTable(const Table& table) {
        namespace fs = std::filesystem;
        const fs::path folder = m_folder / "content";
        if (m_content != folder) fs::copy(m_content, folder, fs::copy_options::recursive);
        m_content = folder;
        std::ofstream(folder / (Table::descriptor()->name() + ".bytes")) << table.SerializeAsString();
        Restart();
    }

    Response Ask(const Phone& phone, const std::string& path, const std::string& body = "") {
        Response response;
        const Reply reply = m_server->Handle(
            {.path = path, .headers = {{"token", phone.token}, {"deviceid", phone.deviceId}}, .body = body});
        EXPECT_TRUE(response.ParseFromString(reply.body));
        return response;
    }
    template <class Request>
    requires std::is_base_of_v<google::protobuf::MessageLite, Request> Response Ask(const Phone& phone,
                                                                                    const std::string& path,
                                                                                    const Request& request) {
        return Ask(phone, path, request.SerializeAsString());
    }

    // Tells the server how far the player has come, as a backup does.
    void SetLevel(const Phone& phone, int level) {
        marchlit::protobuf::MemberUpdateRequest request;
        request.set_userlevel(level);
        request.set_username(phone.deviceId);
        EXPECT_TRUE(Ask(phone, "member/update", request).issuccess());
    }

    // All letters in the player's mailbox, the newest last.
    std::vector<Torvane::Game::PBServerMailModel> GetLetters(const Phone& phone) {
        marchlit::protobuf::MailGetRequest request;
        request.set_lastmailchecktime("1969-12-31T23:59:59.0000000Z");
        const auto letters = Ask(phone, "mail/get", request).data().mailget().mails();
        return {letters.begin(), letters.end()};
    }
    // Those whose title holds a word.
    std::vector<Torvane::Game::PBServerMailModel> GetLetters(const Phone& phone, const std::string& word) {
        auto letters = GetLetters(phone);
        std::erase_if(letters,
                      [&](const auto& letter) { return letter.title().find(word) == std::string::npos; });
        return letters;
    }

    // Signs in as the game does: the phone keeps the key that it gets.
    Login LogIn(Phone& phone, bool needsRestore = false) {
        marchlit::protobuf::MemberLoginRequest request;
        request.set_deviceid(phone.deviceId);
        request.set_gameid(phone.playerId);
        request.set_needrestore(needsRestore);
        request.set_freshinstall(phone.playerId.empty());
        const Response response = Ask(phone, "member/login", request);
        EXPECT_TRUE(response.issuccess()) << response.errormessage();
        phone.token = response.data().memberlogin().token();
        phone.playerId = response.data().memberlogin().member()._id();
        return response.data().memberlogin();
    }

    const OwnFolder m_own;
    const std::filesystem::path m_folder = m_own.path;
    const std::filesystem::path m_file = m_folder / "server/members.bin";
    std::filesystem::path m_content = CONTENT_FOLDER "/Server";
    Time m_now = ToTime("2026-03-04T09:00:00Z");  // a Wednesday
    uint64_t m_dice = 0;
    const World m_world{.now = [this] { return m_now; },
                        .roll = [this] { return m_dice += 0x9E3779B97F4A7C15; }};
    std::unique_ptr<GameServer> m_server =
        std::make_unique<GameServer>(m_file, m_folder / "patch", m_content, m_world);
};

}  // namespace server
