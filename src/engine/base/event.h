#pragma once
#include <algorithm>
#include <memory>
#include <vector>

#include "engine/base/delegate.h"

namespace engine {

// A list of listeners, called in the order in which they were added. A call works on the list as it was when
// the call began: whoever is added meanwhile waits for the next one, and whoever is removed meanwhile is
// still called if it lives. The list is copied only when it changes during a call.
template <class... Args>
class Event {
  public:
    using Listener = Delegate<void(Args...)>;

    void Add(Listener listener) {
        // Before the list grows: it may never be called again, and those whose object is gone would pile up.
        if (m_list && m_list->size() == m_list->capacity()) RemoveDead();
        Writable().push_back(std::move(listener));
    }

    // Removes the first listener equal to this one.
    void Remove(const Listener& listener) {
        if (!Contains(listener)) return;
        auto& list = Writable();
        list.erase(std::find(list.begin(), list.end(), listener));
    }

    // Removes every listener that calls this object.
    void RemoveObject(const void* object) {
        const auto callsIt = [object](const Listener& listener) { return listener.GetObject() == object; };
        if (m_list && std::any_of(m_list->begin(), m_list->end(), callsIt))
            std::erase_if(Writable(), callsIt);
    }

    void RemoveAll() { m_list.reset(); }

    bool Contains(const Listener& listener) const {
        return m_list && std::find(m_list->begin(), m_list->end(), listener) != m_list->end();
    }

    bool IsEmpty() const { return !m_list || m_list->empty(); }
    size_t Count() const { return m_list ? m_list->size() : 0; }

    void Invoke(Args... args) {
        const auto snapshot = m_list;
        if (!snapshot) return;
        bool anyDead = false;
        for (const Listener& listener : *snapshot) {
            if (listener)
                listener(args...);
            else
                anyDead = true;
        }
        if (anyDead) RemoveDead();
    }

  private:
    using List = std::vector<Listener>;

    List& Writable() {
        if (!m_list)
            m_list = std::make_shared<List>();
        else if (m_list.use_count() > 1)
            m_list = std::make_shared<List>(*m_list);
        return *m_list;
    }

    void RemoveDead() {
        if (m_list) std::erase_if(Writable(), [](const Listener& listener) { return !listener; });
    }

    std::shared_ptr<List> m_list;
};

}  // namespace engine
