/*
 * Turns the watch's messages into currency for the player. A message passes the feature gate, the
 * boxes of the days are brought up to date, each chest is counted in the box of its day, and the
 * chests that found room are paid, saved and shown on a page. The boxes in the model are the state
 * shared by these steps: they must be made and refreshed before a chest is counted, since a chest
 * without a box is not paid.
 */
#include "steps/watch_rewards.h"

#include <algorithm>

#include "app/app_clock.h"
#include "app/identifies.h"
#include "app/static_random.h"
#include "engine/base/json.h"
#include "engine/base/text_values.h"
#include "player/dialogs.h"
#include "player/feature_gates.h"
#include "player/stored_rows.h"
#include "player/wallet.h"
#include "proto/steps_config.pb.h"
#include "startup/app_events.h"
#include "steps/page_paths.h"
#include "steps/step_models.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace game {
namespace {

constexpr int32_t CHESTS_A_DAY = 30;
constexpr int BOXES = 15;
constexpr double DAYS_KEPT = 15;

DateTime Now() { return AppClock::UtcNow().ToLocalTime(); }

// 0, which no chest has, for what can't be one.
int32_t ReadId(const engine::Json& id) {
    if (id.IsText()) return engine::ReadNumber<int32_t>(id.Text()).value_or(0);
    const double number = id.Number();
    // The range is checked before the cast, because casting a double that doesn't fit into an
    // int32_t is undefined. 7.9 gives 7, while 3e9, -1 and NaN give 0.
    return number > 0 && number <= INT32_MAX ? int32_t(number) : 0;
}

}  // namespace

void WatchRewards::ClaimQueuedRewards() {
    while (!AppEvents::AppleWatchRewardCache.empty()) {
        const std::string message = std::move(AppEvents::AppleWatchRewardCache.front());
        // The message leaves the queue before it is claimed, so it is handled once, whatever the
        // claim makes of it.
        AppEvents::AppleWatchRewardCache.pop_front();
        ClaimAppleWatchReward(message);
    }
}

void WatchRewards::ClaimAppleWatchReward(const std::string& message) {
    if (!player<FeatureGates>().IsFunctionOpen_AppleWatchReward()) return;
    InitAppleWatchReward();
    SortAndRemoveEarlyDays();
    const engine::Json json = engine::Json::Parse(message);
    if (!json["Chests"].IsList()) return;

    AppleWatchRewardModel granted;
    std::vector<std::string> uuids;
    for (const engine::Json& chest : json["Chests"].Elements()) {
        // Collected for refused chests too, so the watch also hears of those that brought nothing.
        if (!chest["uuid"].Text().empty()) uuids.push_back(chest["uuid"].Text());
        if (TakeChest(chest["date"].Text())) granted.openRewardIds.push_back(ReadId(chest["chestId"]));
    }
    {
        const SaveScope scope(player().UserId());
        granted.currencys = AddAppleWatchReward(granted.openRewardIds);
        // Runs even when no chest was granted, since the upkeep above may have replaced boxes.
        SaveRows(model(), model().appleWatchBoxies);
    }
    AppEvents::SendUpdateUUIDMessageToWatch(uuids);
    if (granted.openRewardIds.empty()) return;
    ItemMap parameters;
    parameters.Set(Identifies::AlertModel, granted);
    Dialogs::Current().OpenPage(PagePaths::AppleWatchReward, parameters);
}

// The watch names days without their year: "3-5".
bool WatchRewards::TakeChest(const std::string& date) {
    // "3-5" gives month 3 and day 5. A date with a year has three parts and is refused.
    const std::vector<std::string_view> parts = engine::Split(date, '-');
    if (parts.size() != 2) return false;
    const auto month = engine::ReadNumber<int32_t>(parts[0]), day = engine::ReadNumber<int32_t>(parts[1]);
    if (!month || !day) return false;
    const auto box = std::ranges::find_if(model().appleWatchBoxies, [&](const auto& each) {
        return each->date.Month() == *month && each->date.Day() == *day;
    });
    // With 29 claimed a chest still passes and makes it 30; the next one is refused.
    if (box == model().appleWatchBoxies.end() || (*box)->claimedCount >= CHESTS_A_DAY) return false;
    ++(*box)->claimedCount;
    return true;
}

void WatchRewards::InitAppleWatchReward() {
    if (!model().appleWatchBoxies.empty()) return;
    for (int day = 0; day < BOXES; ++day)
        model().appleWatchBoxies.push_back(std::make_shared<AppleWatchBoxModel>(Now().Date().AddDays(day)));
}

void WatchRewards::SortAndRemoveEarlyDays() {
    auto& boxes = model().appleWatchBoxies;
    const DateTime now = Now();
    // As many boxes as are dropped here are made again below, so their number stays the same.
    size_t missing =
        std::erase_if(boxes, [&](const auto& box) { return (now - box->date).TotalDays() >= DAYS_KEPT; });
    // Walks forward from today and fills the days without a box. With boxes for days 0 to 14, day
    // 15 drops that of day 0 and adds its own.
    for (DateTime day = now.Date(); missing > 0; day = day.AddDays(1)) {
        if (std::ranges::any_of(boxes, [&](const auto& box) { return box->date == day; })) continue;
        boxes.push_back(std::make_shared<AppleWatchBoxModel>(day));
        --missing;
    }
    std::ranges::sort(boxes, {}, [](const auto& box) { return box->date; });
}

OrderedMap<int32_t, CustomDouble> WatchRewards::AddAppleWatchReward(const std::vector<int32_t>& watchBoxies) {
    OrderedMap<int32_t, CustomDouble> paid;
    for (const int32_t id : watchBoxies) {
        const auto* chest = GetConfig<Torvane::Game::PBAppleWatchRewardConfig>(id);
        if (!chest) continue;
        const Column lowest(chest->rewardcurrencynummin()), highest(chest->rewardcurrencynummax());
        // The three columns belong together by key: the currency under key 1 has its bounds under
        // key 1 of the other two. A bound that is missing counts as 0.
        for (const auto& entry : Column(chest->rewardcurrencyid())) {
            const int32_t amount =
                StaticRandom::Next(int32_t(lowest.Get(entry.key())), int32_t(highest.Get(entry.key())));
            player<Wallet>().EarnCurrency(entry.value(), amount, false);
            // Summed over all chests: 5 and 7 of one currency are shown as 12.
            paid[entry.value()] += amount;
        }
    }
    player<Wallet>().SaveCurrencyQuantities();
    return paid;
}

}  // namespace game
