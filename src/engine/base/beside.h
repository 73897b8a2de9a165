#pragma once
#include <chrono>
#include <functional>
#include <future>
#include <type_traits>
#include <utility>

namespace engine {

// Frees what the platform's library keeps for a thread, when that ends.
struct ThreadEnd {
    ThreadEnd() = default;
    ThreadEnd(const ThreadEnd&) = delete;
    ~ThreadEnd();
};

// Work that goes on beside the game, on a thread of its own, and can be waited for in a routine:
//
//   const auto reading = Beside([file] { return ReadFile(file); });
//   co_await reading;
//   Show(reading.Get());
//
// The work may touch nothing that belongs to the game; give it copies. Whoever drops the last copy of this
// before it is done waits for it.
template <class T>
class Beside {
  public:
    template <class Work>
    requires std::is_invocable_r_v<T, Work&>
    explicit Beside(Work work)
        : m_result(std::async(std::launch::async, [work = std::move(work)]() mutable {
              const ThreadEnd end;
              return work();
          })) {}

    bool IsDone() const { return m_result.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }
    std::add_lvalue_reference_t<const T> Get() const { return m_result.get(); }

  private:
    std::shared_future<T> m_result;
};
template <class Work>
Beside(Work) -> Beside<std::invoke_result_t<Work&>>;

// Does the work for each number below `count`, on several threads at once, and comes back when all is done.
void ShareOut(size_t count, const std::function<void(size_t)>& work);

}  // namespace engine
