/*
 * Shows a page with two buttons, starts a battle of the chosen kind and opens the pages that
 * display it. BeginFight hands the battle to the controller before it opens the first page, and
 * passes the map of the battle's stage to the last one. Meanwhile the page takes its own picture
 * away, and brings it back once that last page is no longer open.
 */
#include "assets/asset_manager.h"
#include "battle/actor_defines.h"
#include "battle/battle_controller.h"
#include "battle/modes/test_battle_model.h"
#include "battle/page_paths.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "proto/levelmap_config.pb.h"
#include "ui/base_page.h"
#include "ui/page_manager.h"

namespace game {

// For developers: battles on their own pages, without a player: ./play --page BattleTest
// Two random teams, or as many as the field can hold.
class BattleTest : public BasePage {
  public:
    std::string GetPagePath() const override { return PAGE_PATH("ab_startup/BattleTest"); }

    void OnStart() override {
        for (const char* bundle : {"ab_ui.ab", "ab_battle.ab"})
            AssetManager::LoadAssetBundleFromStreamingAssetsWithName(bundle);
        SetText("begin/Text", "Test Begin!");
        SetText("full/Text", "Full field");
        BindClick("begin", [this] { BeginFight(std::make_shared<TestBattleModel>(STAGE)); });
        BindClick("full", [this] { BeginFight(std::make_shared<FullBattleModel>(STAGE)); });
    }
    // Asks anew at each call, so nobody has to tell this page that a battle has begun or ended.
    void UpdateMe() override { Show(!PageManager::IsPageOpened(PagePaths::PVEBattleLevel)); }

  private:
    static constexpr int32_t STAGE = 10105;

    // A battle is shown in the world, below all pages.
    void Show(bool isShown) {
        // The page's own node is left as it is; only these parts are switched, and one that is not
        // found is skipped.
        for (const char* part : {"background", "root"})
            if (engine::Node* node = GetNode().Find(part)) node->SetActive(isShown);
    }
    void BeginFight(const std::shared_ptr<BattleModel>& battle) {
        m_controller.Start(battle);
        PageManager::OpenPage(PagePaths::PVERoundBattle, {}, true);
        PageManager::OpenPage(PagePaths::PVEBattle, {}, true);
        ItemMap parameters;
        parameters.Set(ActorDefines::STAGE_RESOURCE_MAP, battle->stageConfig->stagemapresourceid());
        PageManager::OpenPage(PagePaths::PVEBattleLevel, parameters);
    }

    BattleController m_controller;
};

static const engine::RegisterComponent s_battleTest = engine::ComponentFields<BattleTest>("BattleTest");

}  // namespace game
