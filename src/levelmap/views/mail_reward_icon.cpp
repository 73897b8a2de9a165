#include "levelmap/views/mail_reward_icon.h"

#include "assets/icon_lookups.h"
#include "assets/sprite_cache.h"
#include "engine/base/text_values.h"
#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/layouts.h"
#include "engine/ui/text.h"
#include "player/currency_type.h"
#include "player/rewards.h"
#include "proto/gear_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "storage/config_access.h"
#include "ui/buttons/button_com.h"
#include "ui/tips/currency_tool_tips.h"
#include "ui/tips/held_tip.h"
#include "ui/tips/tool_tips_page.h"

namespace game {
namespace {

// How a reward looks, as far as its kind is one of the map's.
struct Look {
    engine::SpriteRef picture;
    bool isCounted = true;
    int stars = 0;
};

Look GetLook(const MailRewardModel& reward) {
    const int32_t id = engine::ReadNumber<int32_t>(reward.itemID).value_or(0);
    switch (reward.type) {
        case RewardTypeIdentifies::CURRENCY_TYPE:
            return {SpriteCache::GetCurrencyIconSprite(id)};
        case RewardTypeIdentifies::EXP_TYPE:
            return {SpriteCache::GetCurrencyIconSprite(CurrencyType::EXP)};
        case RewardTypeIdentifies::GEAR_TYPE:
            if (const auto* gear = GetConfig<Torvane::Game::PBGearConfig>(id))
                return {IconLookups::GetGearImage(gear->geariconid()), false, gear->gearstarlevel()};
            return {};
        case RewardTypeIdentifies::HERO_TYPE:
            if (const auto* hero = GetConfig<Torvane::Game::PBHeroConfig>(id))
                return {IconLookups::GetHeroAvata(hero->heroavatarresourceid()), false,
                        hero->herostarlevel()};
            return {};
        default:
            return {};
    }
}

}  // namespace

void MailRewardIcon::Updatecontent(const MailRewardModel& reward, bool isMap) {
    if (auto* button = GetNode().Get<ButtonCom>()) {
        button->onPointDown().RemoveAll();
        button->onPointUp().RemoveAll();
        ShowTipWhileHeld(*button, [reward](const engine::PointerEvent& event) { ShowTips(reward, event); });
    }
    const Look look = GetLook(reward);
    if (auto* icon = GetNode().Find<engine::Image>("Icon")) icon->SetSprite(look.picture);
    if (auto* count = GetNode().Find<engine::Text>("Count")) {
        count->SetText(CustomDouble(reward.count).ToString());
        count->GetNode().SetActive(look.isCounted);
    }
    ShowPart("Border", isMap);
    UpdateStars(look.stars);
}

void MailRewardIcon::UpdateStars(int stars) {
    engine::Node* row = GetNode().Find("Stars");
    if (!row) return;
    row->SetActive(stars > 0);
    int shown = 0;
    for (const auto& star : row->GetChildren()) {
        star->SetActive(shown < stars);
        shown += shown < stars;
    }
    if (auto* layout = row->Get<engine::GridLayout>(); layout && stars > 0)
        layout->SetSpacing({77.0f - 21 * float(shown), 0});
}

void MailRewardIcon::ShowTips(const MailRewardModel& reward, const engine::PointerEvent& event) {
    const auto show = [&event](const char* title, const char* text) {
        ToolTipsPage::ShowTips(title, text, event.position, true);
    };
    switch (reward.type) {
        case RewardTypeIdentifies::CURRENCY_TYPE:
            return CurrencyToolTips::ShowSpendCurrencyToolTips(
                event, engine::ReadNumber<int32_t>(reward.itemID).value_or(0), false, false);
        case RewardTypeIdentifies::GEAR_TYPE:
            return show("rpg.common.tips.equip.title", "rpg.common.tips.equip.desc");
        case RewardTypeIdentifies::EXP_TYPE:
            return show("currency_name_2", "currency.tips.desc.2");
        case RewardTypeIdentifies::HERO_TYPE:
            return show("rpg.common.tips.hero.title", "rpg.common.tips.hero.desc");
        default:
            return;
    }
}

void MailRewardIcon::SetDisable(bool isEnable) {
    if (auto* cover = GetNode().Find<engine::Image>("Block")) cover->SetAlpha(isEnable ? 0 : 0.5f);
}

static const engine::RegisterComponent s_mailRewardIcon =
    engine::ComponentFields<MailRewardIcon>("MailRewardIcon");

}  // namespace game
