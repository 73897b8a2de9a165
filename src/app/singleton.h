#pragma once
#include <memory>

namespace game {

// The base of plain services that exist once, with hooks for their creation and their end.
template <class T>
class Singleton {
  public:
    virtual ~Singleton() = default;

    static T& Instance() {
        if (!s_instance) {
            s_instance = std::make_unique<T>();
            s_instance->Init();
        }
        return *s_instance;
    }
    static bool HasInstance() { return s_instance != nullptr; }
    static void DestroyInstance() {
        if (!s_instance) return;
        s_instance->UnInit();
        s_instance.reset();
    }

  protected:
    virtual void Init() {}
    virtual void UnInit() {}

  private:
    static inline std::unique_ptr<T> s_instance;
};

}  // namespace game
