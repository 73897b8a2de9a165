// What the local server needs for an answer, its state saved. Five milliseconds is the most for each, also
// for the first one after a year.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <filesystem>

#include "proto/messages.pb.h"
#include "server/game_server.h"

namespace {

using namespace marchlit::protobuf;

// A member with a save of 300 KB, a full log of fights, and a place in a guild.
struct Server {
    // The login has to come first: it is sent with an empty token and yields the one that Post
    // adds to all later requests.
    Server() {
        MemberLoginRequest login;
        login.set_deviceid("phone");
        token = Ask("member/login", login).data().memberlogin().token();
        MemberUpdateRequest update;
        update.mutable_gamedata()->set_data(std::string(300'000, 'x'));
        update.set_userlevel(40);
        Ask("member/update", update);
        TournamentEnterRequest enter;
        enter.mutable_self()->set_power(9000);
        enter.mutable_self()->set_data(std::string(6000, 'x'));
        Ask("tournament/enter", enter);
        TournamentSubmitResultRequest result;
        result.set_result("won");
        for (int i = 0; i < 50; ++i) {
            // A GuildListRequest with nothing set serializes to no bytes, so it serves here as an
            // empty body. Each battle is followed by its result, fifty times over.
            Ask("tournament/battle", GuildListRequest());
            Ask("tournament/submitResult", result);
        }
        GuildApplyRequest apply;
        for (int i = 1; i <= 12; ++i) {
            apply.set_guildid("guild" + std::to_string(i));
            Ask("guild/apply", apply);
        }
    }
    ~Server() { std::filesystem::remove(file); }

    template <class Request>
    APIResponse Ask(const std::string& path, const Request& request) {
        APIResponse response;
        response.ParseFromString(Post(path, request.SerializeAsString()));
        return response;
    }
    // Hands the request straight to the server's handler, with no network between. The benchmarks
    // call this rather than Ask, which keeps the parsing of the answer out of the measured time.
    std::string Post(const std::string& path, const std::string& body) {
        return server.Handle({path, {{"token", token}, {"deviceid", "phone"}}, body}).body;
    }

    // The process id in the name keeps two runs at the same time from sharing one state.
    std::filesystem::path file =
        std::filesystem::temp_directory_path() / ("server_bench_" + std::to_string(getpid()));
    // The server's clock reads this member through the captured pointer, so adding to it moves the
    // server's time. It is declared before the server, and so has its value by the time the server
    // is built.
    server::Time now = server::ToTime("2026-03-04T09:00:00Z");
    server::GameServer server{file,
                              {},
                              CONTENT_FOLDER "/Server",
                              {.now = [this] { return now; }, .roll = server::World::Real().roll}};
    std::string token;
};

// The library may call this several times with growing numbers of iterations. Each call prepares a
// new Server, outside the timed loop.
void Answer(benchmark::State& state, const char* path, const std::string& body, std::chrono::seconds pause) {
    Server server;
    for (auto _ : state) {
        // The pause comes before each request, so with YEAR every one of them, not just the first,
        // arrives 365 days after the one before.
        server.now += pause;
        benchmark::DoNotOptimize(server.Post(path, body));
    }
}
constexpr std::chrono::seconds MOMENT(1), YEAR(365 * 86400);
// Serialized once, so that building the request isn't part of the measured time.
const std::string PAGE = [] {
    GuildListRequest request;
    request.set_page(1);
    return request.SerializeAsString();
}();

BENCHMARK_CAPTURE(Answer, tournament_refresh, "tournament/refreshOpponent", "", MOMENT)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Answer, tournament_log, "tournament/getRecords", "", MOMENT)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Answer, tournament_champions, "tournament/getPastRankings", PAGE, MOMENT)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Answer, guild_list, "guild/list", PAGE, MOMENT)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Answer, guild_list_after_a_year, "guild/list", PAGE, YEAR)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Answer, tournament_enter_after_a_year, "tournament/enter", "", YEAR)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Answer, mail_after_a_year, "mail/get", "", YEAR)->Unit(benchmark::kMillisecond);

}  // namespace
