#include "packer/page_packer.h"

#include "engine/base/text_values.h"
#include "engine/scene/asset_finder.h"
#include "engine/scene/engine.h"
#include "engine/scene/template.h"
#include "packer/faults.h"
#include "packer/looks.h"
#include "packer/packages.h"
#include "packer/work.h"

namespace packer {
namespace {

using TemplateRef = std::shared_ptr<const engine::Template>;

// Answers templates from what is being packed.
class PackedAssets : public engine::AssetFinder {
  public:
    explicit PackedAssets(const Packages& packages) : m_packages(packages) {}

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
        const auto [known, isNew] = m_sprites.try_emplace(std::string(name));
        if (isNew) known->second = m_packages.FindSprite(name);
        return known->second;
    }
    engine::SkeletonRef FindSkeleton(std::string_view name) override { return m_packages.FindSkeleton(name); }
    TemplateRef FindTemplate(std::string_view name) override {
        const auto found = m_templates.find(name);
        return found == m_templates.end() ? nullptr : found->second;
    }

  private:
    const Packages& m_packages;
    std::map<std::string, engine::SpriteRef> m_sprites;
    std::map<std::string, TemplateRef, std::less<>> m_templates;
};

// A complaint may be of several lines, each "file:line: what is wrong".
void AddComplaint(std::string_view complaint, Faults& faults) {
    for (const std::string_view line : engine::Split(complaint, '\n')) faults.AddLine(line);
}

}  // namespace

void PackPages(const std::filesystem::path& pages, Packages& packages, Faults& faults) {
    PackedAssets assets(packages);
    const Looks looks(pages / "looks.csv", faults);
    std::vector<TemplateRef> templates;
    for (const std::filesystem::path& file : ListFiles(pages, ".xml")) {
        std::string text = looks.Dress(file, ReadWhole(file), faults);
        const engine::Result<TemplateRef> page = engine::Template::Parse(file.string(), text);
        if (!page) {
            AddComplaint(page.GetError().message, faults);
            continue;
        }
        const std::string path = file.lexically_relative(pages).replace_extension(".prefab").generic_string();
        templates.push_back(*page);
        assets.Add(path, *page);
        packages.Add(path, std::move(text));
    }

    engine::Engine engine;
    engine.SetAssets(&assets);
    for (const TemplateRef& page : templates)
        for (const std::string& complaint : page->Check()) AddComplaint(complaint, faults);
}

}  // namespace packer
