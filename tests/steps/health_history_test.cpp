#include "home/door.h"
#include "tests/steps/steps_fixture.h"
#include "tests/ui/pages_fixture.h"
#include "ui/alerts/alert_tag_identifies.h"

namespace game {
namespace {

class HealthHistoryTest : public PagesFixture<StepsFixture> {
  protected:
    // The days of the chart whose names are red.
    std::string ListRedDays() const {
        std::string days;
        for (const auto& row : history.Find("content/bottom/chart/picker")->GetChildren()) {
            const auto* date = row->Find<engine::Text>("text_content/date");
            if (date && row->IsActive() && date->GetColor() != engine::Color{255, 255, 255, 255})
                days += date->GetText() + " ";
        }
        return days;
    }

    const PageOnScreen history = PageOnScreen::PopUp(engine, AlertTagIdentifies::HEALTH_HISTORY);
};

TEST_F(HealthHistoryTest, EachDayHasItsStepsAndWeekendsAreRed) {
    for (const char* day : {"2021-02-26", "2021-02-27", "2021-02-28", "2021-03-01", "2021-03-05"})
        player<StepDays>().CopyStepActivityToAllStepActivities(AddDay(day, 5000));
    Door::Enter(Place::StepHistory);
    history.Rest(50);
    EXPECT_EQ(history.Read("content/top/count"), "5,000");
    EXPECT_EQ(ListRedDays(), "27 28 ") << "Saturday and Sunday";
}

}  // namespace
}  // namespace game
