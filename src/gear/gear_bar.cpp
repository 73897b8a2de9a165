#include "gear/gear_bar.h"

#include <algorithm>

#include "app/message_center.h"
#include "gear/gear_model.h"
#include "proto/gear_records.pb.h"

namespace game {
namespace {

constexpr size_t ID_SIZE = 16;
constexpr size_t FLAGS_SIZE = 4;

bool IsNoPiece(std::string_view id) {
    return std::ranges::all_of(id, [](char byte) { return byte == 0; });
}

}  // namespace

GearBar::GearBar(const Torvane::Game::PBGearBar& record) {
    for (int i = 0; i < MAX_GEARBAR_SLOT; ++i) {
        Place& place = m_places[size_t(i)];
        place.isOpen = i < record.slotunlocked_size() && record.slotunlocked(i);
        if (i < record.gears_size() && record.gears(i).id().size() == ID_SIZE &&
            !IsNoPiece(record.gears(i).id()))
            place.gear = std::make_shared<GearModel>(record.gears(i));
    }
    SetNewFlags(uint32_t(record.flags()));
}

bool GearBar::IsValid(const Torvane::Game::PBGearBar& record) {
    return record.slotunlocked_size() == MAX_GEARBAR_SLOT && record.gears_size() == MAX_GEARBAR_SLOT &&
           std::ranges::all_of(record.gears(), [](const auto& gear) { return gear.id().size() == ID_SIZE; });
}

Torvane::Game::PBGearBar GearBar::ConvertToProtoBuffer() const {
    Torvane::Game::PBGearBar record;
    for (const Place& place : m_places) {
        record.add_slotunlocked(place.isOpen);
        *record.add_gears() = (place.gear ? *place.gear : GearModel()).ConvertToProtoBuffer();
    }
    record.set_flags(int32_t(GetNewFlags()));
    return record;
}

std::optional<GearBar> GearBar::ParseFromOldByteArray(std::string_view bytes) {
    GearBar bar;
    for (Place& place : bar.m_places) {
        if (bytes.size() < 1 + ID_SIZE) return std::nullopt;
        place.isOpen = bytes[0] != 0;
        bytes.remove_prefix(1);
        if (IsNoPiece(bytes.substr(0, ID_SIZE))) {
            bytes.remove_prefix(ID_SIZE);
            continue;
        }
        if (bytes.size() < GearModel::OLD_SIZE) return std::nullopt;
        place.gear = std::make_shared<GearModel>(GearModel::FromOldBytes(bytes));
        bytes.remove_prefix(GearModel::OLD_SIZE);
    }
    if (bytes.size() < FLAGS_SIZE) return std::nullopt;
    bar.SetNewFlags(uint8_t(bytes[0]));  // there are only six flags
    return bar;
}

GearBar::Piece GearBar::operator[](int32_t location) const {
    return CheckLocationUnlock(location) ? At(location).gear : nullptr;
}

bool GearBar::Set(int32_t location, Piece gear) {
    if (!CheckLocationUnlock(location)) {
        MessageCenter::SendMessage(TypableMessage(MessageType::Model_GearBarSlot_Is_Locked, this));
        return false;
    }
    At(location).gear = std::move(gear);
    return true;
}

void GearBar::UnlockSlot(int32_t location) {
    if (IsPlace(location)) At(location).isOpen = At(location).isNew = true;
}

void GearBar::ClearNewSlot(int32_t location) {
    if (IsPlace(location)) At(location).isNew = false;
}

GearBar::Piece GearBar::FindGearModel(const std::string& instanceId) const {
    for (const Place& place : m_places)
        if (place.gear && place.gear->InstanceID == instanceId) return place.gear;
    return nullptr;
}

int32_t GearBar::FindGearNum(int32_t configId) const {
    return int32_t(std::ranges::count_if(
        m_places, [&](const Place& place) { return place.gear && place.gear->Id == configId; }));
}

bool GearBar::IsGearWeared(const GearModel* gear) const {
    return gear && FindGearModel(gear->InstanceID) != nullptr;
}

std::vector<int32_t> GearBar::GetAllSuitGearIds(int32_t suitId) const {
    std::vector<int32_t> ids;
    for (const Place& place : m_places)
        if (place.gear && place.gear->SetId == suitId && !std::ranges::count(ids, place.gear->Id))
            ids.push_back(place.gear->Id);
    return ids;
}

std::vector<GearBar::Piece> GearBar::RemoveUnknownGears() {
    std::vector<Piece> removed;
    for (Place& place : m_places)
        if (place.gear && !place.gear->IsKnown()) removed.push_back(std::exchange(place.gear, nullptr));
    return removed;
}

uint32_t GearBar::GetNewFlags() const {
    uint32_t flags = 0;
    for (size_t i = 0; i < m_places.size(); ++i) flags |= uint32_t(m_places[i].isNew) << i;
    return flags;
}

void GearBar::SetNewFlags(uint32_t flags) {
    for (size_t i = 0; i < m_places.size(); ++i) m_places[i].isNew = (flags >> i) & 1;
}

}  // namespace game
