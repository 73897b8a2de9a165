/*
 * Keeps the player's talents and the open group of each tier, and sells new levels.
 * UpgradeTechModel checks price and wallet, has EarnTech add the level, then takes the price and
 * tells the other features. EarnTech is the common path for a changed level: it moves finished
 * groups on, saves and sends a message, in that order. Talents and groups live in the shared user
 * model, and the group methods change them there.
 */
#include "talents/talents.h"

#include <algorithm>

#include "analytics/analytics_manager.h"
#include "app/badge_rule.h"
#include "app/identifies.h"
#include "app/message_center.h"
#include "player/currency_type.h"
#include "player/dialogs.h"
#include "player/feature_gates.h"
#include "player/flag_model.h"
#include "player/stored_rows.h"
#include "player/wallet.h"
#include "proto/talents_config.pb.h"
#include "steps/energy.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "talents/talent_effects.h"
#include "talents/talent_models.h"

namespace game {
namespace {

using Torvane::Game::PBTechnologyConfig;
using Torvane::Game::PBTechnologyGroupConfig;

constexpr int32_t GROUP_BEFORE_SENIORS = 104;  // from this ordinary group on, senior ones open too

// The groups of a tier, in the order in which they open.
std::vector<int32_t> GetGroupsOf(int32_t tier) {
    std::vector<int32_t> ids;
    for (const auto& group : GetAllConfigs<PBTechnologyGroupConfig>())
        if (group.ordinaryorsenior() == tier) ids.push_back(group.technologygroupid());
    // Ids decide the order of opening, whatever the order of the table.
    std::ranges::sort(ids);
    return ids;
}

}  // namespace

std::shared_ptr<TechModel> Talents::GetTech(int32_t id) const {
    const auto found = std::ranges::find(model().techs, id, [](const auto& talent) { return talent->id; });
    return found == model().techs.end() ? nullptr : *found;
}

bool Talents::HasTech(int32_t id) const {
    const auto talent = GetTech(id);
    // The level matters, since EarnTech can leave a talent in the list at level 0.
    return talent && talent->level > 0;
}

// --------------------------------------------------------------------------------------------------- groups

// The last group is followed by itself. Nothing when the tier has no groups.
std::shared_ptr<TechGroupModel> Talents::CreateNextTechGroupModel(int32_t tier) const {
    const std::vector<int32_t> groups = GetGroupsOf(tier);
    if (groups.empty()) return nullptr;
    const auto* open = model().currentTechGroup.Find(tier);
    const auto found = open ? std::ranges::find(groups, (*open)->id) : groups.end();
    // With groups 101, 102 and 103, an open 102 leads to 103, and 103 to itself because of the
    // bound below. Without an open group, or with one that the tables no longer list, it starts at
    // the first.
    const size_t next = found == groups.end() ? 0 : size_t(found - groups.begin()) + 1;
    return std::make_shared<TechGroupModel>(groups[std::min(next, groups.size() - 1)], tier);
}

void Talents::CreateFirstGroup() {
    if (const auto first = CreateNextTechGroupModel(ORDINARY)) model().currentTechGroup[ORDINARY] = first;
}

// Also true for a group without talents, as all_of holds for an empty list; a group that has lost
// its row therefore counts as finished.
bool Talents::IsFinished(const TechGroupModel& group) const {
    return std::ranges::all_of(group.GetTeches(model()),
                               [](const auto& talent) { return talent->isMaxLevel(); });
}

void Talents::UpdateCurrentTechGroups() {
    auto& open = model().currentTechGroup;
    const auto isFinished = [&](int32_t tier) {
        const auto* group = open.Find(tier);
        return group && IsFinished(**group);
    };
    // Both tiers are judged before either is changed.
    const bool ordinaryFinished = isFinished(ORDINARY), seniorFinished = isFinished(SENIOR);
    if (!ordinaryFinished && !seniorFinished) return;
    // If no new senior group opens below, the finished one stays in the map with this mark, and
    // Load will pass over its row.
    if (seniorFinished) (*open.Find(SENIOR))->isCurrent = false;
    if (ordinaryFinished) open[ORDINARY] = CreateNextTechGroupModel(ORDINARY);
    const bool isSeniorDue = seniorFinished || !open.Find(SENIOR);
    // Read after the ordinary tier has moved on: where finishing 103 opens 104, the first senior
    // group can open in the same call.
    const auto* ordinary = open.Find(ORDINARY);
    if (!isSeniorDue || !player<FeatureGates>().IsFunctionOpen_SeniorTechGroup() || !ordinary ||
        (*ordinary)->id < GROUP_BEFORE_SENIORS)
        return;
    if (const auto next = CreateNextTechGroupModel(SENIOR)) open[SENIOR] = next;
}

void Talents::HandleTechGroupsConfigChange() {
    if (!model().currentTechGroup.Find(ORDINARY)) CreateFirstGroup();
    OpenGroupOfNewestTalent(ORDINARY);
    OpenGroupOfNewestTalent(SENIOR);
}

// The newest is the talent with the highest id whose row and group still exist in this tier.
// Without one the open group is left as it is.
void Talents::OpenGroupOfNewestTalent(int32_t tier) {
    int32_t newest = 0, group = 0;
    for (const auto& talent : model().techs) {
        const PBTechnologyConfig* row = talent->config();
        const auto* groupRow = row ? GetConfig<PBTechnologyGroupConfig>(row->technologygroupid()) : nullptr;
        if (!groupRow || groupRow->ordinaryorsenior() != tier || talent->id <= newest) continue;
        newest = talent->id;
        group = row->technologygroupid();
    }
    if (newest == 0) return;
    model().currentTechGroup[tier] = std::make_shared<TechGroupModel>(group, tier);
    // Adds no level, but takes the rest of the path: if the group set here is already finished the
    // next one opens, and the result is saved.
    EarnTech(newest, 0);
}

// ------------------------------------------------------------------------------------------------- learning

void Talents::EarnTech(int32_t id, int32_t count) {
    // There is no check against the highest level here; a caller that sells levels has to make it,
    // as UpgradeTechModel does through GetPrice.
    auto talent = GetTech(id);
    if (!talent) talent = model().techs.emplace_back(std::make_shared<TechModel>(id, 0));
    talent->level += count;
    AnalyticsManager::LogEvent("talent_levelled",
                               {{"id", std::to_string(id)}, {"level", std::to_string(talent->level)}});
    // Groups move on before saving, so that the new level and the group it opens are written
    // together.
    UpdateCurrentTechGroups();
    SaveTechs(model());
    MessageCenter::SendMessage(TypableMessage(MessageType::UpdateTech));
}

// The scope holds talents and groups together, so that one isn't stored without the other.
void Talents::SaveTechs(const UserModel& model) {
    const SaveScope scope(model.Id);
    SaveRows(model, model.techs);
    std::vector<DBTechGroupModel> groups;
    for (const auto& [tier, group] : model.currentTechGroup) groups.push_back(group->ToDBModel());
    ReplaceRows(model, groups);
}

std::optional<Talents::Price> Talents::GetPrice(const TechModel& talent) {
    const PBTechnologyConfig* row = talent.config();
    // Looked up by the present level: the entry for 0 is the price of level 1. The highest level
    // ends the sale even if the column goes on.
    const auto* price = row ? Column(row->upgradecurrencynum()).Find(talent.level) : nullptr;
    if (!price || talent.isMaxLevel()) return {};
    const bool isSenior = row->ordinaryorsenior() == SENIOR;
    return Price{isSenior ? CurrencyType::SENIOR_TECH : CurrencyType::ORDINARY_TECH, double(price->value())};
}

bool Talents::CanUpgrade(const TechModel& talent) const {
    const std::optional<Price> price = GetPrice(talent);
    return price && player<Wallet>().AffordSpendCurrency(price->currency, price->amount);
}

void Talents::UpgradeTechModel(int32_t id) {
    const auto learned = GetTech(id);
    // A talent not learned yet is priced as one of level 0. The price must be read before
    // EarnTech, which raises the level it depends on.
    const std::optional<Price> price = GetPrice(learned ? *learned : TechModel(id, 0));
    if (!price) return ShowTips("health.talent.upgrade.max");
    Wallet& wallet = player<Wallet>();
    if (!wallet.AffordSpendCurrency(price->currency, price->amount))
        return wallet.TellWhatIsMissing(CurrencyPriceModel({{price->currency, price->amount}}));
    {
        // A level without its price, or a price without its level, must never be found in the file.
        const SaveScope scope(model().Id);
        EarnTech(id, 1);
        wallet.SpendCurrency(price->currency, price->amount, false);
        // Today's energy rate depends on these talents, so it is renewed once the level is in the
        // model.
        if (TalentEffects::IsOfType(id, TalentType::StepEnergy)) player<Energy>().UpdateTodayEnergyRate();
        wallet.SaveCurrencyQuantities();
    }
    // Fetched again, because at a first purchase `learned` is null and EarnTech has just made the
    // talent.
    TellUpgrade(GetTech(id));
}

void Talents::TellUpgrade(const std::shared_ptr<TechModel>& talent) {
    AnalyticsManager::LogEvent("talent_clicked");
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_Health_UpgradeTalent_Success, &player())
                                   .Add(Identifies::HEALTH_TALENT_UPGRADE_MODEL, talent));
    // The price has changed the balance as well, so talents that could be bought a moment ago may
    // now be too dear.
    BadgeRule::RefreshHome(BadgeID::HomeButton_Health_NEW);
    BadgeRule::Refresh(BadgeType::Home_Button_Village);
    BadgeRule::Refresh(BadgeType::Health_BasicSet_Talent);
}

// Looks only at the open groups, and there also at talents not learned yet, which GetTeches
// supplies at level 0.
bool Talents::CheckTalentUpgrableState() const {
    for (const auto& [tier, group] : model().currentTechGroup)
        for (const auto& talent : group->GetTeches(model()))
            if (CanUpgrade(*talent)) return true;
    return false;
}

}  // namespace game
