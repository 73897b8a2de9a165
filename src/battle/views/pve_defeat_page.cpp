#include "app/message_center.h"
#include "battle/battle_entry.h"
#include "battle/page_paths.h"
#include "engine/scene/component_type.h"
#include "levelmap/pve_result_view_model.h"
#include "player/feature_gates.h"
#include "ui/base_page.h"

namespace game {

// After a lost stage: what would help.
class PVEDefeatPage : public BaseClosablePage {
  public:
    std::string GetPagePath() const override { return PagePaths::PVEDefeat; }

    void SetParams(const UiParams& uiParams) override {
        BaseClosablePage::SetParams(uiParams);
        m_stageId = uiParams.Get<PVEResultViewModel>("ViewModel").stageId;
        const FeatureGates& gates = player<FeatureGates>();
        engine::Node *panel = FindPart("panel"), *pets = FindPart(PETS), *tip = FindPart("panel/pets/hint");
        if (!panel || !pets || !tip) return;
        pets->SetActive(gates.IsFunctionOpen_Pet());
        tip->SetActive(gates.IsFunctionOpen_PetTip());
        if (!gates.IsFunctionOpen_Pet()) panel->SetSize(engine::Axis::Vertical, HEIGHT_WITHOUT_PETS);
    }
    void OnActivate() override {
        BaseClosablePage::OnActivate();
        BindClick(HEROES, [this] { LeaveFor(MessageType::Model_Open_Hero_Page); });
        BindClick(PETS, [this] { LeaveFor(MessageType::Model_Open_Pet_Page); });
    }
    void ClosePage() override { player<BattleEntry>().QuitBattleLevel_PVE(m_stageId, false); }

  private:
    static constexpr const char *HEROES = "panel/heroes", *PETS = "panel/pets";
    static constexpr float HEIGHT_WITHOUT_PETS = 284;

    void LeaveFor(MessageType page) {
        ClosePage();
        MessageCenter::SendMessage(TypableMessage(page));
    }

    int32_t m_stageId = 0;
};

static const engine::RegisterComponent s_page = engine::ComponentFields<PVEDefeatPage>("PVEDefeatPage");

}  // namespace game
