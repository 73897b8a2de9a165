#include "app/identifies.h"
#include "assets/item_icons.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "player/currency_type.h"
#include "proto/runes_config.pb.h"
#include "runes/page_paths.h"
#include "runes/rune_model.h"
#include "runes/rune_texts.h"
#include "ui/base_page.h"
#include "ui/icons/item_star_icon_with_background_view.h"
#include "ui/page_manager.h"

namespace game {

// The rune that the player has just dug out, and the fragments that lay beside it.
class RuneMiningResultPage : public BaseClosablePage {
  public:
    std::string GetPagePath() const override { return PagePaths::RuneMiningResult; }
    void ClosePage() override { PageManager::ClosePage(PagePaths::RuneMiningResult); }

    void SetParams(const UiParams& uiParams) override {
        BaseClosablePage::SetParams(uiParams);
        const auto rune = uiParams.Get<std::shared_ptr<RuneModel>>(Identifies::RUNE_MINE_RESULT);
        const auto* config = rune ? rune->config() : nullptr;
        if (!config) return;
        if (auto* icon = FindPart<engine::Image>("content/rune"))
            icon->SetSprite(SpriteCache::GetSprite(config->glyphiconname()));
        SetText("content/name",
                RuneTexts::GetRuneNameWithColor(config->glyphbaseid(), config->glyphquality()));
        SetText("content/desc", RuneTexts::GetRuneDesc(config->glyphid()));
        ShowFragments(uiParams.Get<int32_t>(Identifies::RUNE_MINE_FRAGMENT));
    }

  private:
    void ShowFragments(int32_t count) {
        ShowPart("content/currency", count > 0);
        if (count < 1) return;
        if (auto* icon = FindPart<ItemStarIconWithBackgroundView>("content/currency/icon")) {
            if (!icon->IsInited()) icon->Init({105, 105, 24, 26, 4, 15});
            icon->UpdateContents(
                ItemIcons::GenerateItemStarIcon_Currency(CurrencyType::RuneFragmment, count));
        }
        SetText("content/currency/name", ItemIcons::GetCurrencyName(CurrencyType::RuneFragmment));
    }
};

static const engine::RegisterComponent s_runeMiningResultPage =
    engine::ComponentFields<RuneMiningResultPage>("RuneMiningResultPage");

}  // namespace game
