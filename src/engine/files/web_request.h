#pragma once
#include <atomic>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

// Only such addresses may be opened when they come from outside.
inline bool IsWebAddress(std::string_view url) {
    return url.starts_with("https://") || url.starts_with("http://");
}

enum class WebError { None = 0, TimeOut = 1, Abort = 2, Else = 3 };

// What is asked of another machine, and what came back. The transfer runs on a thread of its own; whoever
// started it looks once a frame whether it is done, and touches the reply only then.
class WebRequest {
  public:
    struct Call {
        std::string url;
        bool isPost = false;
        std::string body;
        std::vector<std::pair<std::string, std::string>> headers;
        int timeOutSeconds = 60;
        size_t maxReplyBytes = 512 << 20;
    };

    // Starts the transfer and returns at once.
    static std::shared_ptr<WebRequest> Send(Call call);
    // Ends it as soon as possible; it is then done, with the error Abort.
    void Abort() { m_isAborted = true; }

    bool IsDone() const { return m_isDone; }

    // --- once it is done
    WebError GetError() const { return m_error; }  // None for any reply, whatever its status
    const std::string& GetErrorText() const { return m_errorText; }
    long GetStatus() const { return m_status; }  // such as 200 or 404
    const std::string& GetBody() const { return m_body; }
    std::string TakeBody() { return std::move(m_body); }

  private:
    friend class WebThread;
    explicit WebRequest(Call call) : m_call(std::move(call)) {}

    Call m_call;
    std::string m_body;
    std::string m_errorText;
    long m_status = 0;
    WebError m_error = WebError::None;
    std::atomic<bool> m_isAborted = false;
    std::atomic<bool> m_isDone = false;
};

}  // namespace engine
