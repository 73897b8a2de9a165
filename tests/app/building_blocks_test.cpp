#include "app/combined_routine.h"
#include "app/component_singleton.h"
#include "app/letters.h"
#include "app/table.h"

namespace game {
namespace {

engine::Routine Steps(int count) {
    for (int i = 0; i < count; ++i) co_await engine::NextFrame();
}

TEST(CombinedRoutine, RunsUntilTheSlowestEnds) {
    CombinedRoutine combined({[] { return Steps(3); }, [] { return Steps(5); }});
    for (int i = 0; i < 5; ++i) EXPECT_TRUE(combined.Step()) << i;
    EXPECT_FALSE(combined.Step());
    EXPECT_EQ(combined.Current(), 8);
    EXPECT_FALSE(CombinedRoutine({}).Step());
}

TEST(Table, KeepsItsCellsRowAfterRow) {
    Table<int> table(3);
    for (int cell = 0; cell < 6; ++cell) table.AddCell(cell);
    EXPECT_EQ(table.Row(), 3) << "the next row is begun";
    EXPECT_EQ(table.At(2, 1), 5);
    table.RemoveRow(0);
    EXPECT_EQ(table.At(0, 0), 3);
    table.RemoveColumn(1);
    EXPECT_EQ(table.At(1, 0), 5);
}

class Service : public ComponentSingleton<Service> {
  public:
    static constexpr std::string_view FULL_NAME = "game.Service";
    void Init() override { ++inits; }
    int inits = 0;
};

TEST(ComponentSingleton, ExistsOnceUntilTheAppQuits) {
    engine::Engine engine;
    Service* service = Service::Instance();
    EXPECT_EQ(Service::Instance(), service);
    EXPECT_EQ(service->inits, 1);
    EXPECT_EQ(engine.GetScene().Find("_Instance of game.Service"), &service->GetNode());
    engine.GetScene().QuitApp();
    EXPECT_FALSE(Service::HasInstance());
}

TEST(LettersTest, ANameFromOutsideFitsIntoItsLine) {
    std::string piledUp = "Z";
    for (int i = 0; i < 500; ++i) piledUp += "\xCC\x80";
    for (const auto& [told, read] :
         {std::pair<std::string, std::string>{"Mira", "Mira"},
          {"A guild whose name never ends", "A guild wh"},
          {"two\nlines\xE2\x80\xA8", "two lines"},
          {"\xE2\x80\xAEkcab", "kcab"},
          {"👨‍👩‍👧‍👦 und ich", "👨‍👩‍👧‍👦 und ich"}})
        EXPECT_EQ(ReadName(told, 10), read);
    EXPECT_LT(ReadName(piledUp, 10).size(), 250u);
}

}  // namespace
}  // namespace game
