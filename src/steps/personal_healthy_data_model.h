#pragma once
#include "storage/rows/step_rows.h"

namespace Torvane::Game {
class PBPersonalHealthyDataModel;
}

namespace game {

// The player's body: what his steps burn, and his BMI, follow from it. Height and weight are kept in both
// units; setting one sets the other.
struct PersonalHealthyDataModel {
    static constexpr double CM_TO_FT = 0.0328084;
    static constexpr double KG_TO_LBS = 2.20462;
    enum Sex : int32_t { MALE = 1, FEMALE = 2 };

    // As of today: a man of 170 cm and 60 kg, until the player says otherwise.
    PersonalHealthyDataModel();
    explicit PersonalHealthyDataModel(const DBPersonalHealthyDataModel& row) : m_row(row) {}
    explicit PersonalHealthyDataModel(const Torvane::Game::PBPersonalHealthyDataModel& record);
    const DBPersonalHealthyDataModel& ToDBModel() const { return m_row; }
    Torvane::Game::PBPersonalHealthyDataModel ConvertToProtoBuffer() const;

    // The local day on which it was entered, see DateTime::FromBinary.
    int64_t Date() const { return m_row.Date; }
    int32_t Gender() const { return m_row.Gender; }
    double CM() const { return m_row.Cm; }
    double FT() const { return m_row.Ft; }
    double KG() const { return m_row.Kg; }
    double LBS() const { return m_row.LBS; }
    double BMI() const;

    void SetGender(int32_t gender) { m_row.Gender = gender; }
    void SetCM(double value);
    void SetFT(double value);
    void SetKG(double value);
    void SetLBS(double value);

    // Kilocalories.
    double GetCalorie(double steps) const { return steps / 100 / 60 * (KG() * 3.5); }

  private:
    DBPersonalHealthyDataModel m_row;
};

}  // namespace game
