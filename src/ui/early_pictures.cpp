#include "ui/early_pictures.h"

#include <set>

#include "engine/base/beside.h"
#include "engine/base/static_state.h"
#include "engine/draw/picture.h"
#include "engine/figure/figure.h"
#include "engine/figure/figure_views.h"
#include "engine/scene/asset_finder.h"
#include "engine/scene/engine.h"
#include "engine/scene/node.h"
#include "engine/ui/image.h"
#include "engine/ui/world_graphic.h"

namespace game {
namespace {

std::vector<engine::Beside<void>> s_threads;
const engine::StaticState s_earlyPicturesState(engine::StaticState::OfProcess, [] { s_threads.clear(); });

void CollectSprites(const engine::Node& node, std::vector<engine::SpriteRef>& sprites) {
    if (const auto* image = node.Get<engine::Image>()) sprites.push_back(image->GetSprite());
    if (const auto* view = node.Get<engine::SpriteView>()) sprites.push_back(view->GetSprite());
    if (const engine::Figure* figure = engine::FindFigure(node); figure && figure->GetSkeleton())
        for (const engine::SkeletonData::Slot& slot : figure->GetSkeleton()->slots)
            sprites.push_back(figure->GetPicture(slot.name));
    for (const auto& child : node.GetChildren())
        if (child->IsActive()) CollectSprites(*child, sprites);
}

}  // namespace

void DecodeBeside(const std::vector<engine::SpriteRef>& sprites) {
    std::set<std::shared_ptr<engine::Picture>> sheets;
    for (const engine::SpriteRef& sprite : sprites)
        if (sprite) sheets.insert(sprite->picture);
    if (sheets.empty()) return;
    std::erase_if(s_threads, [](const engine::Beside<void>& thread) { return thread.IsDone(); });
    s_threads.emplace_back([each = std::vector(sheets.begin(), sheets.end())] {
        engine::ShareOut(each.size(), [&each](size_t i) { each[i]->GetPixels(); });
    });
}

// A page that is made in advance is itself still hidden.
void DecodePicturesBeside(const engine::Node& page) {
    std::vector<engine::SpriteRef> sprites;
    CollectSprites(page, sprites);
    DecodeBeside(sprites);
}

void DecodeFiguresBeside(const std::vector<std::string>& skeletons) {
    std::vector<engine::SpriteRef> sprites;
    for (const std::string& name : skeletons)
        if (const engine::SkeletonRef skeleton = engine::Engine::Current().GetAssets()->FindSkeleton(name))
            for (const engine::SkeletonData::Slot& slot : skeleton->slots)
                if (slot.setup) sprites.push_back(slot.setup->sprite);
    DecodeBeside(sprites);
}

}  // namespace game
