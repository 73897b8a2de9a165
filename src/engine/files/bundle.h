#pragma once
#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/result.h"
#include "engine/draw/sprite.h"

namespace engine {

// A packed file of assets, each found by its path or by its file name alone. It is an ordinary zip archive,
// so that any archive tool can open it. Nothing in it is trusted: what is damaged reads as an Error with its
// name. BundleWriter makes one.
class Bundle {
  public:
    static Result<std::shared_ptr<Bundle>> Open(const std::filesystem::path& file);
    ~Bundle();

    const std::string& GetName() const { return m_name; }  // the file's name, such as "ab_ui.ab"

    // Every asset's path in stored order.
    const std::vector<std::string>& GetAssets() const { return m_assets; }
    // The path of the asset meant by a full path, a file name, or a file name without extension.
    // Nothing when there is none; the first in stored order when several are alike.
    const std::string* FindAsset(std::string_view name) const;

    Result<std::string> Read(std::string_view name) const;

    // All sprites of a sheet, in stored order. The sheet is named with or without ".png". Reads only the
    // sheet's table; its picture is decoded when first drawn. A sheet is read once and then shared.
    Result<std::vector<SpriteRef>> ReadSheet(std::string_view sheet) const;

  private:
    class Archive;
    Bundle(std::string name, std::shared_ptr<Archive> archive);
    Error Fail(std::string_view asset, std::string_view reason) const;

    std::string m_name;
    std::shared_ptr<Archive> m_archive;  // shared with the pictures that are still to be read from it
    std::vector<std::string> m_assets;
    std::map<std::string, size_t, std::less<>> m_byName;
    mutable std::map<size_t, std::vector<SpriteRef>> m_sheets;  // by the place of their picture
};

}  // namespace engine
