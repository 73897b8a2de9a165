#pragma once
#include <functional>

namespace engine {
class Node;
}

namespace game {

// The page numbers below a list that the server keeps page by page. Whoever turns to another page asks for
// it, and the answer brings its rows.
class ServerPages {
  public:
    // Gets the number of the page, from 1.
    using Ask = std::function<void(int page)>;
    explicit ServerPages(Ask ask) : m_ask(std::move(ask)) {}

    // `view` has the numbers in its node "PageContainer". `page` is the one that has come.
    void Show(engine::Node& view, int page, int totalPages, int numbersInARow = 10);

  private:
    const Ask m_ask;
    bool m_isInited = false;
};

}  // namespace game
