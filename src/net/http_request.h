#pragma once
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace engine {
class WebRequest;
}

namespace game {

enum class HTTPMethods { Post = 0, Get = 1 };
enum class HTTPRequestError { NONE = 0, TIME_OUT = 1, ABORT = 2, ELSE = 3 };

// One exchange with a server: built, then sent, then answered once, on a later frame, by calling the
// callback. It lives until then by itself. A relaunch of the app stops all of them without an answer.
class HTTPRequest : public std::enable_shared_from_this<HTTPRequest> {
  public:
    using Callback = std::function<void(HTTPRequest&)>;

    static std::shared_ptr<HTTPRequest> Create(HTTPMethods method, std::string uri, std::string bodyData,
                                               const std::string& contentType, Callback callback,
                                               int timeOutSeconds);

    void AddHeader(const std::string& name, const std::string& value) { m_headers.emplace_back(name, value); }
    void SetTimeOut(int seconds) { m_timeOut = seconds; }
    const std::string& GetUri() const { return m_uri; }

    void Send();
    void Abort();

    // --- once it is answered
    // Whether the transfer failed. A reply is none, whatever its status.
    bool IsError() const { return GetError() != HTTPRequestError::NONE; }
    HTTPRequestError GetError() const;
    long GetResponseCode() const;
    const std::string& GetBody() const;

  private:
    HTTPRequest() = default;

    HTTPMethods m_method = HTTPMethods::Get;
    std::string m_uri;
    std::string m_bodyData;
    std::vector<std::pair<std::string, std::string>> m_headers;
    Callback m_callback;
    int m_timeOut = 60;
    std::shared_ptr<engine::WebRequest> m_webRequest;
};

}  // namespace game
