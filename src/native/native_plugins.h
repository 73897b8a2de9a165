#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace game {

class NativeArguments;

// What the game and the phone's own code hand each other. A callback is for answers that come later and don't
// go to an object by its name.
using NativeCallback = std::function<void(const NativeArguments&)>;
using NativeValue = std::variant<std::monostate, bool, int32_t, int64_t, double, std::string, NativeCallback>;

class NativeArguments : public std::vector<NativeValue> {
  public:
    using vector::vector;

    // The type's empty value when there is none in this place, or one of another type.
    template <class T>
    T Get(size_t place) const {
        const T* value = place < size() ? std::get_if<T>(&(*this)[place]) : nullptr;
        return value ? *value : T{};
    }
};

// The way to the phone's own code: one table from the class and the method that the game calls to what
// answers. On a computer DesktopPhone fills it; a build for a phone fills it with real calls.
class NativePlugins {
  public:
    using Handler = std::function<NativeValue(const NativeArguments&)>;

    static void Register(std::string_view className, std::string_view method, Handler handler);

    static NativeValue Invoke(std::string_view className, std::string_view method,
                              const NativeArguments& arguments = {});
    // The type's empty value when nobody answers, which is logged, or the answer is of another type.
    template <class T>
    static T Call(std::string_view className, std::string_view method,
                  const NativeArguments& arguments = {}) {
        const NativeValue answer = Invoke(className, method, arguments);
        const T* value = std::get_if<T>(&answer);
        return value ? *value : T{};
    }

    // An answer that comes later: on the next frame it calls the method of the scene object with this name.
    static void Answer(std::string object, std::string method, std::string text);
};

}  // namespace game
