#include "packer/art/icon_set.h"

#include <SDL_image.h>

#include "engine/base/json.h"
#include "engine/files/whole_file.h"

namespace packer {

using engine::Error;
using engine::Result;

void IconSet::Load() const {
    const Result<std::string> text = engine::ReadFile(m_file);
    if (!text) return;
    const engine::Json json = engine::Json::Parse(*text);
    const double width = json["width"].Number(16), height = json["height"].Number(16);
    for (const auto& [name, icon] : json["icons"].Members())
        m_icons[name] = {icon["body"].Text(), float(icon["width"].Number(width)),
                         float(icon["height"].Number(height))};
}

Result<Canvas> IconSet::Draw(const std::string& name, int size, float degrees) const {
    std::call_once(m_once, [this] { Load(); });
    if (m_icons.empty()) return Error{fmt::format("the icons of {} are not installed", m_file.string())};
    const auto found = m_icons.find(name);
    if (found == m_icons.end()) return Error{fmt::format("there is no icon \"{}\"", name)};
    const Icon& icon = found->second;

    std::string body = icon.body;
    constexpr std::string_view PLAIN = "currentColor";
    for (size_t at = body.find(PLAIN); at != std::string::npos; at = body.find(PLAIN, at))
        body.replace(at, PLAIN.size(), "#ffffff");
    const std::string svg = fmt::format(
        R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="{0}" height="{1}" viewBox="0 0 {0} {1}">)svg"
        R"svg(<g transform="rotate({2} {3} {4})">{5}</g></svg>)svg",
        icon.width, icon.height, degrees, icon.width / 2, icon.height / 2, body);

    SDL_Surface* const drawn =
        IMG_LoadSizedSVG_RW(SDL_RWFromConstMem(svg.data(), int(svg.size())), size, size);
    if (!drawn) return Error{fmt::format("the icon \"{}\" cannot be drawn", name)};
    return TakeCanvas(drawn);
}

}  // namespace packer
