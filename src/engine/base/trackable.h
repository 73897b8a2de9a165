#pragma once
#include <type_traits>
#include <utility>

namespace engine {

// Lets others hold on to an object without keeping it alive: once it is destroyed, every Ref and every
// listener that points at it reads as nothing. For the main thread only, like all that derives from it.
class Trackable {
  public:
    // Outlives its object for as long as somebody remembers it.
    struct Life {
        int holders = 0;
        bool alive = true;
    };

    Life* GetLife() const {
        if (!m_life) m_life = new Life{1, true};
        return m_life;
    }

  protected:
    Trackable() = default;
    // A copy is an object of its own: whoever points at the original doesn't follow.
    Trackable(const Trackable&) {}
    Trackable& operator=(const Trackable&) { return *this; }
    ~Trackable() { EndLife(); }

    // Makes the object read as nothing from now on, before its destructor is done.
    void EndLife() {
        if (!m_life) return;
        m_life->alive = false;
        if (--m_life->holders == 0) delete m_life;
        m_life = nullptr;
    }

  private:
    mutable Life* m_life = nullptr;
};

// Remembers whether one Trackable still lives.
class LifeWatch {
  public:
    LifeWatch() = default;
    explicit LifeWatch(const Trackable& object) : m_life(object.GetLife()) { ++m_life->holders; }
    LifeWatch(const LifeWatch& other) : m_life(other.m_life) {
        if (m_life) ++m_life->holders;
    }
    LifeWatch(LifeWatch&& other) noexcept : m_life(std::exchange(other.m_life, nullptr)) {}
    LifeWatch& operator=(LifeWatch other) noexcept {
        std::swap(m_life, other.m_life);
        return *this;
    }
    ~LifeWatch() {
        if (m_life && --m_life->holders == 0) delete m_life;
    }

    bool IsAlive() const { return m_life && m_life->alive; }
    bool WasSet() const { return m_life != nullptr; }
    friend bool operator==(const LifeWatch& a, const LifeWatch& b) { return a.m_life == b.m_life; }

  private:
    Trackable::Life* m_life = nullptr;
};

// A checked reference: the object while it lives, nothing afterwards.
template <class T>
class Ref {
  public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) {
        if (!object) return;
        m_object = object;
        m_watch = LifeWatch(*object);
    }
    template <class Derived>
        requires std::is_convertible_v<Derived*, T*>
    Ref(const Ref<Derived>& other) : Ref(static_cast<T*>(other.Get())) {}

    T* Get() const { return m_watch.IsAlive() ? m_object : nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }

  private:
    T* m_object = nullptr;
    LifeWatch m_watch;
};

}  // namespace engine
