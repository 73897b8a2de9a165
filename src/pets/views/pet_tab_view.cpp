#include "pets/views/pet_tab_view.h"

#include "pets/pet_model.h"
#include "ui/stage/figure_stage.h"

namespace game {

void PetTabView::UpdateContent(std::shared_ptr<PetModel> pet, bool refreshBadge) {
    const bool isAnother = m_petModel != pet;
    m_petModel = std::move(pet);
    if (!m_petModel || !m_petModel->IsKnown()) return;
    if (auto* stage = GetNode().Find<FigureStage>("scene/stage")) {
        if (isAnother) stage->ShowPet(m_petModel->configId);
        stage->ShowStars(m_petModel->PetStar());
    }
    ShowPet(*m_petModel);
    if (refreshBadge) SeeNews(*m_petModel);
}

}  // namespace game
