/*
 * Turns the number of a targeting rule into the ids of those it hits. A table gives each rule a
 * choice for every use: picked by itself, under a taunt, offered to the player, and completed
 * after his selection. The public methods look up the rule, gather the actors concerned in a
 * Situation and leave the work to Pick, which joins an anchor with actors from a pool. Random
 * picks draw from m_dice, so the order of the rolls is part of the result.
 */
#include "battle/engine/battle_selector_rule.h"

#include <algorithm>
#include <array>
#include <functional>
#include <iterator>

#include "battle/engine/base_actor_model.h"
#include "engine/base/dice.h"

namespace game {
namespace {

// No rule means more than this, so a wrong number in a table can't hold up a battle.
constexpr int32_t MOST_TARGETS = 100;

bool IsFront(const BaseActorModel& actor) { return actor.GetPosition() <= 3; }
bool InSameRow(const BaseActorModel& a, const BaseActorModel& b) { return IsFront(a) == IsFront(b); }
// The lanes are 1 and 4, 2 and 5, 3 and 6: 5 % 3 and 2 % 3 are both 2.
bool InSameLane(const BaseActorModel& a, const BaseActorModel& b) {
    return a.GetPosition() % 3 == b.GetPosition() % 3;
}
// Same lane, other row, so nobody is his own partner. Position 1 gives (1 + 3) % 6 = 4; position 3
// gives 0, which is what 6 % 6 is; position 6 gives 3.
bool ArePartners(const BaseActorModel& a, const BaseActorModel& b) {
    return (a.GetPosition() % 6 + 3) % 6 == b.GetPosition() % 6;
}

BattleSelectorRule::Actors Those(const BattleSelectorRule::Actors& actors,
                                 const std::function<bool(const BaseActorModel&)>& match) {
    BattleSelectorRule::Actors matching;
    std::copy_if(actors.begin(), actors.end(), std::back_inserter(matching),
                 [&](const BaseActorModel* actor) { return match(*actor); });
    return matching;
}

// One row; the other when nobody stands there.
BattleSelectorRule::Actors RowOf(const BattleSelectorRule::Actors& actors, bool front) {
    auto row = Those(actors, [&](const BaseActorModel& actor) { return IsFront(actor) == front; });
    // With this row empty, whoever is left stands in the other one, so the whole list is that row.
    return row.empty() ? actors : row;
}

// Goes by the share, not the points: 50 of 200 comes before 40 of 100. Equal shares are settled by
// the lower position, which keeps the result independent of the order of the list.
void SortByCurrentHPPercent(BattleSelectorRule::Actors& actors) {
    std::stable_sort(actors.begin(), actors.end(), [](const BaseActorModel* a, const BaseActorModel* b) {
        const double shareA = a->GetHealthShare();
        const double shareB = b->GetHealthShare();
        return shareA != shareB ? shareA < shareB : a->GetPosition() < b->GetPosition();
    });
}

// Whom a rule picks from. The anchor is whoever the choice is built around: a taunter, the player's choice,
// or who stands opposite.
enum class Pool {
    Nobody,
    Everybody,
    Front,
    Back,
    Self,
    SelfAndRow,
    SelfAndPartner,
    AllButSelf,
    RowOfSelf,
    AllButAnchor,
    RowOfAnchor,
    PartnerOfAnchor,
    Offered,
    OfferedButAnchor,
};
// All takes the whole pool and ignores the count. Weakest takes the lowest health shares. Once
// draws without putting back, so a pool of 3 yields at most 3; Repeatedly puts back, so one actor
// can be drawn several times.
enum class Way { All, Weakest, Once, Repeatedly };
// Where the anchor's id stands among the results. None also tells the callers that no anchor is
// needed.
enum class Anchor { None, First, Last, FirstThenSelf };

struct Choice {
    Pool pool = Pool::Nobody;
    Way way = Way::All;
    Anchor anchor = Anchor::None;
};

// Lives for one pick, as it just refers to what the caller holds. The anchor must be set for a
// choice or pool that names one, and `offered` for the two offered pools; neither is checked on
// use.
struct Situation {
    const BattleSelectorRule::Actors& targets;
    const BaseActorModel& self;
    const BaseActorModel* anchor = nullptr;
    const BattleSelectorRule::Ids* offered = nullptr;

