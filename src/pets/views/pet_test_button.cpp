#include "engine/scene/component_type.h"
#include "pets/pet_controller.h"
#include "pets/pet_get_new_page_model.h"
#include "pets/views/pet_celebrations.h"
#include "ui/base_component.h"
#include "ui/buttons/button_com.h"

namespace game {

// For developers, while somebody is signed in: buttons that celebrate pets at once. "open PetTestButton" in a
// tour shows them.
class pettestbutton : public BaseComponent {
  public:
    // Named in the template.
    engine::Ref<ButtonCom> btnPetSelect, btnEvolveSuccess, btnEvolveFail, btnPetDetail, btnPetGetNew;

    void OnStart() override {
        const auto bind = [](const engine::Ref<ButtonCom>& button, std::function<void()> action) {
            if (button) button->GetOnClick().Add(std::move(action));
        };
        bind(btnPetSelect, [] { addFragment(); });
        bind(btnEvolveSuccess, [] { petEvolveSuccess(); });
        bind(btnEvolveFail, [] { petEvolveFail(); });
        bind(btnPetGetNew, [] { petGetNew(); });
    }

  private:
    static void addFragment() {
        if (!AppState::CurrentUserContext()) return;
        OrderedMap<int32_t, CustomDouble> fragments;
        for (const int32_t petId : {1, 2, 3, 4}) fragments[petId] = 1;
        player<PetController>().ObtainFragment(fragments, true);
        for (const int32_t petId : {1, 2, 3}) player<PetController>().ObtainPet(petId);
    }
    static PetStarupPageModel MakeOutcome(int32_t petId, bool isSuccess) {
        return {.petId = petId,
                .petStar = 3,
                .level = 1,
                .isGenPassiveSkill = isSuccess,
                .isGenInitialSkill = isSuccess,
                .isStarupSuccess = isSuccess,
                .originSuccessRate = "25%",
                .targetSuccessRate = "50%",
                .maxLevel = 700,
                .lostFragment = 300,
                .backFragmentCount = 0};
    }
    static void petEvolveSuccess() { PetStarupPage::OpenAnimation(MakeOutcome(1001, true)); }
    static void petEvolveFail() { PetStarupPage::OpenAnimation(MakeOutcome(1, false)); }
    static void petGetNew() {
        PetGetNewPage::OpenAnimation({.petId = 1, .isNew = true, .quality = 1, .petStar = 1});
    }
};

static const engine::RegisterComponent s_pettestbutton =
    engine::ComponentFields<pettestbutton>("pettestbutton")
        .Field("btnPetSelect", &pettestbutton::btnPetSelect)
        .Field("btnEvolveSuccess", &pettestbutton::btnEvolveSuccess)
        .Field("btnEvolveFail", &pettestbutton::btnEvolveFail)
        .Field("btnPetDetail", &pettestbutton::btnPetDetail)
        .Field("btnPetGetNew", &pettestbutton::btnPetGetNew);

}  // namespace game
