/*
 * Downloads one file over the web and stores it once its MD5 is right. Run waits for the request
 * without blocking the game, sorts out failures, then hands the body to work that runs beside the
 * game. The transfer belongs to the routine's frame, so ending the routine early also aborts the
 * request.
 */
#include "assets/patch_download.h"

#include "app/file_util.h"
#include "engine/base/beside.h"
#include "engine/base/log.h"
#include "engine/files/web_request.h"
#include "engine/files/whole_file.h"

namespace game {
namespace {

constexpr const char* EMPTY = "data is null or empty";
constexpr const char* WRONG = "write data to file error or md5 is invalid";
constexpr long HTTP_OK = 200;

// Ends the transfer when nobody waits for it any more.
class Transfer {
  public:
    explicit Transfer(engine::WebRequest::Call call) : m_request(engine::WebRequest::Send(std::move(call))) {}
    Transfer(const Transfer&) = delete;
    ~Transfer() { m_request->Abort(); }
    engine::WebRequest* operator->() const { return m_request.get(); }
    std::shared_ptr<engine::WebRequest> Get() const { return m_request; }

  private:
    std::shared_ptr<engine::WebRequest> m_request;
};

bool Save(const std::string& bytes, const std::filesystem::path& file, const std::string& md5) {
    // The order matters: a body with the wrong MD5 never reaches WriteFile.
    return HashUtil::CalculateMD5OfText(bytes) == md5 && engine::WriteFile(file, bytes);
}

}  // namespace

engine::Routine PatchDownload::Run(engine::Result<void>& result) const {
    const Transfer transfer({.url = url, .headers = headers, .timeOutSeconds = timeOutSeconds});
    // The condition holds its own share of the request, so it doesn't depend on the life of
    // `transfer`.
    co_await engine::Until([request = transfer.Get()] { return request->IsDone(); });
    if (transfer->GetError() != engine::WebError::None) {
        engine::LogWarning(fmt::format("{}: {}", url, transfer->GetErrorText()));
        result = engine::Error{""};
        co_return;
    }
    if (transfer->GetBody().empty()) {
        result = engine::Error{EMPTY};
        co_return;
    }
    bool isSaved = false;
    if (transfer->GetStatus() == HTTP_OK) {
        // The body is moved out, and path and MD5 are copied, so the work owns all that it uses. A
        // status other than 200 skips this and ends as WRONG.
        const engine::Beside saving(
            [bytes = transfer->TakeBody(), file = file, md5 = md5] { return Save(bytes, file, md5); });
        co_await saving;
        isSaved = saving.Get();
    }
    result = isSaved ? engine::Result<void>() : engine::Error{WRONG};
}

}  // namespace game
