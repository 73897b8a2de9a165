#include "app/app_model.h"

#include "app/app_clock.h"
#include "app/date_time_util.h"

namespace game {

DateTime AppModel::serverTimeUTCWhenLoginFinished() const {
    const int64_t seconds = row.serverTimeUTCWhenLoginFinished;
    return seconds == 0 ? DateTime() : DateTimeUtil::UnixTimeStampToDateTimeUTC(double(seconds));
}

void AppModel::SetServerTimeUTCWhenLoginFinished(DateTime utc) {
    row.serverTimeUTCWhenLoginFinished = int64_t(DateTimeUtil::ToUnixTimestamp(utc));
}

DateTime AppModel::RateGameAlertLastShowTime() const {
    return DateTimeUtil::UnixTimeStampToDateTime(double(row.RateGameAlertLastShowTime));
}

void AppModel::SetRateGameAlertLastShowTime(DateTime time) {
    row.RateGameAlertLastShowTime = int64_t(DateTimeUtil::ToUnixTimestamp(time));
}

DBAppModel AppModel::ToDB() {
    if (row.CurrentLanguageAbbreviation.empty()) SetCurrentLanguageInfo(LanguageInfo::English);
    return row;
}

void AppModel::SetTimeUTC(DateTime utc) {
    m_timeUTC = utc;
    AppClock::SetServerTime(utc);
}

}  // namespace game
