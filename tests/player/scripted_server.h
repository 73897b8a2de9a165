#pragma once
#include <deque>
#include <functional>
#include <string>
#include <vector>

#include "net/api_manager.h"
#include "net/response.h"

namespace game {

// Answers the game's calls in a test, without a network: with a plain yes at once, unless the test says
// otherwise.
class ScriptedServer {
  public:
    ScriptedServer() {
        APIManager::SetTransport(
            [this](const std::string& path, const std::string& body, const ResponseCallback& callback) {
                calls.push_back(path);
                bodies.push_back(body);
                m_waiting.push_back(callback);
                if (!holdsAnswers) Answer();
            });
    }
    ScriptedServer(const ScriptedServer&) = delete;
    ~ScriptedServer() { APIManager::SetTransport({}); }

    // Answers everything that waits, in the order in which it came.
    void Answer() {
        while (!m_waiting.empty()) {
            const ResponseCallback callback = m_waiting.front();
            m_waiting.pop_front();
            callback(answer);
        }
    }
    void Refuse(int errorCode = 99999) { answer = {.isAnswered = true, .errorCode = errorCode}; }
    void Allow() { answer = {.isAnswered = true, .isSuccess = true}; }

    std::vector<std::string> calls;   // their paths
    std::vector<std::string> bodies;  // their messages
    Response answer{.isAnswered = true, .isSuccess = true};
    bool holdsAnswers = false;  // until Answer()

  private:
    std::deque<ResponseCallback> m_waiting;
};

}  // namespace game
