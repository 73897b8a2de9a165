#include "store/fruit_machine_controller.h"

#include <algorithm>
#include <cmath>

#include "app/badge_rule.h"
#include "app/identifies.h"
#include "app/message_center.h"
#include "app/static_random.h"
#include "app/texts.h"
#include "app/weighted_draw.h"
#include "gear/gear_controller.h"
#include "gear/gear_stats.h"
#include "native/sdks.h"
#include "net/api_manager.h"
#include "player/day_change.h"
#include "player/dialogs.h"
#include "player/flag_model.h"
#include "player/game_actions.h"
#include "player/rewards.h"
#include "player/stored_feature.h"
#include "player/user_model.h"
#include "player/wallet.h"
#include "proto/messages.pb.h"
#include "proto/store_config.pb.h"
#include "runes/rune_controller.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "storage/save_scope.h"
#include "store/fruit_machine_models.h"
#include "store/store_offers.h"

namespace game {
namespace {

using namespace Torvane::Game;
using Type = RewardTypeIdentifies;

constexpr int32_t SLOTS = 9;
constexpr size_t BASKET_SIZE = 100;

bool GoesIntoBasket(int32_t type) { return type == Type::GEAR_TYPE || type == Type::RUNE_TYPE; }

// The last price holds for all further draws of the day.
int32_t GetPlaceOfPrice(const FruitMachineModel& machine) {
    return std::clamp(machine.purchaseTime, 0, std::max(machine.config()->drawneedcurrencyids_size() - 1, 0));
}

std::vector<double> ListWeights(const std::vector<std::shared_ptr<FruitMachineItemModel>>& slots) {
    std::vector<double> weights;
    for (const auto& slot : slots) weights.push_back(slot->RandomConfig()->randomitemweight());
    return weights;
}

const char* GetDrawEvent(int32_t machineId) {
    return machineId == 2 ? "premium_prayed" : machineId == 3 ? "super_prayed" : "basic_prayed";
}

}  // namespace

void FruitMachineController::Init() {
    HandleFruitMachineLevelChanged();
    BeginDay();
    MessageCenter::AddListener(MessageType::Model_User_LevelUp,
                               MessageEvent::To<&FruitMachineController::OnLevelUp>(this));
    MessageCenter::AddListener(MessageType::Day_Changed,
                               MessageEvent::To<&FruitMachineController::OnDayChanged>(this));
}

std::shared_ptr<FruitMachineModel> FruitMachineController::FindMachine(int32_t machineId) const {
    const auto& machines = model().FruitMachineModels;
    const auto machine =
        std::ranges::find(machines, machineId, [](const auto& owned) { return owned->machineId; });
    return machine == machines.end() || !(*machine)->config() ? nullptr : *machine;
}

CurrencyPriceModel FruitMachineController::GetFruitMachineCollectPrice(const FruitMachineModel& machine) {
    const int32_t place = GetPlaceOfPrice(machine);
    return CurrencyPriceModel({{Column(machine.config()->drawneedcurrencyids()).Get(place),
                                std::max(Column(machine.config()->drawneedcurrencynums()).Get(place), 0.0)}});
}
bool FruitMachineController::IsMachineCollectFree(const FruitMachineModel& machine) {
    return Column(machine.config()->drawneedcurrencynums()).Get(GetPlaceOfPrice(machine)) <= 0;
}

bool FruitMachineController::HasNews() const {
    const auto isFree = [](const auto& machine) {
        return machine->config() && IsMachineCollectFree(*machine);
    };
    return model().flagModel.badge.IsSet(BadgeID::HomeButton_FruitMachine_New) ||
           !model().MachineBagModels.empty() || std::ranges::any_of(model().FruitMachineModels, isFree);
}

// ----------------------------------------------------------------------------------------- new and full ones

void FruitMachineController::OnLevelUp(Message&) { HandleFruitMachineLevelChanged(); }

void FruitMachineController::HandleFruitMachineLevelChanged() {
    bool hasChanged = false;
    for (const auto& row : GetAllConfigs<PBFruitMachineConfig>()) {
        if (model().UserLevel() < row.activateneedplayerlevel()) continue;
        auto machine = FindMachine(row.fruitmachineid());
        const auto& items = model().MachineItems[row.fruitmachineid()];
        const bool isWhole = !items.empty() && std::ranges::all_of(items, [](const auto& item) {
            return item->RandomConfig() != nullptr;
        });
        if (machine && isWhole) continue;
        if (!machine) {
            machine = std::make_shared<FruitMachineModel>(row.fruitmachineid());
            machine->ResetPurchaseTime();
            model().FruitMachineModels.push_back(machine);
        }
        GenerateFruitMachineItems(*machine);
        hasChanged = true;
    }
    if (hasChanged) STORED_FRUIT_MACHINES.save(model());
}

void FruitMachineController::OnDayChanged(Message&) {
    BeginDay();
    BadgeRule::RefreshHome(BadgeID::HomeButton_FruitMachine_New);
}

void FruitMachineController::BeginDay() {
    bool isNewDay = false;
    for (const auto& machine : model().FruitMachineModels) {
        if (!machine->config() || !player<DayChange>().HasBegunSince(machine->lastAsyncTime)) continue;
        if (model().UserLevel() >= machine->config()->activateneedplayerlevel())
            GenerateFruitMachineItems(*machine);
        machine->ResetPurchaseTime();
        isNewDay = true;
    }
    if (!isNewDay) return;
    const SaveScope scope(player().UserId());
    STORED_FRUIT_MACHINES.save(model());
    model().flagModel.badge.Set(BadgeID::HomeButton_FruitMachine_New);
    STORED_FLAGS.save(model());
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_FruitMachine_DayChanged, this));
}

