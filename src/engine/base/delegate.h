#pragma once
#include <concepts>
#include <functional>
#include <memory>

#include "engine/base/trackable.h"

namespace engine {

template <class Signature>
class Delegate;

// A callback that knows whom it calls: two are equal when object and function are, and one whose object has
// been destroyed does nothing. Make one with
//   Delegate<void(int)>::To<&HeroPage::OnLevel>(this)   a member of a Trackable
//   Delegate<void(int)>::To<&OnLevel>()                 a plain function
//   Delegate<void(int)>([=](int level) { ... })         a closure, equal only to copies of itself
template <class R, class... Args>
class Delegate<R(Args...)> {
  public:
    Delegate() = default;
    Delegate(std::nullptr_t) {}

    template <class Closure>
        requires(!std::same_as<std::remove_cvref_t<Closure>, Delegate> &&
                 std::is_invocable_r_v<R, Closure&, Args...>)
    Delegate(Closure&& closure) {
        using Kept = std::remove_cvref_t<Closure>;
        m_closure = std::make_shared<Kept>(std::forward<Closure>(closure));
        m_object = m_closure.get();
        m_call = [](void* object, Args... args) -> R {
            return std::invoke(*static_cast<Kept*>(object), std::forward<Args>(args)...);
        };
    }

    template <auto Member, class Object>
        requires std::is_base_of_v<Trackable, Object>
    static Delegate To(Object* object) {
        return To<Member>(object, *object);
    }

    // For a member of an object whose life is that of another, such as one group of a larger class.
    template <auto Member, class Object>
    static Delegate To(Object* object, const Trackable& life) {
        Delegate made;
        made.m_object = const_cast<void*>(static_cast<const void*>(object));
        made.m_watch = LifeWatch(life);
        made.m_call = [](void* target, Args... args) -> R {
            return std::invoke(Member, static_cast<Object*>(target), std::forward<Args>(args)...);
        };
        return made;
    }

    template <auto Function>
    static Delegate To() {
        Delegate made;
        made.m_call = [](void*, Args... args) -> R {
            return std::invoke(Function, std::forward<Args>(args)...);
        };
        return made;
    }

    // Set, and its object still lives.
    explicit operator bool() const { return m_call && (!m_watch.WasSet() || m_watch.IsAlive()); }

    R operator()(Args... args) const {
        if (*this) return m_call(m_object, std::forward<Args>(args)...);
        if constexpr (!std::is_void_v<R>) return R{};
    }

    const void* GetObject() const { return m_object; }

    // A new object in the place of a destroyed one is another.
    friend bool operator==(const Delegate& a, const Delegate& b) {
        return a.m_object == b.m_object && a.m_call == b.m_call && a.m_watch == b.m_watch;
    }

  private:
    using Call = R (*)(void*, Args...);

    void* m_object = nullptr;
    Call m_call = nullptr;
    LifeWatch m_watch;
    std::shared_ptr<void> m_closure;
};

}  // namespace engine
