#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "player/dialogs.h"

namespace game {

// Notes what the rules tell and ask the player, and answers as the test says.
class RecordedDialogs : public Dialogs {
  public:
    struct Page {
        std::string path;
        ItemMap parameters;
    };

    RecordedDialogs() { SetCurrent(this); }
    RecordedDialogs(const RecordedDialogs&) = delete;
    ~RecordedDialogs() override { SetCurrent(nullptr); }

    void ShowTips(const std::string& text) override { tips.push_back(text); }
    void Ask(Question question) override {
        questions.push_back(question);
        const auto& answer = saysYes ? question.yes : question.no;
        if (answers && answer) answer();
    }
    void Tell(Notice notice) override { notices.push_back(std::move(notice)); }
    bool IsAtHome() const override { return isAtHome; }
    void OpenPage(const std::string& path, const ItemMap& parameters, bool) override {
        pages.push_back({path, parameters});
    }
    // Pages stay open until the test takes them out of the list.
    bool IsPageOpen(const std::string& path) const override {
        return std::ranges::count(pages, path, &Page::path) > 0;
    }
    void QueuePage(bool, const std::string& path, const ItemMap& parameters, bool) override {
        queue.push_back({path, parameters});
    }
    void ShowQueuedPage() override {
        if (queue.empty()) return;
        pages.push_back(queue.front());
        queue.erase(queue.begin());
    }

    std::vector<std::string> tips;
    std::vector<Question> questions;
    std::vector<Notice> notices;
    std::vector<Page> pages;
    std::vector<Page> queue;
    bool answers = true;  // else questions stay open
    bool saysYes = true;
    bool isAtHome = false;
};

}  // namespace game