void FruitMachineController::GenerateFruitMachineItems(FruitMachineModel& machine) {
    const bool isFirst = machine.PoolState() != FruitMachinePoolState::Normal;
    if (isFirst) machine.poolState = int32_t(FruitMachinePoolState::Default);
    auto& slots = model().MachineItems[machine.machineId];
    slots.clear();
    for (const int32_t item : PickRandomItems(GetEligibleItems(machine), isFirst))
        slots.push_back(
            std::make_shared<FruitMachineItemModel>(machine.machineId, int32_t(slots.size()), item));
}

std::vector<int32_t> FruitMachineController::GetEligibleItems(const FruitMachineModel& machine) const {
    const bool isFirst = machine.PoolState() != FruitMachinePoolState::Normal;
    const auto& pool = isFirst ? machine.config()->defaultrandomitemids() : machine.config()->randomitemids();
    std::vector<int32_t> items;
    for (const auto& entry : Column(pool)) {
        const auto* row = GetConfig<ItemConfig>(entry.value());
        if (row &&
            player<StoreOffers>().IsWithinReach(row->needstageid(), row->excludestageid(),
                                                row->limitplayerlevelmin(), row->limitplayerlevelmax()))
            items.push_back(entry.value());
    }
    return items;
}

// The first thing of a new machine's pool comes in any case, in the place of another one.
std::vector<int32_t> FruitMachineController::PickRandomItems(std::vector<int32_t> items,
                                                             bool hasSpecialItem) {
    const int32_t special = hasSpecialItem && !items.empty() ? items.front() : 0;
    if (special) items.erase(items.begin());
    std::vector<int32_t> picks;
    while (int32_t(picks.size()) < SLOTS && !items.empty()) {
        const auto drawn = items.begin() + StaticRandom::Next(int32_t(items.size()));
        picks.push_back(*drawn);
        items.erase(drawn);
    }
    if (special && !picks.empty()) picks[size_t(StaticRandom::Next(int32_t(picks.size())))] = special;
    return picks;
}

// ------------------------------------------------------------------------------------------------- the draws

void FruitMachineController::Draw(int32_t machineId) {
    if (!FindMachine(machineId)) return;
    player<GameActions>().Send(APIManager::Request_SteleDraw, marchlit::protobuf::SteleDrawRequest(),
                               [self = engine::Ref(this), machineId](const Response& response) {
                                   if (self && response.isSuccess) self->CollectSlotItem(machineId);
                               });
}

void FruitMachineController::CollectSlotItem(int32_t machineId) {
    const auto machine = FindMachine(machineId);
    if (!machine) return;
    if (model().MachineBagModels.size() >= BASKET_SIZE) return ShowTips("fruitMachine.interiam.packageFull");
    const CurrencyPriceModel price = GetFruitMachineCollectPrice(*machine);
    if (!player<Wallet>().AffordSpendCurrency(price)) return player<Wallet>().TellWhatIsMissing(price);
    const Slots slots = ListDrawable(machineId);
    const int place = DrawByWeight(ListWeights(slots));
    if (place < 0) return;

    const auto slot = slots[size_t(place)];
    const ItemConfig& item = *slot->RandomConfig();
    const bool needsRefill = int32_t(slots.size()) - 1 <= machine->config()->refreshneedrandomtermnum();
    bool isInBasket = false;
    {
        const SaveScope scope(player().UserId());
        player<Wallet>().SpendCurrency(price, true);
        machine->PurchaseMachine();
        slot->collectedRandom = true;
        if (needsRefill) GenerateFruitMachineItems(*machine);
        isInBasket = CollectMachineItem(item.itemtype(), item.itemid(), item.itemnum());
        STORED_FRUIT_MACHINES.save(model());
    }
    if (needsRefill)
        MessageCenter::SendMessage(TypableMessage(MessageType::Model_FruitMachine_NeedRefresh, this));
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_FruitMachine_CollectSuccess, this)
                                   .Add(Identifies::FRUIT_MACHINE_COLLECT_CONFIG, &item)
                                   .Add(Identifies::FRUIT_MACHINE_COLLECT_SLOT, slot->SlotId())
                                   .Add(Identifies::FRUIT_MACHINE_COLLECT_MACHINE_ID, machineId)
                                   .Add(Identifies::FRUIT_MACHINE_COLLECT_TO_INTERIM_BAG, isInBasket));
    BadgeRule::RefreshHome(BadgeID::HomeButton_FruitMachine_New);
    AnalyticsManager::LogEvent(GetDrawEvent(machineId), {{"times", std::to_string(machine->purchaseTime)}});
}

