#include "engine/files/web_request.h"

#include <curl/curl.h>

#include <map>
#include <mutex>
#include <thread>

namespace engine {

// Carries out all transfers. Connections are kept, so that the next call to the same server needs no new one.
class WebThread {
  public:
    static WebThread& Get() {
        static WebThread s_thread;
        return s_thread;
    }

    void Start(std::shared_ptr<WebRequest> request) {
        {
            const std::lock_guard guard(m_lock);
            m_waiting.push_back(std::move(request));
        }
        curl_multi_wakeup(m_transfers);
    }

  private:
    // How soon an abort is noticed.
    static constexpr int LOOK_MILLISECONDS = 50;
    static constexpr long MAX_CONNECTIONS_TO_A_SERVER = 6;

    struct Transfer {
        std::shared_ptr<WebRequest> request;
        curl_slist* headers = nullptr;
    };

    WebThread() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        m_transfers = curl_multi_init();
        curl_multi_setopt(m_transfers, CURLMOPT_MAX_HOST_CONNECTIONS, MAX_CONNECTIONS_TO_A_SERVER);
        m_thread = std::thread([this] { Run(); });
    }
    ~WebThread() {
        m_isEnding = true;
        curl_multi_wakeup(m_transfers);
        m_thread.join();
        for (const auto& [handle, transfer] : m_running) Release(handle, transfer);
        curl_multi_cleanup(m_transfers);
        curl_global_cleanup();
    }

    void Run() {
        while (!m_isEnding) {
            BeginWaiting();
            int running = 0;
            curl_multi_perform(m_transfers, &running);
            int left = 0;
            while (const CURLMsg* message = curl_multi_info_read(m_transfers, &left))
                if (message->msg == CURLMSG_DONE) End(message->easy_handle, message->data.result);
            EndAborted();
            curl_multi_poll(m_transfers, nullptr, 0, m_running.empty() ? 1000 : LOOK_MILLISECONDS, nullptr);
        }
    }

    static size_t Collect(const char* bytes, size_t size, size_t count, void* raw) {
        auto* request = static_cast<WebRequest*>(raw);
        if (request->m_body.size() + size * count > request->m_call.maxReplyBytes)
            return 0;  // curl ends the transfer
        request->m_body.append(bytes, size * count);
        return size * count;
    }

    void BeginWaiting() {
        std::vector<std::shared_ptr<WebRequest>> waiting;
        {
            const std::lock_guard guard(m_lock);
            waiting.swap(m_waiting);
        }
        for (std::shared_ptr<WebRequest>& request : waiting) {
            Transfer transfer{request, MakeHeaders(request->m_call)};
            CURL* handle = MakeHandle(*request, transfer.headers);
            curl_multi_add_handle(m_transfers, handle);
            m_running.emplace(handle, std::move(transfer));
        }
    }

    static curl_slist* MakeHeaders(const WebRequest::Call& call) {
        // Otherwise curl asks first whether it may send, and servers that don't know that cost a second.
        curl_slist* headers = curl_slist_append(nullptr, "Expect:");
        for (const auto& [name, value] : call.headers)
            headers = curl_slist_append(headers, (name + ": " + value).c_str());
        return headers;
    }

    static CURL* MakeHandle(WebRequest& request, curl_slist* headers) {
        const WebRequest::Call& call = request.m_call;
        CURL* handle = curl_easy_init();
        curl_easy_setopt(handle, CURLOPT_URL, call.url.c_str());
        curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 0L);
        curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(handle, CURLOPT_TCP_NODELAY, 1L);
        curl_easy_setopt(handle, CURLOPT_TIMEOUT, long(call.timeOutSeconds));
        curl_easy_setopt(handle, CURLOPT_HTTPHEADER, headers);
        curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, &WebThread::Collect);
        curl_easy_setopt(handle, CURLOPT_WRITEDATA, &request);
        if (call.isPost) {
            curl_easy_setopt(handle, CURLOPT_POST, 1L);
            curl_easy_setopt(handle, CURLOPT_POSTFIELDS, call.body.data());
            curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(call.body.size()));
        }
        return handle;
    }

    void End(CURL* handle, CURLcode code) {
        const Transfer transfer = m_running.at(handle);
        WebRequest& request = *transfer.request;
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &request.m_status);
        if (request.m_isAborted)
            request.m_error = WebError::Abort;
        else if (code == CURLE_OPERATION_TIMEDOUT)
            request.m_error = WebError::TimeOut;
        else if (code != CURLE_OK)
            request.m_error = WebError::Else;
        if (request.m_error != WebError::None)
            request.m_errorText = request.m_isAborted ? "aborted" : curl_easy_strerror(code);
        m_running.erase(handle);
        curl_multi_remove_handle(m_transfers, handle);
        Release(handle, transfer);
        request.m_isDone = true;
    }

    void EndAborted() {
        std::vector<CURL*> aborted;
        for (const auto& [handle, transfer] : m_running)
            if (transfer.request->m_isAborted) aborted.push_back(handle);
        for (CURL* handle : aborted) End(handle, CURLE_ABORTED_BY_CALLBACK);
    }

    static void Release(CURL* handle, const Transfer& transfer) {
        curl_easy_cleanup(handle);
        curl_slist_free_all(transfer.headers);
    }

    CURLM* m_transfers;
    std::map<CURL*, Transfer> m_running;  // the thread's own
    std::mutex m_lock;
    std::vector<std::shared_ptr<WebRequest>> m_waiting;
    std::atomic<bool> m_isEnding = false;
    std::thread m_thread;
};

std::shared_ptr<WebRequest> WebRequest::Send(Call call) {
    std::shared_ptr<WebRequest> request(new WebRequest(std::move(call)));
    WebThread::Get().Start(request);
    return request;
}

}  // namespace engine
