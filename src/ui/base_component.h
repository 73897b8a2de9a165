#pragma once
#include <concepts>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "app/message_type.h"
#include "engine/base/event.h"
#include "engine/scene/component.h"
#include "engine/scene/node.h"

namespace game {

class Message;

// The root of all our own components: short names for the parts of the scene object that carries them.
class CacheableComponent : public engine::Component {
  public:
    engine::Node* sceneObject() const { return &GetNode(); }
    engine::Node* transform() const { return &GetNode(); }
    // Nothing for an object of the world, which has no rectangle.
    engine::Node* rectTransform() const { return GetNode().HasRect() ? &GetNode() : nullptr; }

    virtual void Release() {}
};

// The base of everything that shows something. It reaches the parts of its template by their paths, and hears
// what happens for as long as it is shown:
//
//   void OnActivate() override {
//       Listen<&Bag::Reload>(MessageType::View_GearSellCompleted, MessageType::Model_User_LevelUp);
//       Repeat<&Bag::ShowTimeLeft>(1000);
//       BindClick("sell", [this] { Sell(); });
//       SetText("sell", GetText("bag.sell"));
//   }
//
// None of that needs to be undone. FindPart logs a missing part; SetText and ShowPart pass over it, since
// templates that share a view may leave parts out.
class BaseComponent : public CacheableComponent {
  public:
    void BeforeDeactivate() final;

  protected:
    // Where the paths of the parts begin.
    virtual engine::Node& GetPartsRoot() const { return GetNode(); }

    engine::Node* FindPart(std::string_view path) const;
    template <class T>
    T* FindPart(std::string_view path) const {
        T* part = GetPartsRoot().template Find<T>(path);
        if (!part) LogMissingPart(path);
        return part;
    }
    // On a text, or on a CommonButton.
    void SetText(std::string_view path, const std::string& text);
    void ShowPart(std::string_view path, bool isShown);
    // Lets a touch on the button at this path do that, and nothing else. Without a path it is the button that
    // carries this component.
    void BindClick(std::string_view path, const engine::Delegate<void()>& action);
    void BindClick(const engine::Delegate<void()>& action);
    // The same for any other event of a part that only this listens to, such as what is written in a field.
    template <class... Args>
    static void Bind(engine::Event<Args...>& event,
                     const std::type_identity_t<engine::Delegate<void(Args...)>>& action) {
        event.RemoveAll();
        event.Add(action);
    }

    // Calls a function of this class at each of these messages until this is hidden. It takes the message, or
    // nothing.
    template <auto Handler, std::same_as<MessageType>... Types>
    void Listen(Types... types) {
        for (const MessageType type : {types...}) Listen(type, ToHandler<Handler, Message&>());
    }
    void Listen(MessageType type, const engine::Delegate<void(Message&)>& handler);
    // The same for an event of a part that lives as long as this. However often it is called, the function is
    // called once.
    template <auto Handler, class... Args>
    void Listen(engine::Event<Args...>& event) {
        const auto handler = ToHandler<Handler, Args...>();
        event.Remove(handler);
        event.Add(handler);
    }
    // Calls a function of this class every so often until this is hidden.
    template <auto Handler>
    void Repeat(double milliseconds) {
        Repeat(milliseconds, ToHandler<Handler, int>());
    }
    // Does this when it is next hidden.
    void UntilHidden(std::function<void()> undo) { m_undo.push_back(std::move(undo)); }

  private:
    template <class R, class View, class... Taken>
    static View* OwnerOf(R (View::*)(Taken...));

    // Leaves out what the function has no use for.
    template <auto Handler, class View, class... Args>
    static void Call(View* view, Args... args) {
        if constexpr (std::is_invocable_v<decltype(Handler), View*, Args...>)
            (view->*Handler)(std::forward<Args>(args)...);
        else
            (view->*Handler)();
    }
    template <auto Handler, class... Args>
    engine::Delegate<void(Args...)> ToHandler() {
        using View = std::remove_pointer_t<decltype(OwnerOf(Handler))>;
        return engine::Delegate<void(Args...)>::template To<&BaseComponent::Call<Handler, View, Args...>>(
            static_cast<View*>(this));
    }
    void Repeat(double milliseconds, const engine::Delegate<void(int)>& handler);
    void LogMissingPart(std::string_view path) const;

    std::vector<std::function<void()>> m_undo;
};

}  // namespace game
