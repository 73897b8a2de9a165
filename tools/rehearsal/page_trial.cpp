#include "rehearsal/page_trial.h"

#include "engine/base/text_values.h"
#include "engine/figure/skeleton_data.h"
#include "engine/files/bundle.h"
#include "engine/files/bundle_manifest.h"
#include "engine/scene/asset_finder.h"
#include "engine/scene/engine.h"
#include "engine/scene/template.h"
#include "packer/faults.h"
#include "packer/looks.h"
#include "packer/work.h"

namespace rehearsal {
namespace {

using TemplateRef = std::shared_ptr<const engine::Template>;

// Answers templates from each other, and from the packed bundles.
class Stage : public engine::AssetFinder {
  public:
    explicit Stage(const std::filesystem::path& packed) {
        for (const std::filesystem::path& file : packer::ListFiles(packed, ".ab"))
            if (auto bundle = engine::Bundle::Open(file)) m_bundles[(*bundle)->GetName()] = *bundle;
        for (const auto& [name, bundle] : m_bundles)
            if (const auto text = bundle->Read("AssetBundleManifest"))
                if (auto manifest = engine::BundleManifest::FromText(*text)) m_manifest = std::move(*manifest);
    }

    // Found by its asset path, by the same without the ending, and by its file name with or without the
    // ending.
    void Add(const std::string& assetPath, const TemplateRef& page) {
        const std::string name = assetPath.substr(assetPath.rfind('/') + 1);
        for (const std::string& known : {assetPath, name}) {
            m_templates.emplace(known, page);
            m_templates.emplace(known.substr(0, known.rfind('.')), page);
        }
    }

    engine::SpriteRef FindSprite(std::string_view name) override {
        const auto place = m_manifest.sprites.find(name);
        if (place == m_manifest.sprites.end()) return nullptr;
        const auto sheet = m_bundles.at(place->second.bundle)->ReadSheet(place->second.sheet);
        if (!sheet) return nullptr;
        const auto sprite = std::ranges::find(*sheet, name, [](const auto& known) { return known->name; });
        return sprite == sheet->end() ? nullptr : *sprite;
    }
    engine::SkeletonRef FindSkeleton(std::string_view name) override {
        const auto [known, isNew] = m_skeletons.try_emplace(std::string(name));
        if (isNew) known->second = ReadSkeleton(fmt::format("{}_SkeletonData", name));
        return known->second;
    }
    TemplateRef FindTemplate(std::string_view name) override {
        const auto found = m_templates.find(name);
        return found == m_templates.end() ? nullptr : found->second;
    }

  private:
    engine::SkeletonRef ReadSkeleton(const std::string& asset) const {
        for (const auto& [name, bundle] : m_bundles) {
            if (!bundle->FindAsset(asset)) continue;
            const auto text = bundle->Read(asset);
            const auto skeleton = text ? engine::SkeletonData::FromText(*text, {}) : text.GetError();
            return skeleton ? *skeleton : nullptr;
        }
        return nullptr;
    }

    std::map<std::string, std::shared_ptr<engine::Bundle>> m_bundles;
    engine::BundleManifest m_manifest;
    std::map<std::string, engine::SkeletonRef> m_skeletons;
    std::map<std::string, TemplateRef, std::less<>> m_templates;
};

// A complaint may be of several lines, each "file:line: what is wrong".
void AddComplaint(std::string_view complaint, packer::Faults& faults) {
    for (const std::string_view line : engine::Split(complaint, '\n')) faults.AddLine(line);
}

}  // namespace

void TryPages(const std::filesystem::path& pages, const std::filesystem::path& packed,
              packer::Faults& faults) {
    Stage stage(packed);
    packer::Faults known;  // whoever packs the pages tells them
    const packer::Looks looks(pages / "looks.csv", known);
    std::vector<TemplateRef> templates;
    for (const std::filesystem::path& file : packer::ListFiles(pages, ".xml")) {
        const auto page = engine::Template::Parse(file.string(),
                                                  looks.Dress(file, packer::ReadWhole(file), known));
        if (!page) {
            AddComplaint(page.GetError().message, faults);
            continue;
        }
        templates.push_back(*page);
        stage.Add(file.lexically_relative(pages).replace_extension(".prefab").generic_string(), *page);
    }

    engine::Engine engine;
    engine.SetAssets(&stage);
    for (const TemplateRef& page : templates)
        for (const std::string& complaint : page->Check()) AddComplaint(complaint, faults);
}

}  // namespace rehearsal
