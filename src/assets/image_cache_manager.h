#pragma once
#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/scene/routine.h"

namespace engine {
class Component;
class Picture;
}  // namespace engine

namespace game {

// Pictures that come by their address, such as those of the server's announcements. Each is downloaded once
// and kept as a file for a week.
class ImageCacheManager {
  public:
    using Callback = std::function<void(std::shared_ptr<engine::Picture>)>;

    static ImageCacheManager& Instance();

    // Calls back once, on a later frame, with the picture or with nothing. It ends with its host.
    void LoadLocalOrDownload(const std::string& url, engine::Component& host, Callback callback);

    void ClearOvertimeData();  // the files that are a week old
    void ClearCache();

    // Where the picture of an address is kept.
    static std::filesystem::path GetFile(std::string_view url);

  private:
    ImageCacheManager() = default;
    static engine::Routine Load(std::string url, Callback callback);
    static void DeleteFiles(const std::function<bool(const std::filesystem::directory_entry&)>& isOver);
};

}  // namespace game
