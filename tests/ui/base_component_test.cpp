/*
 * Checks that whatever a component subscribes to, repeats or binds while active ends when it is
 * hidden and comes back exactly once when it is shown. Listener registers everything in
 * OnActivate, and its handlers append words to one string, so a lost or doubled registration shows
 * up as a missing or repeated word. The tests drive messages, timer and clicks by hand and compare
 * that string.
 */
#include "ui/base_component.h"

#include "app/timer_manager.h"
#include "engine/scene/component_type.h"
#include "engine/scene/template.h"
#include "engine/ui/icon_text.h"
#include "engine/ui/text.h"
#include "tests/ui/page_fixture.h"
#include "ui/buttons/button_com.h"
#include "ui/buttons/common_button.h"

namespace game {
namespace {

// Notes what it hears. A careless one: it hands no hook on to its base.
class Listener : public BaseComponent {
  public:
    void OnActivate() override {
        // One handler serves two messages, and Day_Changed has two handlers. They run in the order
        // of registration, which gives "Day_Changed day ".
        Listen<&Listener::OnTold>(MessageType::Day_Changed, MessageType::Pass_Reset);
        Listen<&Listener::OnNothing>(MessageType::Day_Changed);
        Repeat<&Listener::OnTick>(1000);
        Listen<&Listener::OnNumber>(numbers);
        BindClick("plain", [this] { heard += "plain "; });
        BindClick("priced", [this] { heard += "priced "; });
        BindClick([this] { heard += "own "; });
        SetText("plain/Text", "Go");
        SetText("priced", "Buy");
    }
    void OnDeactivate() override { MessageCenter::SendMessage(TypableMessage(MessageType::Pass_Reset)); }

    engine::Event<int> numbers;
    std::string heard;

  private:
    void OnTold(Message& message) { heard += std::string(message.Name) + " "; }
    void OnNothing() { heard += "day "; }
    void OnTick() { heard += "tick "; }
    void OnNumber(int number) { heard += std::to_string(number) + " "; }
};
// Registered during static initialisation, so the tag <Listener/> is known before the test parses
// its template.
const engine::RegisterComponent s_listener = engine::ComponentFields<Listener>("Listener");

class BaseComponentTest : public PagesTest {};

TEST_F(BaseComponentTest, WhatItHearsAndBindsEndsWhenItIsHidden) {
    const auto parsed = engine::Template::Parse("Listener.prefab", R"(<Node><Listener/><Image/><ButtonCom/>
        <Node name="plain"><Image/><ButtonCom/><Node name="Text"><Text/></Node></Node>
        <Node name="priced" size="200 100"><CommonButton/></Node></Node>)");
    TimerManager::StartTimer(1);
    engine::Node* node = (*parsed)->Instantiate();
    auto* listener = node->Get<Listener>();
    // Clears the notes first, so each call returns only what this one round of message and timer
    // adds.
    const auto hear = [&] {
        listener->heard.clear();
        MessageCenter::SendMessage(TypableMessage(MessageType::Day_Changed));
        TimerManager::Update();
        TimerManager::OnTimerEvent();
        return listener->heard;
    };
    const std::string all = hear();
    EXPECT_EQ(all, "Day_Changed day tick ");
    node->SetActive(false);
    EXPECT_EQ(hear(), "") << "not even its own last word";
    node->SetActive(true);
    // Activation has now run twice. A registration left from the first time would add a second
    // "day " or "tick ".
    EXPECT_EQ(hear(), all) << "each once";

    listener->heard.clear();
    listener->numbers.Invoke(7);
    Click(node->Find<ButtonCom>("plain"));
    Click(node->Find<CommonButton>("priced")->priceButton());
    Click(node->Get<ButtonCom>());
    EXPECT_EQ(listener->heard, "7 plain priced own ");
    EXPECT_EQ(node->Find<engine::Text>("plain/Text")->GetText(), "Go");
    // Only a part is compared, since SetText was given the button's path and not that of a text.
    EXPECT_THAT(node->Find<CommonButton>("priced")->priceText()->GetText(), testing::HasSubstr("Buy"));
}

}  // namespace
}  // namespace game
