#include "steps/personal_healthy_data_model.h"

#include "app/date_time.h"
#include "proto/health_records.pb.h"

namespace game {

using Torvane::Game::PBPersonalHealthyDataModel;

PersonalHealthyDataModel::PersonalHealthyDataModel() {
    m_row.Date = DateTime::Now().Date().ToBinary();
    m_row.Gender = MALE;
    SetCM(170);
    SetKG(60);
}

// The record holds neither feet nor pounds.
PersonalHealthyDataModel::PersonalHealthyDataModel(const PBPersonalHealthyDataModel& record) {
    m_row.Date = record.date();
    m_row.Gender = record.gender();
    SetCM(record.cm());
    SetKG(record.kg());
}

PBPersonalHealthyDataModel PersonalHealthyDataModel::ConvertToProtoBuffer() const {
    PBPersonalHealthyDataModel record;
    record.set_date(Date());
    record.set_gender(Gender());
    record.set_cm(CM());
    record.set_kg(KG());
    return record;
}

double PersonalHealthyDataModel::BMI() const { return CM() > 0 ? KG() / (CM() / 100) / (CM() / 100) : 0; }

void PersonalHealthyDataModel::SetCM(double value) {
    m_row.Cm = value;
    m_row.Ft = value * CM_TO_FT;
}

void PersonalHealthyDataModel::SetFT(double value) {
    m_row.Ft = value;
    m_row.Cm = value / CM_TO_FT;
}

void PersonalHealthyDataModel::SetKG(double value) {
    m_row.Kg = value;
    m_row.LBS = value * KG_TO_LBS;
}

void PersonalHealthyDataModel::SetLBS(double value) {
    m_row.LBS = value;
    m_row.Kg = value / KG_TO_LBS;
}

}  // namespace game
