#include "levelmap/views/stage_enemy_cell.h"

#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "proto/battle_config.pb.h"
#include "storage/config_access.h"

namespace game {
namespace {

constexpr int LAST_ORDINARY = 3;  // ranks above are elites and bosses

// The face of the figure "boss_7" is "boss_avatar_7". Those who wear hat and weapon go by their body.
std::string GetFace(const Torvane::Game::PBMonsterConfig& monster) {
    const std::string& figure = monster.monstermodelresourceids().empty() ? monster.bodyskinresourcefilename()
                                                                          : monster.monstermodelresourceids();
    const size_t number = figure.rfind('_');
    return number == std::string::npos ? figure
                                       : figure.substr(0, number) + "_avatar" + figure.substr(number);
}

}  // namespace

void StageEnemyCell::UpdateContent(const Model& model) {
    const auto* monster = GetConfig<Torvane::Game::PBMonsterConfig>(model.monsterId);
    if (!monster) return;
    GetNode().SetSize({model.side, model.side});
    if (auto* icon = GetNode().Find<engine::Image>("icon"))
        icon->SetSprite(SpriteCache::GetSprite(GetFace(*monster)));
    const char* frame =
        monster->monstertypeid() > LAST_ORDINARY ? "bg_frame_weapon_red" : "bg_frame_weapon_gray";
    if (auto* image = GetNode().Find<engine::Image>("frame")) image->SetSprite(SpriteCache::GetSprite(frame));
    SetText("level", std::to_string(model.level));
}

static const engine::RegisterComponent s_stageEnemyCell =
    engine::ComponentFields<StageEnemyCell>("StageEnemyCell");

}  // namespace game
