#include "packer/packages.h"

#include <sstream>

#include "assets/asset_bundle_config_map.h"
#include "engine/files/bundle_manifest.h"
#include "engine/files/bundle_writer.h"
#include "engine/files/whole_file.h"
#include "packer/csv_file.h"
#include "packer/faults.h"
#include "packer/work.h"

namespace packer {
namespace {

namespace fs = std::filesystem;

const std::string BUNDLE_FOLDER = "AssetBundles_BuildIn/Android.ab";
const std::string DOWNLOAD_FOLDER = "Downloads/Silence/Android.ab";
const std::string ASSET_FOLDER(game::AssetBundleConfigMap::ASSET_ROOT);
const std::string MANIFEST_BUNDLE = "Android.ab";
const std::string MANIFEST = "AssetBundleManifest";

std::string BundleOf(const std::string& path) { return path.substr(0, path.find('/')) + ".ab"; }

void AddOnce(std::vector<std::string>& names, const std::string& name) {
    if (std::find(names.begin(), names.end(), name) == names.end()) names.push_back(name);
}

void RemoveOthers(const fs::path& folder, const std::vector<fs::path>& kept) {
    for (const fs::path& file : ListFiles(folder))
        if (std::find(kept.begin(), kept.end(), file) == kept.end()) fs::remove(file);
}

engine::Result<void> WriteIfChanged(const fs::path& file, const std::string& bytes) {
    if (fs::exists(file) && ReadWhole(file) == bytes) return {};
    return engine::WriteFile(file, bytes);
}

}  // namespace

void Packages::Add(const std::string& path, std::string bytes) {
    const std::lock_guard guard(m_lock);
    m_bundles[BundleOf(path)][ASSET_FOLDER + path] = {std::move(bytes), {}, false};
}

void Packages::AddSheet(const std::string& path, std::string png, std::vector<engine::Sprite> sprites) {
    const std::lock_guard guard(m_lock);
    m_bundles[BundleOf(path)][ASSET_FOLDER + path] = {std::move(png), std::move(sprites), true};
}

void Packages::AddResource(const std::string& path, std::string bytes) {
    const std::lock_guard guard(m_lock);
    m_resources[path] = std::move(bytes);
}

void Packages::AddForServer(const std::string& name, std::string bytes) {
    const std::lock_guard guard(m_lock);
    m_serverFiles[name] = std::move(bytes);
}

void Packages::AddManifest(const CsvFile& bundles, Faults& faults) {
    engine::BundleManifest manifest;
    for (const CsvRow& row : bundles.GetRows()) {
        if (bundles.Get(row, "delivery") == "download") m_downloads.insert(bundles.Get(row, "bundle"));
        std::vector<std::string>& needed = manifest.dependencies[bundles.Get(row, "bundle")];
        std::istringstream names(bundles.Get(row, "needs"));
        for (std::string name; names >> name;) {
            const auto known = manifest.dependencies.find(name);
            if (known == manifest.dependencies.end() || &known->second == &needed) {
                faults.Add(bundles.GetPath(), row.line,
                           fmt::format("{} must stand above the bundle that needs it", name));
                continue;
            }
            // What a needed bundle needs comes before it.
            for (const std::string& deeper : known->second) AddOnce(needed, deeper);
            AddOnce(needed, name);
        }
    }
    for (const auto& [bundle, assets] : m_bundles) {
        if (!manifest.dependencies.contains(bundle))
            faults.Add(bundles.GetPath(), 1, fmt::format("{} isn't in the table", bundle));
        if (m_downloads.contains(bundle)) continue;
        for (const auto& [path, asset] : assets)
            for (const engine::Sprite& sprite : GetNamedSprites(assets, path))
                manifest.sprites.emplace(sprite.name, engine::BundleManifest::SpritePlace{bundle, path});
    }
    m_bundles[MANIFEST_BUNDLE][MANIFEST] = {manifest.ToText(), {}, false};
}

// The sprites of a sheet that pages may name. A figure's parts are not among them: its skeleton finds them,
// and many figures have parts of the same names.
std::span<const engine::Sprite> Packages::GetNamedSprites(const Assets& assets, const std::string& path) {
    const std::string skeleton = path.substr(0, path.rfind('.')) + std::string(SKELETON_ENDING);
    if (assets.contains(skeleton)) return {};
    return assets.at(path).sprites;
}

engine::Result<std::string> Packages::Get(const std::string& path) const {
    const auto bundle = m_bundles.find(BundleOf(path));
    if (bundle != m_bundles.end())
        if (const auto asset = bundle->second.find(ASSET_FOLDER + path); asset != bundle->second.end())
            return asset->second.bytes;
    return engine::Error{fmt::format("{} isn't packed", path)};
}

engine::SpriteRef Packages::FindSprite(std::string_view name) const {
    for (const auto& [bundle, assets] : m_bundles)
        for (const auto& [path, asset] : assets)
            for (const engine::Sprite& sprite : GetNamedSprites(assets, path))
                if (sprite.name == name) return std::make_shared<const engine::Sprite>(sprite);
    return nullptr;
}

engine::SkeletonRef Packages::FindSkeleton(std::string_view name) const {
    const std::string fileName = fmt::format("/{}{}", name, SKELETON_ENDING);
    for (const auto& [bundle, assets] : m_bundles) {
        for (const auto& [path, asset] : assets) {
            if (!path.ends_with(fileName)) continue;
            const auto skeleton = engine::SkeletonData::FromText(asset.bytes, {});
            return skeleton ? *skeleton : nullptr;
        }
    }
    return nullptr;
}

engine::Result<void> Packages::Save(const fs::path& folder) const {
    const fs::path bundleFolder = folder / BUNDLE_FOLDER, downloadFolder = folder / DOWNLOAD_FOLDER,
                   resourceFolder = folder / "Resources", serverFolder = folder / "Server";
    fs::create_directories(bundleFolder);
    fs::create_directories(downloadFolder);
    std::vector<fs::path> written{serverFolder / RIVALS};
    std::vector<std::function<void()>> jobs;
    std::vector<engine::Result<void>> results(m_bundles.size() + m_resources.size() + m_serverFiles.size());
    for (const auto& [name, assets] : m_bundles) {
        written.push_back((m_downloads.contains(name) ? downloadFolder : bundleFolder) / name);
        jobs.push_back([&assets, &result = results[jobs.size()], file = written.back()] {
            engine::BundleWriter writer;
            for (const auto& [path, asset] : assets) {
                if (asset.isSheet)
                    writer.AddSheet(path, asset.bytes, asset.sprites);
                else
                    writer.Add(path, asset.bytes);
            }
            result = writer.Save(file);
        });
    }
    for (const auto& [files, target] :
         {std::pair(&m_resources, resourceFolder), std::pair(&m_serverFiles, serverFolder)}) {
        for (const auto& [path, bytes] : *files) {
            written.push_back(target / path);
            jobs.push_back([&bytes, &result = results[jobs.size()], file = written.back()] {
                result = WriteIfChanged(file, bytes);
            });
        }
    }
    RunAll(jobs);
    RemoveOthers(bundleFolder, written);
    RemoveOthers(downloadFolder, written);
    RemoveOthers(resourceFolder, written);
    RemoveOthers(serverFolder, written);
    for (const engine::Result<void>& result : results)
        if (!result) return result;
    return {};
}

}  // namespace packer
