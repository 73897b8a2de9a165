#pragma once
#include <string>

#include "app/date_time.h"
#include "app/language_info.h"
#include "storage/rows/app_rows.h"

namespace game {

enum class RateGameOptions { None = 0, EnjoyGame = 1, NotEnjoyGame = 2, RateGame = 3, Feedback = 4 };

// What the installation remembers, whoever plays: the id of the installation, who is signed in on which
// server, the language, the consent. What is stored is the row itself; the members below are for this run
// only.
class AppModel {
  public:
    explicit AppModel(DBAppModel stored) : row(std::move(stored)) {}

    DBAppModel row;

    // English when the stored code belongs to no language.
    LanguageInfo currentLanguageInfo() const {
        return LanguageInfo::GetLanguageInfoByAbbreviation(row.CurrentLanguageAbbreviation);
    }
    void SetCurrentLanguageInfo(LanguageInfo language) {
        row.CurrentLanguageAbbreviation = language.Abbreviation;
    }

    // The server's time at the end of the very first login; the empty date before it.
    DateTime serverTimeUTCWhenLoginFinished() const;
    void SetServerTimeUTCWhenLoginFinished(DateTime utc);
    DateTime RateGameAlertLastShowTime() const;  // in local time
    void SetRateGameAlertLastShowTime(DateTime time);
    DateTime attAlertPageDisplayTime() const {
        return DateTime(row.attAlertPageDisplayTime, DateTimeKind::Utc);
    }
    void SetAttAlertPageDisplayTime(DateTime utc) { row.attAlertPageDisplayTime = utc.Ticks(); }
    RateGameOptions RateGameOption() const { return RateGameOptions(row.RateGameOption); }

    // The row to store; a language is always in it.
    DBAppModel ToDB();

    // The server's time as the last login told it.
    DateTime timeUTC() const { return m_timeUTC; }
    void SetTimeUTC(DateTime utc);

    double timeWhenWhenBackIntoBackground = 0;  // Unix seconds; 0 until the first pause
    DateTime dateTimeWhenBackIntoBackground;
    bool checkAtt = true;

  private:
    DateTime m_timeUTC;
};

// An account that has signed in on this device.
struct MemberModel {
    std::string userID;
    std::string serverID;
    std::string token;

    DBMemberModel ToDB() const { return {userID, serverID, token}; }
};

}  // namespace game
