#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Torvane::Game {
class PBGearBar;
}

namespace game {

struct GearModel;

// The six places for gear that a hero has. They open one by one as he grows, and never close again. Places
// count from 1, as in PBGearFieldConfig; what doesn't exist is locked and empty.
class GearBar {
  public:
    static constexpr int32_t MAX_GEARBAR_SLOT = 6;
    using Piece = std::shared_ptr<GearModel>;

    GearBar() = default;
    // Takes what fits; whoever must know whether all of it did asks IsValid first.
    explicit GearBar(const Torvane::Game::PBGearBar& record);
    Torvane::Game::PBGearBar ConvertToProtoBuffer() const;
    // Whether a record from outside holds six places, each with a piece or the sign for none.
    static bool IsValid(const Torvane::Game::PBGearBar& record);
    // The form of older files and players, which has no lengths. Nothing when the bytes end too early.
    static std::optional<GearBar> ParseFromOldByteArray(std::string_view bytes);

    // The piece in an open place.
    Piece operator[](int32_t location) const;
    // Puts a piece, or nothing, into an open place. A locked one refuses and says so on the bus.
    bool Set(int32_t location, Piece gear);

    bool CheckLocationUnlock(int32_t location) const { return IsPlace(location) && At(location).isOpen; }
    bool CheckLocationPlaced(int32_t location) const { return IsPlace(location) && At(location).gear; }
    void UnlockSlot(int32_t location);
    // Opened, and not looked at since.
    bool IsNewSlot(int32_t location) const { return IsPlace(location) && At(location).isNew; }
    void ClearNewSlot(int32_t location);

    // --- among all that he wears
    Piece FindGearModel(const std::string& instanceId) const;
    int32_t FindGearNum(int32_t configId) const;
    bool IsGearWeared(const GearModel* gear) const;
    // The different pieces of a set.
    std::vector<int32_t> GetAllSuitGearIds(int32_t suitId) const;
    // Takes out the pieces that the tables no longer know.
    std::vector<Piece> RemoveUnknownGears();

  private:
    struct Place {
        Piece gear;
        bool isOpen = false;
        bool isNew = false;
    };
    static bool IsPlace(int32_t location) { return location >= 1 && location <= MAX_GEARBAR_SLOT; }
    Place& At(int32_t location) { return m_places[size_t(location - 1)]; }
    const Place& At(int32_t location) const { return m_places[size_t(location - 1)]; }
    uint32_t GetNewFlags() const;
    void SetNewFlags(uint32_t flags);

    std::array<Place, MAX_GEARBAR_SLOT> m_places;
};

}  // namespace game
