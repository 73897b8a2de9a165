#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "player/user_context.h"

namespace game {

struct HeroModel;
struct PublicTeam;
struct RuneModel;

// The player's runes: the bag, and the slots of his heroes. Slots count from 1.
class RuneController : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using Rune = std::shared_ptr<RuneModel>;
    using Runes = std::vector<Rune>;

    // Its step of the login: mines, and what runes give to heroes.
    void Init();

    // --- the bag. What heroes wear takes no room in it
    int32_t GetMaxRunePackageCount() const;
    bool IsPackageFull() const { return LeftPackageCapacity() <= 0; }
    bool IsAddableIntoPackage(int32_t addCount) const { return addCount <= LeftPackageCapacity(); }
    int32_t LeftPackageCapacity() const;  // below 0 when there are too many
    // Adds a new rune to the bag, even to a full one, and saves it. Nothing when there is no such rune.
    RuneModel* ObtainRune(int32_t runeId);
    // On a hero or in the bag; nothing when he hasn't got it.
    Rune GetRuneModelByUUID(const std::string& uuid) const;

    // --- heroes' slots
    bool GetHeroRuneFieldOpenState(const std::string& heroUUID, int32_t slotIndex) const;
    // One of his open slots is free, and a rune in the bag fits it.
    bool IsRuneWaiting(const std::string& heroUUID) const;
    // What can be chosen for a slot: the rune that is in it, then all that fit from the bag.
    Runes GetAllChoiceableRuneModels(const std::string& equipingRuneUUID, int32_t slotIndex,
                                     const std::string& heroUUID) const;
    // Some runes can't be worn together. The one that is to be replaced doesn't count.
    bool CheckEquipable(const RuneModel& rune, const std::string& replacedRuneUUID,
                        const std::string& heroUUID) const;
    // These ask the server first.
    void EquipRune(const RuneModel& rune, const std::string& heroUUID, int32_t slotIndex);
    void TakeOffRune(const RuneModel& rune, const std::string& heroUUID);
    void ReplaceEquipRune(const RuneModel& source, const RuneModel& target, const std::string& heroUUID,
                          int32_t slotIndex);

    // --- what they do
    Runes GetHeroEquipingRuneModels(const std::string& heroUUID) const;
    void UpdateUserHeroRuneProperties(HeroModel& hero) const;
    // The same for a hero of another player's team.
    static Runes GetHeroEquipingRuneModels(const PublicTeam& team, const std::string& heroUUID);
    static void UpdateSocialHeroRuneProperties(const PublicTeam& team, HeroModel& hero);
    // Gives any hero what these runes do, in place of what he had from others.
    static void UpdateHeroRuneProperties(HeroModel& hero, const Runes& runes);

  private:
    bool Fits(const RuneModel& rune, const std::string& heroUUID, int32_t slotIndex) const;
    Rune FindInPackage(const std::string& uuid) const;
    // What the hero wears and the rune can't bear beside itself.
    Rune FindRival(const RuneModel& rune, const std::string& replacedRuneUUID,
                   const std::string& heroUUID) const;
    Rune FindInSlot(const std::string& heroUUID, int32_t slotIndex) const;
    bool CheckOrTell(const RuneModel& rune, const std::string& replacedRuneUUID,
                     const std::string& heroUUID) const;
    void AskServer(std::function<void()> onAllowed);
    void HandleEquip(const std::string& runeId, const std::string& heroId, int32_t slotIndex);
    void HandleTakeOff(const std::string& runeId, const std::string& heroId);
    void HandleReplace(const std::string& sourceId, const std::string& targetId, const std::string& heroId,
                       int32_t slotIndex);
    void PutOn(const Rune& rune, const std::string& heroId, int32_t slotIndex);
    void PutIntoPackage(const Rune& rune);
};

}  // namespace game
