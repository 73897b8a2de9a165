#include "assets/asset_manager.h"
#include "battle/actor_defines.h"
#include "battle/battle_controller.h"
#include "battle/modes/test_battle_model.h"
#include "battle/page_paths.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "proto/levelmap_config.pb.h"
#include "ui/base_page.h"
#include "ui/buttons/button_com.h"
#include "ui/page_manager.h"

namespace game {

// For developers: two random teams fight on the pages of battles, without a player: ./play --page BattleTest
class BattleTest : public BasePage {
  public:
    std::string GetPagePath() const override { return PAGE_PATH("ab_startup/BattleTest"); }

    void OnStart() override {
        for (const char* bundle : {"ab_ui.ab", "ab_battle.ab"})
            AssetManager::LoadAssetBundleFromStreamingAssetsWithName(bundle);
        if (auto* text = FindPart<engine::Text>("begin/Text")) text->SetText("Test Begin!");
        if (auto* begin = FindPart<ButtonCom>("begin"))
            begin->GetOnClick().Add(engine::Delegate<void()>::To<&BattleTest::BeginFight>(this));
    }

  private:
    void BeginFight() {
        constexpr int32_t STAGE = 10105;
        const auto battle = std::make_shared<TestBattleModel>(STAGE);
        m_controller.Start(battle);
        PageManager::OpenPage(PagePaths::PVERoundBattle, {}, true);
        PageManager::OpenPage(PagePaths::PVEBattle, {}, true);
        ItemMap parameters;
        parameters.Set(ActorDefines::STAGE_RESOURCE_MAP, battle->stageConfig->stagemapresourceid());
        PageManager::OpenPage(PagePaths::PVEBattleLevel, parameters);
    }

    BattleController m_controller;
};

static const engine::RegisterComponent s_test = engine::ComponentFields<BattleTest>("BattleTest");

}  // namespace game
