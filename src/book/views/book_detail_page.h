#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "app/badge_type.h"
#include "engine/draw/sprite.h"
#include "ui/base_page.h"

namespace game {

class TabBar;
class TabBarItem;

// All that the book knows of one hero or pet, whether the player has met it or not, and its quests. The
// arrows lead to the others of the list from which it was opened.
class BookDetailPage : public BaseClosablePage {
  public:
    void SetParams(const UiParams& uiParams) override;
    void ClosePage() override;
    void OnStart() override;
    void OnActivate() override;

  protected:
    // How messages and parameters name what stands here.
    struct Names {
        const char *list, *id;
        BadgeType questBadge;
    };
    struct Profile {
        std::string name;
        engine::SpriteRef icon, frame;
        bool isOwned = false;
        int32_t level = 0;  // of the player's own
        int32_t maxLevel = 0;
    };

    explicit BookDetailPage(const Names& names) : m_names(names) {}

    virtual Profile GetProfile(int32_t id) const = 0;
    virtual void ShowInformation(engine::Node& contents, int32_t id) = 0;
    virtual void ShowQuests(engine::Node& contents, int32_t id) = 0;

  private:
    TabBar* GetTabBar();
    int GetPlace() const;
    void UpdateContent();
    void UpdateProfile();
    void UpdateTabContents();
    void GoTo(int step);
    void OnTabBarSelect(TabBar& bar, TabBarItem& item);

    const Names m_names;
    std::vector<int32_t> m_ids;
    int32_t m_id = 0;
    bool m_showsQuests = false;
};

}  // namespace game
