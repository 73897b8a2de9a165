#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "ui/base_view.h"

namespace game {

struct HeroModel;

// How a hero of the book looks, and what he can learn: a row of skills for the class in which he begins and
// one for each class that he can change to.
class HeroBookDetailContentView : public BaseView {
  public:
    void UpdateContent(int32_t heroId);

  private:
    void UpdateHeroFigure();
    void UpdateHeroSkill(int32_t heroId);
    std::vector<int32_t> GetSkillIdList(const std::vector<int32_t>& baseIdList, int32_t classId,
                                        int32_t location) const;

    std::shared_ptr<HeroModel> m_heroModel;  // the player's own, or one as he begins
};

}  // namespace game
