#pragma once
#include <set>
#include <string>

#include "engine/base/geometry.h"
#include "ui/base_view.h"

namespace game {

class BaseActorModel;
class BuffViewModel;
class ComponentPool;
class IntroduceComponent;
struct BattleIntroduceCommand;
struct IBaseCommand;

// What belongs to a fighter: his level, his health and the icons of his buffs below him, and the numbers,
// words and bubbles above.
class BattleActorInfoItemView : public BaseView {
  public:
    void InitContent(const BaseActorModel& actor, ComponentPool* components);
    void UpdateBuffContent(const BuffViewModel& buffs);
    // All that a command says of him.
    void ShowCommand(const IBaseCommand& command);
    // Only what he is left with.
    void ShowState(const IBaseCommand& command);
    void ForgetWords() { m_words.clear(); }
    // The name of a skill, for as long as it takes to cast it.
    void ShowSkill(const std::string& name);
    void HideBar();

  private:
    void ShowHealth(double current, double max);
    void SetComponentObject(const char* kind, double amount, const std::string& desc, float above = 0);
    void ShowWord(const char* key);
    void Introduce(const BattleIntroduceCommand& command);
    void EndIntroduction();

    engine::Ref<ComponentPool> m_components;
    engine::Ref<IntroduceComponent> m_introduction;
    std::set<std::string> m_words;  // of this package
    std::set<int> m_takenPlaces;    // by what rises now: each stands above the one before
    float m_shownShare = 1;         // of his health
};

}  // namespace game
