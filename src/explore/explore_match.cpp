/*
 * Builds a team out of the weaker heroes first, by trying cores of neighbours in a sorted list and
 * filling the free places from the others. FindExploreMatchHeroFormation sorts both lists and
 * slides the core along; Search measures each core, adds more and more heroes, and stops at the
 * first team that meets everything. The first team that met only the base is kept meanwhile and
 * given when no better one turns up. The order of the lists decides who is taken, so sorting must
 * come before the search.
 */
#include "explore/explore_match.h"

#include <algorithm>
#include <functional>

#include "heroes/hero_model.h"

namespace game {
namespace {

using Heroes = ExploreTeams::Heroes;

double ValueOf(const HeroModel& hero, int32_t type) {
    return ExploreTeams::GetExploreRequirementValue(hero, type);
}

// What a team has gathered so far: towards the base requirement, and heroes who count for the advanced one.
struct Measure {
    double sum = 0;
    int32_t able = 0;
};
Measure operator+(Measure a, Measure b) { return {a.sum + b.sum, a.able + b.able}; }

// One search over several cores. The fallback survives from core to core, so a later core that
// meets everything still wins over an earlier one that met the base alone.
class Search {
  public:
    Search(const ExploreRequirement& base, const ExploreRequirement& advanced)
        : m_base(base), m_advanced(advanced) {}

    // True once a team meets everything: then Take() gives it.
    bool TryCore(Heroes core, const Heroes& others) {
        Measure measure;
        for (const HeroModel* hero : core) measure = measure + MeasureOf(*hero);
        if (MeetsBase(measure)) {
            if (MeetsAll(measure)) return Finish(std::move(core));
            KeepFallback(core);
        }
        Heroes rest;
        std::vector<Measure> measures;
        for (const HeroModel* hero : others) {
            // The others may include the core's own heroes, as they do when AutoSelectExploreTeam
            // passes all idle ones; without this check a hero would count twice.
            if (std::ranges::find(core, hero) != core.end()) continue;
            rest.push_back(hero);
            measures.push_back(MeasureOf(*hero));
        }
        const int room = ExploreTeams::TEAM_SIZE - int(core.size());
        // Small teams come first, so that no more heroes leave than are needed. A core of 3 leaves
        // room for 1 in a team of 4; a full core skips the loop.
        for (int count = 1; count <= std::min(room, int(rest.size())); ++count) {
            if (!CanMeetBase(measures, measure, count)) continue;
            const Joined joined = FindOthers(measures, measure, count);
            const auto pick = [&](const std::vector<int>& places) {
                Heroes picked;
                for (const int place : places) picked.push_back(rest[size_t(place)]);
                return picked;
            };
            if (!joined.all.empty()) {
                Heroes team = pick(joined.all);
                team.insert(team.end(), core.begin(), core.end());
                return Finish(std::move(team));
            }
            if (joined.base.empty()) continue;
            Heroes team = core;
            for (const HeroModel* hero : pick(joined.base)) team.push_back(hero);
            KeepFallback(team);
        }
        return false;
    }

    // Moves the team out, so it can be asked for only once. Empty when no core led to a team that
    // meets the base.
    Heroes Take() { return m_found.empty() ? std::move(m_fallback) : std::move(m_found); }

  private:
    // The first places that meet everything, and the first that meet the base.
    struct Joined {
        std::vector<int> all, base;
    };

    Measure MeasureOf(const HeroModel& hero) const {
        return {ValueOf(hero, m_base.type),
                m_advanced.type > 0 && ValueOf(hero, m_advanced.type) >= m_advanced.threshold};
    }
    bool MeetsBase(Measure measure) const { return measure.sum >= m_base.amount; }
    bool MeetsAll(Measure measure) const {
        return MeetsBase(measure) && (m_advanced.type <= 0 || measure.able >= m_advanced.amount);
    }
    bool Finish(Heroes team) {
        m_found = std::move(team);
        return true;
    }
    void KeepFallback(const Heroes& team) {
        if (m_fallback.empty()) m_fallback = team;
    }

    // Whether the strongest ones would do: if not, nobody needs to look for others.
    bool CanMeetBase(std::vector<Measure> measures, Measure core, int count) const {
        // Sorts a copy, since places in the caller's list must keep matching those in rest. With
        // sums of 10, 20 and 30, a core of 15 and two to add, the best is 65: a base of 70 is out
        // of reach, and no combination needs to be tried.
        std::ranges::partial_sort(measures, measures.begin() + count, std::greater(), &Measure::sum);
        for (int i = 0; i < count; ++i) core = core + measures[size_t(i)];
        return MeetsBase(core);
    }

    // Goes through all ways to choose so many of them, in order.
    Joined FindOthers(const std::vector<Measure>& measures, Measure core, int count) const {
        Joined joined;
        std::vector<int> places;
        const std::function<bool(int, Measure)> choose = [&](int from, Measure sum) {
            if (int(places.size()) == count) {
                // Only the earliest team for the base is kept, but the walk goes on, because a
                // later one may meet everything.
                if (MeetsBase(sum) && joined.base.empty()) joined.base = places;
                if (MeetsAll(sum)) joined.all = places;
                return !joined.all.empty();
            }
            // Stops where too few are left to fill the team: of 5 heroes with 3 to choose, the
            // first can stand at place 2 at the latest, before 3 and 4.
            const int last = int(measures.size()) - (count - int(places.size()));
            for (int place = from; place <= last; ++place) {
                places.push_back(place);
                if (choose(place + 1, sum + measures[size_t(place)])) return true;
                places.pop_back();
            }
            return false;
        };
        choose(0, core);
        return joined;
    }

    // References, so both requirements must outlive the search.
    const ExploreRequirement &m_base, &m_advanced;
    Heroes m_found, m_fallback;
};

}  // namespace

// Leaves the list as it is for a type outside the known ones; heroes of equal value keep their
// order.
void SortHeroModelByExploreRequireType(Heroes& heroes, int32_t type) {
    if (type < ExploreRequireType::POWER_SUM || type > ExploreRequireType::STAR) return;
    std::ranges::stable_sort(heroes, {}, [&](const HeroModel* hero) { return ValueOf(*hero, type); });
}

// Gives nobody for a sum or for no requirement, as there is no threshold that one hero could
// reach.
Heroes FindHeroMatchExploreAdvanceRequire(const Heroes& heroes, const ExploreRequirement& wanted) {
    Heroes able;
    if (!wanted.CountsHeroes()) return able;
    std::ranges::copy_if(heroes, std::back_inserter(able), [&](const HeroModel* hero) {
        return ValueOf(*hero, wanted.type) >= wanted.threshold;
    });
    SortHeroModelByExploreRequireType(able, wanted.type);
    return able;
}

Heroes FindExploreMatchHeroFormation(Heroes candidates, int coreSize, const ExploreRequirement& base,
                                     const ExploreRequirement& advanced, Heroes others) {
    SortHeroModelByExploreRequireType(others, advanced.CountsHeroes() ? advanced.type : base.type);
    SortHeroModelByExploreRequireType(candidates, base.type);
    Search search(base, advanced);
    // With 5 candidates and a core of 2 it tries places 0 and 1, then 1 and 2, up to 3 and 4. The
    // core must have at least one hero.
    for (auto first = candidates.begin(); candidates.end() - first >= coreSize; ++first)
        if (search.TryCore(Heroes(first, first + coreSize), others)) break;
    return search.Take();
}

}  // namespace game
