/*
 * Ties a component to the parts of its template, to messages and to timers. Parts are looked up
 * anew at each call, by their path below GetPartsRoot. Listen and Repeat register a handler and at
 * once leave its removal with UntilHidden; BeforeDeactivate runs these removals when the component
 * is hidden. That is why they belong in OnActivate, to be set up again at each showing.
 */
#include "ui/base_component.h"

#include "app/message_center.h"
#include "app/timer_manager.h"
#include "engine/base/log.h"
#include "engine/ui/text.h"
#include "ui/buttons/button_com.h"
#include "ui/buttons/common_button.h"

namespace game {
namespace {

// Makes this the only thing that a touch on the button does.
bool SetClick(engine::Node& node, const engine::Delegate<void()>& action) {
    // A node that carries both kinds of button is bound through its ButtonCom.
    auto* button = node.Get<ButtonCom>();
    auto* withPrice = button ? nullptr : node.Get<CommonButton>();
    if (!button && !withPrice) return false;
    if (withPrice) withPrice->Init();
    engine::Event<>& clicks = button ? button->GetOnClick() : withPrice->OnClick();
    // Drops everyone's listeners, so binding again at each activation still leaves one action. An
    // empty action leaves the button without any.
    clicks.RemoveAll();
    if (action) clicks.Add(action);
    return true;
}

}  // namespace

// The list is taken first: whoever is hidden may be shown again by what this leads to.
void BaseComponent::BeforeDeactivate() {
    // An undo may add to m_undo, which could move the vector under a loop that walks it. Such an
    // entry lands in the emptied list and waits for the next hiding.
    for (const auto& undo : std::exchange(m_undo, {})) undo();
}

engine::Node* BaseComponent::FindPart(std::string_view path) const {
    engine::Node* part = GetPartsRoot().Find(path);
    if (!part) LogMissingPart(path);
    return part;
}

void BaseComponent::SetText(std::string_view path, const std::string& text) {
    engine::Node* part = GetPartsRoot().Find(path);
    if (!part) return;
    if (auto* line = part->Get<engine::Text>())
        line->SetText(text);
    else if (auto* button = part->Get<CommonButton>())
        button->SetLabel(text);
}

void BaseComponent::ShowPart(std::string_view path, bool isShown) {
    if (engine::Node* part = GetPartsRoot().Find(path)) part->SetActive(isShown);
}

void BaseComponent::BindClick(std::string_view path, const engine::Delegate<void()>& action) {
    engine::Node* part = GetPartsRoot().Find(path);
    // The same warning covers a part that exists but carries neither kind of button.
    if (!part || !SetClick(*part, action)) LogMissingPart(path);
}

// Without a button on its own node this does nothing, and logs nothing.
void BaseComponent::BindClick(const engine::Delegate<void()>& action) { SetClick(GetNode(), action); }

void BaseComponent::Listen(MessageType type, const engine::Delegate<void(Message&)>& handler) {
    MessageCenter::AddListener(type, handler);
    // Keeps a copy of the handler, since the removal has to name the same type and handler as the
    // registration.
    UntilHidden([type, handler] { MessageCenter::RemoveListener(type, handler); });
}

void BaseComponent::Repeat(double milliseconds, const engine::Delegate<void(int)>& handler) {
    constexpr int ANY = -1;
    TimerManager::AddListener(handler, ANY, milliseconds);
    UntilHidden([handler] { TimerManager::RemoveListener(handler, ANY); });
}

void BaseComponent::LogMissingPart(std::string_view path) const {
    engine::LogWarning(fmt::format("{} has no {}", GetNode().GetPath(), path));
}

}  // namespace game