FruitMachineController::Slots FruitMachineController::ListDrawable(int32_t machineId) const {
    Slots slots = model().MachineItems[machineId];
    std::erase_if(slots, [](const auto& slot) { return !slot->CanBeDrawn(); });
    return slots;
}

bool FruitMachineController::CollectMachineItem(int32_t type, int32_t id, double count) {
    if (!GoesIntoBasket(type)) {
        player<Rewards>().CollectSingleReward(type, id,
                                              type == Type::CURRENCY_TYPE ? count : std::trunc(count));
        return false;
    }
    int32_t order = 0;
    for (const auto& entry : model().MachineBagModels) order = std::max(order, entry->bagOrder + 1);
    model().MachineBagModels.push_back(std::make_shared<FruitMachineBagModel>(
        DBFruitMachineBagModel{.bagOrder = order, .itemType = type, .itemCount = count, .itemId = id}));
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_FruitMachine_UpdateBagBadge, this));
    return true;
}

void FruitMachineController::CollecGuanteeAward(int32_t machineId) {
    const auto machine = FindMachine(machineId);
    if (!machine || machine->config()->guaranteeawardcondition().empty()) return;
    const int32_t need = machine->GetGuaranteeNeed();
    if (machine->rewardPoints < need)
        return Dialogs::Current().ShowTips(GetText("fruitMachine.guaranteeNeedPoint", need));
    const int32_t place = machine->GetNextGuaranteeAwardIndex();
    const int32_t type = Column(machine->config()->guaranteeawardtype()).Get(place);
    const int32_t id = Column(machine->config()->guaranteeawardid()).Get(place);
    const double count = Column(machine->config()->guaranteeawardnum()).Get(place);
    bool isInBasket = false;
    {
        const SaveScope scope(player().UserId());
        machine->CollectGuarantee();
        isInBasket = CollectMachineItem(type, id, count);
        STORED_FRUIT_MACHINES.save(model());
    }
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_FruitMachine_GuaranteeCollectSuccess)
                                   .Add(Identifies::FRUIT_MACHINE_COLLECT_ITEM_ID, id)
                                   .Add(Identifies::FRUIT_MACHINE_COLLECT_ITEM_TYPE, type)
                                   .Add(Identifies::FRUIT_MACHINE_COLLECT_ITEM_NUM, count)
                                   .Add(Identifies::FRUIT_MACHINE_COLLECT_TO_INTERIM_BAG, isInBasket));
}

void FruitMachineController::CollectBagItems() {
    int32_t roomForRunes = player<RuneController>().LeftPackageCapacity();
    int32_t roomForGear = player<GearController>().LeftGearPackageCapacity();
    bool areRunesLeft = false, isGearLeft = false;
    {
        const SaveScope scope(player().UserId());
        std::erase_if(model().MachineBagModels, [&](const auto& entry) {
            const bool isGear = entry->itemType == Type::GEAR_TYPE,
                       isRune = entry->itemType == Type::RUNE_TYPE;
            if ((isGear && roomForGear-- <= 0) || (isRune && roomForRunes-- <= 0)) {
                (isGear ? isGearLeft : areRunesLeft) = true;
                return false;
            }
            if (isGear) player<GearController>().ObtainGearModel(entry->itemId);
            if (isRune) player<RuneController>().ObtainRune(entry->itemId);
            return true;
        });
        player<GearController>().SaveAllGears();
        STORED_FRUIT_MACHINES.save(model());
    }
    std::string text = areRunesLeft ? GetText("fruitMachine.rune.packageFull") : "";
    if (isGearLeft) text += (text.empty() ? "" : "\n") + GetText("fruitMachine.gear.packageFull");
    if (!text.empty()) Dialogs::Current().ShowTips(text);
    player<GearStats>().CheckGearStatsData();
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_FruitMachine_ClearBagSuccess, this)
                                   .Add(Identifies::FRUIT_MACHINE_REWARD_ALL_COLLECTED, text.empty()));
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_FruitMachine_UpdateBagBadge, this));
}

}  // namespace game
