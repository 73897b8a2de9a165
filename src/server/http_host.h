#pragma once
#include <memory>
#include <string>
#include <thread>

namespace httplib {
class Server;
}

namespace server {

class GameServer;

// Lets the game reach a GameServer over HTTP, on this machine only. It runs on threads of its own until
// destroyed.
class HttpHost {
  public:
    // Takes any free port.
    explicit HttpHost(GameServer& server);
    HttpHost(const HttpHost&) = delete;
    ~HttpHost();

    bool IsRunning() const { return m_port > 0; }
    // "http://127.0.0.1:40123/"
    std::string GetAddress() const;

  private:
    std::unique_ptr<httplib::Server> m_http;
    int m_port = 0;
    std::thread m_thread;
};

}  // namespace server
