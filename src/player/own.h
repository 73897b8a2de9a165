#pragma once

namespace game {

// Holds what one feature keeps to itself. Unlike with std::unique_ptr, the type may stay unknown to everyone
// but the feature's .cpp, where the owner's constructor and destructor stand; headers stay light that way.
template <class T>
class Own {
  public:
    explicit Own(T* held) : m_held(held) {}
    Own(const Own&) = delete;
    Own& operator=(const Own&) = delete;
    ~Own() { delete m_held; }

    T* operator->() { return m_held; }
    const T* operator->() const { return m_held; }
    T& operator*() { return *m_held; }
    const T& operator*() const { return *m_held; }

  private:
    T* m_held;
};

}  // namespace game
