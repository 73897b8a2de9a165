#include "app/date_time.h"

#include "app/date_time_util.h"
#include "app/localization_service.h"
#include "engine/base/virtual_device.h"

namespace game {
namespace {

constexpr const char* FULL = "yyyy-MM-dd HH:mm:ss.fff";

struct DateTimeTest : testing::Test {
    engine::VirtualDevice device;
    engine::DeviceScope scope{device};
};

struct ReadCase {
    const char* text;
    const char* read;  // empty when it can't be read
    const char* language = "English";
};

TEST_F(DateTimeTest, ReadsTheCommonStyles) {
    device.facts.timeZone = "Asia/Shanghai";
    const ReadCase CASES[] = {
        {"2021-03-05T14:07:09.123", "2021-03-05 14:07:09.123"},
        {"2021-03-05", "2021-03-05 00:00:00.000"},
        {"2021-3-5 4:07", "2021-03-05 04:07:00.000"},
        {"2021-03-05T14:07:09Z", "2021-03-05 22:07:09.000"},
        {"2021-03-05T14:07:09.1234567+02:30", "2021-03-05 19:37:09.123"},
        {"2021-03-05 14:07:09 -0500", "2021-03-06 03:07:09.000"},
        {"3/5/2021 2:07:09 PM", "2021-03-05 14:07:09.000"},
        {"3/5/2021 12:00:00 AM", "2021-03-05 00:00:00.000"},
        {"3/5/2021, 2:07:09\u202fPM", "2021-03-05 14:07:09.000"},
        {"05.03.2021 14:07:09", "2021-03-05 14:07:09.000", "German"},
        {"5/3/2021 下午2:07:09", "2021-03-05 14:07:09.000", "Chinese_Hant"},
        {"2021年3月5日 14:07", "2021-03-05 14:07:00.000", "Chinese_Hans"},
        {"25/3/2021", "2021-03-25 00:00:00.000"},
        {"Fri, 05 Mar 2021 14:07:09 GMT", "2021-03-05 22:07:09.000"},
        {"0001-01-01T00:00:00.000", "0001-01-01 00:00:00.000"},
        {"", ""},
        {"yesterday", ""},
        {"unknown 2021-03-05", ""},
        {"2021-02-30", ""},
        {"2021-03-05 25:00", ""},
        {"2021-03-05 14:", ""},
        {"14:07", ""},
        {"2021-03-05 14:07:09 1", ""},
        {"99999999999999999999-01-01", ""},
    };
    for (const ReadCase& c : CASES) {
        device.facts.systemLanguage = c.language;
        const auto read = DateTime::TryParse(c.text);
        EXPECT_EQ(read ? read->ToString(FULL) : "", c.read) << c.text;
    }
}

TEST_F(DateTimeTest, StoredFormComesBackUnchanged) {
    const DateTime date(2024, 2, 29, 23, 59, 58);
    EXPECT_EQ(DateTime::ParseOrMin(date.AddSeconds(0.987).ToString("yyyy-MM-ddTHH:mm:ss.fff")),
              date.AddSeconds(0.987));
    for (const char* zone : {"America/New_York", "Asia/Tokyo"}) {
        device.facts.timeZone = zone;
        for (const auto kind : {DateTimeKind::Unspecified, DateTimeKind::Utc, DateTimeKind::Local}) {
            const DateTime back = DateTime::FromBinary(date.WithKind(kind).ToBinary());
            EXPECT_EQ(back, date);
            EXPECT_EQ(back.Kind(), kind);
        }
    }
    EXPECT_EQ(DateTime::FromBinary(0), DateTime());
}

TEST_F(DateTimeTest, LocalTimeFollowsTheZoneWithItsSummerTime) {
    device.facts.timeZone = "Europe/Berlin";
    const DateTime winter(2021, 1, 10, 23, 30, 0, DateTimeKind::Utc);
    const DateTime summer(2021, 7, 10, 23, 30, 0, DateTimeKind::Utc);
    EXPECT_EQ(winter.ToLocalTime().ToString(FULL), "2021-01-11 00:30:00.000");
    EXPECT_EQ(summer.ToLocalTime().ToString(FULL), "2021-07-11 01:30:00.000");
    EXPECT_EQ(summer.ToLocalTime().ToUniversalTime(), summer);
    EXPECT_EQ(summer.ToUniversalTime(), summer);
    EXPECT_EQ(DateTime().ToUniversalTime(), DateTime()) << "stops at the start of time";
}

TEST_F(DateTimeTest, Formats) {
    const DateTime evening(2021, 3, 5, 0, 7, 9);
    EXPECT_EQ(evening.ToString("yyyy/MM/dd H:mm:ss"), "2021/03/05 0:07:09");
    EXPECT_EQ(evening.ToString("dddd hh:mm"), "Friday 12:07");
    EXPECT_EQ(evening.ToString("dddd hh:mm", "ja-JP"), "金曜日 12:07");
    EXPECT_EQ(evening.ToString("d MMM yy, h tt"), "5 Mar 21, 12 AM");
    EXPECT_EQ(evening.ToShortDateString(), "3/5/2021");
    device.facts.systemLanguage = "German";
    EXPECT_EQ(evening.ToShortDateString(), "5.3.2021");
    LocalizationService::Instance().SetLanguage(LanguageInfo::Chinese_Hant);
    EXPECT_EQ(evening.ToShortDateString(), "2021/3/5")
        << "as the player has chosen, whatever his phone speaks";
    device.facts.systemLanguage = "Japanese";
    LocalizationService::Instance().SetLanguage(LanguageInfo::English);
    EXPECT_EQ(evening.ToShortDateString(), "3/5/2021");
}

TEST_F(DateTimeTest, ArithmeticStopsAtTheEnds) {
    EXPECT_EQ(DateTime().AddDays(-1), DateTime());
    EXPECT_EQ(DateTime(2021, 1, 1).AddDays(1e300).Year(), 9999);
    EXPECT_EQ(DateTime(2021, 1, 31).AddMonths(1), DateTime(2021, 2, 28));
    EXPECT_EQ(DateTime(2021, 13, 1), DateTime());
}

TEST_F(DateTimeTest, WeeksBeginOnMonday) {
    const DateTime monday(2021, 3, 1);
    EXPECT_EQ(DateTimeUtil::StartOfWeek(DateTime(2021, 3, 7, 15, 0, 0)), monday);
    EXPECT_EQ(DateTimeUtil::StartOfWeek(monday), monday);
    const DateTime wednesday(2021, 3, 3, 12, 0, 0);
    EXPECT_TRUE(DateTimeUtil::IsSameWeekWith(wednesday, DateTime(2021, 3, 7, 23, 59, 59)));
    EXPECT_FALSE(DateTimeUtil::IsSameWeekWith(wednesday, DateTime(2021, 3, 8)));
    EXPECT_EQ(DateTimeUtil::EndOfDay(wednesday).ToString("dd HH:mm:ss.fffffff"), "03 23:59:59.9999999");
}

TEST_F(DateTimeTest, UnixTimeAndConfiguredDates) {
    device.facts.timeZone = "Asia/Tokyo";
    EXPECT_EQ(DateTimeUtil::ToUnixTimestamp(DateTime(1970, 1, 1, 0, 0, 1, DateTimeKind::Utc)), 1.0);
    EXPECT_EQ(DateTimeUtil::ToUnixTimestamp(DateTime(1970, 1, 1, 9, 0, 1)), 1.0);
    EXPECT_EQ(DateTimeUtil::UnixTimeStampToDateTimeUTC(1.5).ToString(FULL), "1970-01-01 00:00:01.500");
    EXPECT_EQ(DateTimeUtil::UnixTimeStampToDateTime(1.5).Hour(), 9);
    EXPECT_EQ(DateTimeUtil::ParseToLocalDate("2021-03-05 09:00"), DateTime(2021, 3, 5));
    EXPECT_EQ(DateTimeUtil::ToDayString(DateTime(2021, 3, 5, 23, 0, 0)), "2021-03-05");
}

}  // namespace
}  // namespace game
