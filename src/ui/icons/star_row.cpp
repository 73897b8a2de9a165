#include "ui/icons/star_row.h"

#include "assets/sprite_cache.h"
#include "assets/view_item_type.h"
#include "engine/scene/node.h"
#include "engine/ui/image.h"
#include "ui/icons/icon_parts.h"

namespace game {
namespace {

constexpr int MAX_STARS = 100;  // the count may come from another player's team
constexpr float SMALLEST_STAR = 8;

}  // namespace

void StarRow::SetCount(int count) {
    m_count = std::clamp(count, 0, MAX_STARS);
    while (m_stars.size() < size_t(m_count)) m_stars.emplace_back(AddStar());
    const float room = GetNode().GetWidth() / float(std::max(m_count, 1));
    const float size = std::clamp(room, std::min(SMALLEST_STAR, m_starSize), m_starSize);
    for (size_t i = 0; i < m_stars.size(); ++i) {
        engine::Node& star = m_stars[i]->GetNode();
        star.SetActive(i < size_t(m_count));
        star.SetSizeDelta({size, size});
        star.SetAnchoredPosition({(float(i) - float(m_count - 1) / 2) * size, 0});
    }
}

engine::Image* StarRow::AddStar() {
    engine::Image* star = AddIconImage(GetNode(), "star", {});
    star->SetSprite(SpriteCache::GetButtonIconSprite(ViewItemType::Small_Star));
    return star;
}

}  // namespace game
