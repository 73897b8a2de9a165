#include "rehearsal/rivals.h"

#include "battle/team/public_team.h"
#include "engine/base/virtual_device.h"
#include "heroes/hero_model.h"
#include "packer/csv_file.h"
#include "packer/faults.h"
#include "packer/table_packer.h"
#include "proto/heroes_config.pb.h"
#include "proto/messages.pb.h"
#include "proto/server_config.pb.h"
#include "proto/tournament_records.pb.h"
#include "rehearsal/rival_team.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace rehearsal {

using namespace Torvane::Game;

std::string MakeRivals(const packer::CsvFile& rivals, packer::Faults& faults) {
    PBServerRivalDatabase table;
    table.ParseFromString(packer::PackTable(rivals, "PBServerRival", faults));
    marchlit::protobuf::AdminAddBotsRequest request;
    for (int i = 0; i < table.configs_map_size(); ++i) {
        const PBServerRival& rival = table.configs_map(i).value();
        std::vector<int> heroIds;
        for (const auto& place : game::Column(rival.heroids())) {
            heroIds.push_back(place.value());
            if (!game::GetConfig<PBHeroConfig>(place.value()))
                faults.Add(rivals.GetPath(), rivals.GetRows()[size_t(i)].line,
                           fmt::format("HeroIDs: PBHeroConfig has no {}", place.value()));
        }
        // His own dice, so that a change of one rival leaves the others alone.
        engine::VirtualDevice device(uint64_t(rival.rivalid()));
        const engine::DeviceScope scope(device);
        const game::PublicTeam team = MakeTeam(heroIds, rival.playerlevel());

        PBServerTournamentDataModel data;
        team.WriteTo(data);
        data.mutable_profile()->set_username(rival.rivalname());
        data.mutable_profile()->set_userlevel(rival.playerlevel());
        double power = 0;
        for (const auto& hero : team.heroFormation) {
            if (!hero) continue;
            if (power == 0) data.mutable_profile()->set_useravatar(hero->photograph());
            power += hero->Power();
        }
        auto& bot = *request.add_bots();
        bot.set_shortid(
            std::to_string(2'000'000 + rival.rivalid() * 613));  // seven digits; members have eight
        bot.set_username(rival.rivalname());
        bot.set_country(rival.country());
        bot.set_isbot(true);
        bot.set_power(int(power));
        bot.set_max_power(int(power));
        bot.set_data(data.SerializeAsString());
    }
    return request.SerializeAsString();
}

}  // namespace rehearsal
