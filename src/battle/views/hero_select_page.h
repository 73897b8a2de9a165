#pragma once
#include <functional>
#include <memory>
#include <string>

#include "ui/base_page.h"

namespace game {

class HeroTeamEdit;
class Message;
struct HeroModel;

// The player's heroes, below the team that is being changed: all of them, or one class. It changes nothing
// itself; its host decides what becomes of a hero who was touched. Each kind of team derives its own, which
// says who is needed elsewhere.
class HeroSelectPage : public BaseClosablePage {
  public:
    using Team = std::shared_ptr<const HeroTeamEdit>;
    using OnSelected = std::function<void(const std::string& heroId, bool isUsed)>;

    // Opens the page, or shows the team anew when it is open already.
    static void Show(const char* path, Team team, UiParams parameters, OnSelected onSelected);
    static void Close(const char* path);

    // "Formation" is the Team.
    void SetParams(const UiParams& uiParams) override;
    void OnActivate() override;
    void ClosePage() override { Close(GetPagePath().c_str()); }

  private:
    // Whether he is in another team, or away.
    virtual bool IsUsed(const HeroModel& hero) const = 0;

    void OnClassTypeChanged(Message& message);
    void ShowClass(int32_t classType);
    void UpdateHeroes();

    Team m_team;
    OnSelected m_onSelected;
    int32_t m_selectedClassType = 0;  // all
};

}  // namespace game