    bool Holds(const BaseActorModel& actor) const {
        return std::find(targets.begin(), targets.end(), &actor) != targets.end();
    }
    // The caster may belong to another side than those he reaches.
    BattleSelectorRule::Actors WithSelf(const std::function<bool(const BaseActorModel&)>& match) const {
        auto pool = Those(targets, [&](const BaseActorModel& actor) { return &actor == &self; });
        const auto others =
            Those(targets, [&](const BaseActorModel& actor) { return &actor != &self && match(actor); });
        pool.insert(pool.end(), others.begin(), others.end());
        return pool;
    }
    // Comes in the order of the targets, not of the offer. An id that was offered but is no longer
    // among the targets drops out.
    BattleSelectorRule::Actors OfferedActors() const {
        return Those(targets, [&](const BaseActorModel& actor) {
            return std::find(offered->begin(), offered->end(), actor.GetID()) != offered->end();
        });
    }

    BattleSelectorRule::Actors GetPool(Pool pool) const {
        const auto nobody = [](const BaseActorModel&) { return false; };
        switch (pool) {
            case Pool::Nobody:
                return {};
            case Pool::Everybody:
                return targets;
            case Pool::Front:
                return RowOf(targets, true);
            case Pool::Back:
                return RowOf(targets, false);
            case Pool::Self:
                return WithSelf(nobody);
            case Pool::SelfAndRow:
                return WithSelf([&](const BaseActorModel& actor) { return InSameRow(actor, self); });
            case Pool::SelfAndPartner:
                return WithSelf([&](const BaseActorModel& actor) { return ArePartners(actor, self); });
            case Pool::AllButSelf:
                return Those(targets, [&](const BaseActorModel& actor) { return &actor != &self; });
            case Pool::RowOfSelf:
                return Those(targets, [&](const BaseActorModel& actor) {
                    return &actor != &self && InSameRow(actor, self);
                });
            case Pool::AllButAnchor:
                return Those(targets, [&](const BaseActorModel& actor) { return &actor != anchor; });
            case Pool::RowOfAnchor:
                return Those(targets, [&](const BaseActorModel& actor) {
                    return &actor != anchor && InSameRow(actor, *anchor);
                });
            case Pool::PartnerOfAnchor:
                return Those(targets,
                             [&](const BaseActorModel& actor) { return ArePartners(actor, *anchor); });
            case Pool::Offered:
                return OfferedActors();
            case Pool::OfferedButAnchor:
                return Those(OfferedActors(), [&](const BaseActorModel& actor) { return &actor != anchor; });
        }
        return {};
    }
};

BattleSelectorRule::Ids Pick(const Choice& choice, const Situation& situation, int32_t count,
                             engine::Dice& dice) {
    BattleSelectorRule::Ids ids;
    if (choice.anchor == Anchor::First || choice.anchor == Anchor::FirstThenSelf)
        ids.push_back(situation.anchor->GetID());
    // The caster joins only when he is among those the rule may reach.
    if (choice.anchor == Anchor::FirstThenSelf && situation.Holds(situation.self))
        ids.push_back(situation.self.GetID());

    // The count includes whoever joins outside the pool: a count of 3 with an anchor leaves 2 to
    // pick. An anchor at the end isn't in `ids` yet and so is counted by hand. The anchor himself
    // is added even when the count is 0.
    const int32_t joined = choice.anchor == Anchor::Last ? 1 : int32_t(ids.size());
    const int32_t wanted = std::max(0, std::clamp(count, 0, MOST_TARGETS) - joined);
    BattleSelectorRule::Actors pool = situation.GetPool(choice.pool);
    if (choice.way == Way::Weakest) {
        SortByCurrentHPPercent(pool);
        pool.resize(std::min(pool.size(), size_t(wanted)));
    }
    if (choice.way == Way::All || choice.way == Way::Weakest) {
        for (const BaseActorModel* actor : pool) ids.push_back(actor->GetID());
    } else {
        // With Repeatedly the pool never shrinks, so the limit on `wanted` alone ends the loop.
        // With Once it also ends when everybody has been drawn.
        for (int32_t picked = 0; picked < wanted && !pool.empty(); ++picked) {
            // Relies on Int leaving out its upper bound; the size itself would point past the last
            // actor.
            const auto place = pool.begin() + dice.Int(0, int32_t(pool.size()));
            ids.push_back((*place)->GetID());
            if (choice.way == Way::Once) pool.erase(place);
        }
    }
    if (choice.anchor == Anchor::Last) ids.push_back(situation.anchor->GetID());
    return ids;
}

// What a rule means in each of its four uses.
struct Rule {
    Choice automatic;
    Choice taunted;  // the same as automatic when it isn't built around the taunter
    // Just a pool: the player is shown all of it, whatever the count.
    Pool offered;
    // Built around the actor whom the player selected, who is its anchor if it has one.
    Choice completed;
};

// The place in the table is the rule's number, from 0 to 13, so a new row belongs at the end: one
// put in between would change the meaning of every number after it. The table is static because a
// pointer into it is returned.
const Rule* FindRule(int32_t number) {
    using enum Pool;
    // A mark rather than a choice: without an anchor, TAUNT_MonsterPickTargetListByRule goes back
    // to the automatic one.
    constexpr Choice SAME{};
    constexpr Choice ANCHOR{Nobody, Way::All, Anchor::First};
    constexpr Choice ANCHOR_AND_PARTNER{PartnerOfAnchor, Way::All, Anchor::First};
    // Has no anchor: the selection merely confirms the offer, and all of it is hit.
    constexpr Choice OFFERED{Offered, Way::All};
    constexpr Choice ANCHOR_AND_OFFERED{OfferedButAnchor, Way::Once, Anchor::First};
    // Draws from the whole offer, the anchor included, so he can be hit again. The variant without
    // repeats leaves him out of the pool.
    constexpr Choice ANCHOR_AND_OFFERED_REPEATEDLY{Offered, Way::Repeatedly, Anchor::First};
    constexpr Choice ANCHOR_AND_ROW{RowOfAnchor, Way::Once, Anchor::First};
    // The row excludes the anchor, so he is hit once and the other hits are spread over his
    // neighbours. When he stands alone in his row, he is the only target.
    constexpr Choice ANCHOR_AND_ROW_REPEATEDLY{RowOfAnchor, Way::Repeatedly, Anchor::First};
    // Rule 3 with a count of 3, for example, takes the three weakest by itself. Under a taunt it
    // takes the two weakest of the others, then the taunter; after a selection, the selected one,
    // then the two weakest of the others.
    static constexpr std::array<Rule, 14> RULES = {{
        {ANCHOR, ANCHOR, Front, ANCHOR},
        {{Self, Way::All}, SAME, Self, OFFERED},
        {{Everybody, Way::All}, SAME, Everybody, OFFERED},
        {{Everybody, Way::Weakest},
         {AllButAnchor, Way::Weakest, Anchor::Last},
         Everybody,
         {AllButAnchor, Way::Weakest, Anchor::First}},
        {{Front, Way::Once}, ANCHOR_AND_ROW, Front, ANCHOR_AND_OFFERED},
        {{Back, Way::Once}, ANCHOR_AND_ROW, Back, ANCHOR_AND_OFFERED},
        {{Front, Way::Repeatedly}, ANCHOR_AND_ROW_REPEATEDLY, Front, ANCHOR_AND_OFFERED_REPEATEDLY},
        {{Back, Way::Repeatedly}, ANCHOR_AND_ROW_REPEATEDLY, Back, ANCHOR_AND_OFFERED_REPEATEDLY},
        {{Everybody, Way::Once}, {AllButAnchor, Way::Once, Anchor::Last}, Everybody, ANCHOR_AND_OFFERED},
        {{Everybody, Way::Repeatedly},
         {AllButAnchor, Way::Repeatedly, Anchor::Last},
         Everybody,
         ANCHOR_AND_OFFERED_REPEATEDLY},
        {{SelfAndRow, Way::Once}, SAME, Self, {RowOfSelf, Way::Once, Anchor::First}},
        {{SelfAndPartner, Way::Once}, SAME, Self, {PartnerOfAnchor, Way::Once, Anchor::FirstThenSelf}},
        {ANCHOR_AND_PARTNER, ANCHOR_AND_PARTNER, Everybody, ANCHOR_AND_PARTNER},
        {{AllButSelf, Way::Once}, SAME, AllButSelf, ANCHOR_AND_OFFERED},
    }};
    return number >= 0 && number < int32_t(RULES.size()) ? &RULES[size_t(number)] : nullptr;
}

}  // namespace

BattleSelectorRule::Ids BattleSelectorRule::AUTO_PickTargetListByRule(int32_t rule, const Actors& targets,
                                                                      const BaseActorModel& source,
                                                                      int32_t count) {
    const auto* found = FindRule(rule);
    if (!found) return {};
    Situation situation{targets, source};
    // The default target is sought just for rules built around one, since the search may roll
    // dice. Without targets there is none, and Pick would read through a null anchor.
    if (found->automatic.anchor != Anchor::None) {
        situation.anchor = DefaultTarget(targets, source);
        if (!situation.anchor) return {};
    }
    return Pick(found->automatic, situation, count, m_dice);
}

// Rules that a taunt doesn't touch, and unknown numbers, take the automatic way. Otherwise the
// taunter is put in without a check that he is among the targets, so the caller has to see to
// that.
BattleSelectorRule::Ids BattleSelectorRule::TAUNT_MonsterPickTargetListByRule(const BaseActorModel& taunter,
                                                                              int32_t rule,
                                                                              const Actors& targets,
                                                                              const BaseActorModel& source,
                                                                              int32_t count) {
    const auto* found = FindRule(rule);
    if (!found || found->taunted.anchor == Anchor::None)
        return AUTO_PickTargetListByRule(rule, targets, source, count);
    return Pick(found->taunted, {targets, source, &taunter}, count, m_dice);
}

BattleSelectorRule::Ids BattleSelectorRule::NotAUTO_PickTargetListByRule(int32_t rule, const Actors& targets,
                                                                         const BaseActorModel& source) {
    const auto* found = FindRule(rule);
    // The count of 0 has no effect, as All ignores it, and no dice are rolled. No anchor is given
    // either, so the table's offered pools must be ones that need none.
    return found ? Pick({found->offered, Way::All}, {targets, source}, 0, m_dice) : Ids{};
}

// Expects in `offered` the ids that the player could choose from. An unknown rule hits the
// selected actor alone, where the other ways of picking return nobody.
BattleSelectorRule::Ids BattleSelectorRule::NotAUTO_PickTargetListByRuleAfterSelect(
    int32_t rule, const BaseActorModel& source, const BaseActorModel& selected, const Ids& offered,
    const Actors& targets, int32_t count) {
    const auto* found = FindRule(rule);
    return found ? Pick(found->completed, {targets, source, &selected, &offered}, count, m_dice)
                 : Ids{selected.GetID()};
}

BattleSelectorRule::Ids BattleSelectorRule::AUTO_PickDefaultAttack(const Actors& targets,
                                                                   const BaseActorModel& source) {
    const BaseActorModel* target = DefaultTarget(targets, source);
    return target ? Ids{target->GetID()} : Ids{};
}

// The back row can be reached only when the front is empty. A source at 2 facing 1, 3 and 5
// doesn't hit 5, though it shares his lane, but rolls between 1 and 3. Facing somebody at 2, he
// hits him without a roll.
BaseActorModel* BattleSelectorRule::DefaultTarget(const Actors& targets, const BaseActorModel& source) {
    if (targets.empty()) return nullptr;
    const bool hasFront =
        std::any_of(targets.begin(), targets.end(), [](const auto* actor) { return IsFront(*actor); });
    const auto isNear = [&](const BaseActorModel* actor) { return IsFront(*actor) || !hasFront; };
    const auto opposite = std::find_if(targets.begin(), targets.end(), [&](const BaseActorModel* actor) {
        return isNear(actor) && InSameLane(*actor, source);
    });
    if (opposite != targets.end()) return *opposite;

    // There is at least one near actor here, as all are near when the front is empty, so the
    // search below finds somebody. `nth` counts down over near actors alone: with 1, 5 and 3 in
    // the list, a roll of 1 passes 1, skips 5 and takes 3.
    auto nth = m_dice.Int(0, int32_t(std::count_if(targets.begin(), targets.end(), isNear)));
    return *std::find_if(targets.begin(), targets.end(),
                         [&](const auto* actor) { return isNear(actor) && nth-- == 0; });
}

}  // namespace game
