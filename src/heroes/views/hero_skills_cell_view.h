#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "engine/draw/sprite.h"
#include "ui/base_component.h"

namespace game {

struct HeroModel;

// One skill of a hero in an alert, and how it is drawn.
struct HeroSkillsCellViewModel {
    // Normal ones and empty places lead on to their alerts; HeroInfo… stand for skills of a hero whom the
    // player may not own.
    enum class SkillState { Normal, Locked, SkillupImage, HeroInfoInitialtive, HeroInfoPassive, Empty };

    SkillState cellState = SkillState::Locked;
    std::string heroID;                    // of the player's hero ...
    std::shared_ptr<HeroModel> heroModel;  // ... or one who is only shown
    int32_t skillId = 0;                   // below 1 for none
    int32_t slotIndex = 0;
    bool isPassive = false;
    bool isVariated = false;      // clothes, gear or runes improve it
    engine::SpriteRef skillIcon;  // without one, the cell keeps what it shows

    HeroModel* GetHero() const;
};

// A skill's icon in its frame, with name and level.
class HeroSkillsCellView : public BaseComponent {
  public:
    using State = HeroSkillsCellViewModel::SkillState;

    // A passive skill, only to be seen.
    void UpdateCellView(int32_t passiveSkillID, bool isVariated);
    // An active skill explains itself while it is held, a passive one isn't known yet, and a locked place
    // isn't there.
    void UpdateCellView(int32_t skillID, State state, bool isVariated);
    void UpdateCellView(const HeroSkillsCellViewModel& model);

  private:
    void ShowParts(State state, bool isVariated);
    void SetIcon(const char* part, const engine::SpriteRef& sprite);
    void OnButtonClicked(const HeroSkillsCellViewModel& model);
};

}  // namespace game
