#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "storage/rows/health_rows.h"

namespace Torvane::Game {
class PBTechGroupModel;
class PBTechModel;
class PBTechnologyConfig;
class PBTechnologyGroupConfig;
}  // namespace Torvane::Game

namespace game {

struct UserModel;

// A talent and how far the player has learned it. One that the tables no longer know is kept, and counts for
// nothing.
struct TechModel : DBTechModel {
    TechModel(int32_t id, int32_t level) : DBTechModel{id, level} {}
    explicit TechModel(const DBTechModel& row) : DBTechModel(row) {}
    explicit TechModel(const Torvane::Game::PBTechModel& record);
    const DBTechModel& ToDBModel() const { return *this; }
    Torvane::Game::PBTechModel ConvertToProtoBuffer() const;

    const Torvane::Game::PBTechnologyConfig* config() const;
    bool isMaxLevel() const;
    // Both in the language of the moment.
    std::string name() const;
    std::string desc() const;

    // What its levels add up to, in the unit of its type; and with one level more, if there is one.
    double currentEffect() const;
    double nextEffect() const;
    std::string currentEffectString() const;
    std::string nextEffectString() const;
};

// A group of talents that can be learned side by side. `level` is its tier: 1 ordinary, 2 senior.
struct TechGroupModel : DBTechGroupModel {
    TechGroupModel(int32_t id, int32_t tier) : DBTechGroupModel{.id = id, .isCurrent = true, .level = tier} {}
    explicit TechGroupModel(const DBTechGroupModel& row) : DBTechGroupModel(row) {}
    explicit TechGroupModel(const Torvane::Game::PBTechGroupModel& record);
    const DBTechGroupModel& ToDBModel() const { return *this; }
    Torvane::Game::PBTechGroupModel ConvertToProtoBuffer() const;

    const Torvane::Game::PBTechnologyGroupConfig* config() const;
    // Its talents in the order in which they are shown: the player's own, and for those that he hasn't
    // learned yet new ones of level 0.
    std::vector<std::shared_ptr<TechModel>> GetTeches(const UserModel& user) const;
};

}  // namespace game
