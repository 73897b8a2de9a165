#include "server/http_host.h"

#include <httplib.h>

#include "server/game_server.h"

namespace server {
namespace {

constexpr const char* LOOPBACK = "127.0.0.1";
// A connection that is kept open holds a thread, so there must be more than a client ever opens.
constexpr size_t THREADS = 32;

std::string ToLower(std::string text) {
    for (char& c : text) c = char(std::tolower(static_cast<unsigned char>(c)));
    return text;
}

void Answer(GameServer& server, const httplib::Request& request, httplib::Response& response) {
    Call call{.path = request.path.substr(1), .headers = {}, .body = request.body};
    for (const auto& [name, value] : request.headers) call.headers[ToLower(name)] = value;
    Reply reply = server.Handle(call);
    if (reply.delaySeconds > 0)
        std::this_thread::sleep_for(std::chrono::duration<double>(reply.delaySeconds));
    response.status = reply.status;
    if (!reply.isCutOff) return response.set_content(reply.body, reply.contentType);
    // Promises the whole body, gives half of it and hangs up.
    const std::string half = reply.body.substr(0, reply.body.size() / 2);
    response.set_content_provider(reply.body.size() + 1, "application/octet-stream",
                                  [half](size_t, size_t, httplib::DataSink& sink) {
                                      sink.write(half.data(), half.size());
                                      return false;
                                  });
}

}  // namespace

HttpHost::HttpHost(GameServer& server) : m_http(std::make_unique<httplib::Server>()) {
    const auto answer = [&server](const httplib::Request& request, httplib::Response& response) {
        Answer(server, request, response);
    };
    m_http->Get(".*", answer);
    m_http->Post(".*", answer);
    m_http->new_task_queue = [] { return new httplib::ThreadPool(THREADS); };
    // Small calls back and forth: the library's defaults cost each of them 30 ms.
    m_http->set_tcp_nodelay(true);
    m_http->set_keep_alive_max_count(1'000'000);
    // Also how long it takes to end: an idle connection is only left when this is over.
    m_http->set_keep_alive_timeout(1);
    m_port = std::max(m_http->bind_to_any_port(LOOPBACK), 0);
    if (m_port == 0) return;
    server.SetAddress(GetAddress());
    m_thread = std::thread([this] { m_http->listen_after_bind(); });
    while (!m_http->is_running()) std::this_thread::yield();
}

HttpHost::~HttpHost() {
    m_http->stop();
    if (m_thread.joinable()) m_thread.join();
}

std::string HttpHost::GetAddress() const {
    return "http://" + std::string(LOOPBACK) + ":" + std::to_string(m_port) + "/";
}

}  // namespace server
