#include "net/http_request.h"

#include "engine/files/web_request.h"
#include "engine/scene/engine.h"
#include "engine/scene/routine.h"

namespace game {

std::shared_ptr<HTTPRequest> HTTPRequest::Create(HTTPMethods method, std::string uri, std::string bodyData,
                                                 const std::string& contentType, Callback callback,
                                                 int timeOutSeconds) {
    std::shared_ptr<HTTPRequest> request(new HTTPRequest());
    request->m_method = method;
    request->m_uri = std::move(uri);
    request->m_bodyData = std::move(bodyData);
    request->m_callback = std::move(callback);
    request->m_timeOut = timeOutSeconds;
    request->AddHeader("Content-Type", contentType);
    return request;
}

void HTTPRequest::Send() {
    m_webRequest = engine::WebRequest::Send({.url = m_uri,
                                             .isPost = m_method == HTTPMethods::Post,
                                             .body = std::move(m_bodyData),
                                             .headers = std::move(m_headers),
                                             .timeOutSeconds = m_timeOut});
    engine::Engine::Current().GetRoutines().Start([self = shared_from_this()]() -> engine::Routine {
        co_await engine::Until([web = self->m_webRequest] { return web->IsDone(); });
        if (self->m_callback) self->m_callback(*self);
    });
}

void HTTPRequest::Abort() {
    if (m_webRequest) m_webRequest->Abort();
}

HTTPRequestError HTTPRequest::GetError() const {
    return m_webRequest ? HTTPRequestError(m_webRequest->GetError()) : HTTPRequestError::NONE;
}
long HTTPRequest::GetResponseCode() const { return m_webRequest ? m_webRequest->GetStatus() : 0; }

const std::string& HTTPRequest::GetBody() const {
    static const std::string s_none;
    return m_webRequest ? m_webRequest->GetBody() : s_none;
}

}  // namespace game
