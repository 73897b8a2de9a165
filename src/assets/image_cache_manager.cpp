/*
 * Fetches pictures by their address and keeps their bytes as files in a folder below the device's
 * cache folder. Load tries the file first, downloads when that yields no picture, and reports to
 * the callback on each path it completes. The files are the only state, shared by loading and by
 * the two clearing methods.
 */
#include "assets/image_cache_manager.h"

#include "engine/base/beside.h"
#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/draw/picture.h"
#include "engine/files/web_request.h"
#include "engine/files/whole_file.h"
#include "engine/scene/component.h"

namespace game {
namespace {

namespace fs = std::filesystem;
using PictureRef = std::shared_ptr<engine::Picture>;

constexpr const char* imageCache = "imageCache";
// Applied only by ClearOvertimeData. Load accepts a file of any age, so old pictures go away only
// when that method is called.
constexpr auto LIFETIME = std::chrono::hours(7 * 24);
constexpr int TIME_OUT = 60;
// 8 << 20 is 8,388,608 bytes, or 8 MiB.
constexpr size_t MAX_BYTES = 8 << 20;
constexpr long OK = 200;

// FNV-1a: the same number on every run and every phone.
int32_t GetHash(std::string_view text) {
    // Unsigned, so the multiplication wraps round in a defined way. The cast to uint8_t matters
    // because char is signed on some platforms, which would change the hash of bytes above 127.
    uint32_t hash = 2166136261u;
    for (const char letter : text) hash = (hash ^ uint8_t(letter)) * 16777619u;
    return int32_t(hash);
}

PictureRef Decode(const std::string& bytes) {
    engine::Result<engine::Pixels> pixels = engine::DecodePicture(bytes);
    return pixels ? std::make_shared<engine::Picture>(std::move(*pixels)) : nullptr;
}

PictureRef ReadPicture(const fs::path& file) {
    const engine::Result<std::string> bytes = engine::ReadFile(file);
    return bytes ? Decode(*bytes) : nullptr;
}

// Only what is a picture is kept.
PictureRef DecodeAndKeep(const std::string& bytes, const fs::path& file) {
    // Decoding comes before writing, so a reply that is no picture never becomes a file. A failed
    // write costs only a warning: the picture is still returned.
    PictureRef picture = Decode(bytes);
    if (!picture) return nullptr;
    const engine::Result<void> kept = engine::WriteFile(file, bytes);
    if (!kept) engine::LogWarning(kept.GetError().message);
    return picture;
}

}  // namespace

ImageCacheManager& ImageCacheManager::Instance() {
    static ImageCacheManager s_instance;
    return s_instance;
}

fs::path ImageCacheManager::GetFile(std::string_view url) {
    return engine::Device::Current().facts.cacheFolder / imageCache / std::to_string(GetHash(url));
}

void ImageCacheManager::LoadLocalOrDownload(const std::string& url, engine::Component& host,
                                            Callback callback) {
    host.Run(Load(url, std::move(callback)));
}

// Takes its arguments by value, since the routine goes on after its caller's references may have
// ended.
engine::Routine ImageCacheManager::Load(std::string url, Callback callback) {
    const fs::path file = GetFile(url);
    const engine::Beside reading([file] { return ReadPicture(file); });
    co_await reading;
    // Null for a missing file and also for one that can't be decoded; both lead to a download.
    if (reading.Get()) co_return callback(reading.Get());
    if (!engine::IsWebAddress(url)) {
        engine::LogError("this is no address of a picture: " + url);
        co_return callback(nullptr);
    }
    const auto request =
        engine::WebRequest::Send({.url = url, .timeOutSeconds = TIME_OUT, .maxReplyBytes = MAX_BYTES});
    co_await engine::Until([request] { return request->IsDone(); });
    // Both tests are needed: a 404 can arrive without a transport error.
    if (request->GetError() != engine::WebError::None || request->GetStatus() != OK) {
        engine::LogError(fmt::format("{}: {} {}", url, request->GetStatus(), request->GetErrorText()));
        co_return callback(nullptr);
    }
    const engine::Beside keeping([bytes = request->TakeBody(), file] { return DecodeAndKeep(bytes, file); });
    co_await keeping;
    if (!keeping.Get()) engine::LogError(url + " is no picture");
    callback(keeping.Get());
}

void ImageCacheManager::DeleteFiles(const std::function<bool(const fs::directory_entry&)>& isOver) {
    std::error_code error;
    // With the error code, a folder that doesn't exist yet gives an empty loop instead of an
    // exception.
    for (const auto& entry :
         fs::directory_iterator(engine::Device::Current().facts.cacheFolder / imageCache, error))
        if (entry.is_regular_file(error) && isOver(entry)) fs::remove(entry.path(), error);
}

void ImageCacheManager::ClearOvertimeData() {
    const auto now = fs::file_time_type::clock::now();
    DeleteFiles([now](const fs::directory_entry& entry) {
        std::error_code error;
        const auto written = entry.last_write_time(error);
        // A file whose time can't be read is kept. The error is tested first because the time is
        // then meaningless.
        return !error && now - written >= LIFETIME;
    });
}

void ImageCacheManager::ClearCache() {
    DeleteFiles([](const fs::directory_entry&) { return true; });
}

}  // namespace game
