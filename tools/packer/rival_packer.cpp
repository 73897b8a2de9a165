#include "packer/rival_packer.h"

#include "engine/base/text_values.h"
#include "packer/csv_file.h"
#include "packer/faults.h"
#include "packer/table_packer.h"
#include "proto/battle_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "proto/messages.pb.h"
#include "proto/server_config.pb.h"
#include "proto/tournament_records.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace packer {
namespace {

using namespace Torvane::Game;
using game::Column;

// How many stars a player of this level can give his heroes.
const PBHeroStarLevelCoefficientConfig* FindStars(int playerLevel) {
    const PBHeroStarLevelCoefficientConfig* highest = nullptr;
    for (const auto& row : game::GetAllConfigs<PBHeroStarLevelCoefficientConfig>()) {
        highest = &row;
        if (row.heroupstarneedplayerlevel() > playerLevel) break;
    }
    return highest;
}

// Adds a hero to the team and returns his power.
double AddHero(const PBHeroConfig& hero, int position, int playerLevel, PBServerTournamentDataModel& team) {
    const PBHeroStarLevelCoefficientConfig* stars = FindStars(playerLevel);
    const int star = std::max(stars ? stars->herostarlevel() : 1, hero.herostarlevel());
    const int level = std::min(playerLevel, stars ? stars->herostarlimitherolevel() : 1);
    auto& added = *team.add_heros();
    added.set_heroid(hero.heroid());
    added.set_herolevel(level);
    added.set_herostars(star - hero.herostarlevel());
    added.set_position(std::to_string(position));
    added.set_hero_class_id(hero.classid());
    added.set_hero_uuid(std::to_string(position));
    const auto* growth = game::GetConfig<PBHeroLevelConfig>(level);
    return hero.herodefaultpower() * (growth ? growth->attributeherolevelcoefficient() : 1);
}

}  // namespace

std::string PackRivals(const CsvFile& rivals, Faults& faults) {
    PBServerRivalDatabase table;
    table.ParseFromString(PackTable(rivals, "PBServerRival", faults));
    const auto heroes = game::GetAllConfigs<PBHeroConfig>();
    marchlit::protobuf::AdminAddBotsRequest request;
    for (int i = 0; i < table.configs_map_size(); ++i) {
        const PBServerRival& rival = table.configs_map(i).value();
        PBServerTournamentDataModel team;
        team.mutable_profile()->set_username(rival.rivalname());
        team.mutable_profile()->set_userlevel(rival.playerlevel());
        double power = 0;
        for (const auto& place : Column(rival.heroids())) {
            const auto* open = game::GetConfig<PBBattlePositionConfig>(place.key() + 1);
            if (open && open->minplayerlevel() > rival.playerlevel()) continue;
            const PBHeroConfig* hero = heroes.Find(place.value());
            if (!hero) {
                if (heroes.Count() > 0)
                    faults.Add(rivals.GetPath(), rivals.GetRows()[size_t(i)].line,
                               fmt::format("HeroIDs: PBHeroConfig has no {}", place.value()));
                continue;
            }
            if (team.profile().useravatar().empty())
                team.mutable_profile()->set_useravatar(hero->heroavatarresourceid());
            power += AddHero(*hero, place.key() + 1, rival.playerlevel(), team);
        }
        auto& bot = *request.add_bots();
        bot.set_shortid(
            std::to_string(2'000'000 + rival.rivalid() * 613));  // seven digits; members have eight
        bot.set_username(rival.rivalname());
        bot.set_country(rival.country());
        bot.set_isbot(true);
        bot.set_power(int(power));
        bot.set_max_power(int(power));
        bot.set_data(team.SerializeAsString());
    }
    return request.SerializeAsString();
}

}  // namespace packer
