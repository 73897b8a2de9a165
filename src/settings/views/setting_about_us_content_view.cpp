/*
 * Builds the rows of the settings tab with links, thanks, credits and further games.
 * SetupViewModels reads the user model and the feature gates afresh on each reload, so a row gains
 * or loses its button and price by being rebuilt, not by being changed in place. The base class
 * hands the finished rows to the list, and a touch runs the function stored in the row.
 */
#include "app/app_state.h"
#include "app/links.h"
#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "mail/views/forum.h"
#include "native/native_wrappers.h"
#include "player/currency_type.h"
#include "player/feature_gates.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "settings/setting_model.h"
#include "settings/views/setting_alerts.h"
#include "settings/views/setting_rows_view.h"

namespace game {
namespace {

std::function<void()> LeadTo(const char* link) {
    // Only the pointer is captured, so the text behind it must outlive the row. The callers here
    // pass string literals, which do.
    return [link] { OpenLink(link); };
}

// While the player can still earn his thanks, a button says how much they are.
void OfferThanks(SettingItemCellViewModel& row, const char* button) {
    using ComponentType = SettingItemCellViewModel::ComponentType;
    // Appended to the icon and title that MakeRow has set. With Button in the list, the cell gives
    // the touch to the button instead of the whole row.
    row.componentTypes.insert(row.componentTypes.end(), {ComponentType::Button, ComponentType::Price});
    row.buttonDesc = GetText(button);
    row.price.Set(CurrencyType::GEM, SettingModel::THANKS);
}

}  // namespace

// The last tab of the settings: who makes the game, and where to meet them and other players.
class SettingAboutUsContentView : public SettingRowsView {
  public:
    void OnActivate() override {
        SettingRowsView::OnActivate();
        // Comes on top of the language message that the base class listens to; the rows have
        // already been shown once by then.
        Listen<&SettingAboutUsContentView::ForceReloadData>(MessageType::Setting_AboutUs_Update);
    }

  private:
    Rows SetupViewModels() override {
        const UserModel& model = AppState::CurrentUserContext()->model();
        Rows rows{MakeRow("icon_web_setting", "setting.aboutUs.forum", &Forum::OpenForumHome),
                  MakeRow("icon_web_setting", "setting.aboutUs.homepage", LeadTo("links.homepage"))};
        if (player<FeatureGates>().IsFunctionOpen_Rate()) {
            rows.push_back(MakeRow("icon_like_setting", "setting.aboutUs.RateUs",
                                   [] { FeedbackWrapper::OpenFeedback(FeedbackWrapper::RATING); }));
            // rows.back() is the row pushed just above, so this must come before the next push.
            // Without the offer the row stays, and all of it takes the touch.
            if (!model.Setting->isRated) OfferThanks(rows.back(), "setting.aboutUs.rate");
        }
        if (player<FeatureGates>().IsFunctionOpen_LikeUs()) {
            rows.push_back(
                MakeRow("icon_like_setting", "setting.aboutUs.likeUs", [this] { OnClickedLikeUs(); }));
            if (!model.Setting->isFacebookLiked) OfferThanks(rows.back(), "setting.aboutUs.like");
        }
        rows.push_back(MakeRow("icon_credits_setting", "setting.aboutUs.credits", &OpenCredits));
        // An empty code gives no row at all.
        if (!model.PortfolioRewardCode.empty()) {
            rows.push_back(
                MakeRow("icon_reward_setting", "setting.aboutUs.code", LeadTo("links.rewardCode")));
            rows.back().componentTypes.push_back(ComponentType::State_GreenExtra);
            rows.back().state = model.PortfolioRewardCode;
        }
        rows.push_back(MakeGameRow("icon_homepage_setting", "setting.aboutUs.fernByte", "links.fernbyte"));
        rows.push_back(MakeGameRow("icon_loomtrail_setting", "setting.aboutUs.loomtrail", "links.loomtrail"));
        return rows;
    }

    // Another game of the makers, in the shop of this phone.
    SettingItemCellViewModel MakeGameRow(const char* icon, const std::string& key, const char* link) {
        // The key is a temporary string of the caller and is used up within this method; only the
        // link goes into the stored function.
        SettingItemCellViewModel row = MakeRow(icon, key.c_str(), LeadTo(link));
        row.componentTypes.push_back(ComponentType::State_PurpleNormal);
        row.state = GetText((key + ".desc").c_str());
        return row;
    }

    void OnClickedLikeUs() {
        // The row can still be touched after the like has been noted. Then nothing opens, and the
        // rows are merely rebuilt.
        if (!AppState::CurrentUserContext()->model().Setting->isFacebookLiked)
            FeedbackWrapper::OpenFeedback(FeedbackWrapper::VISIT);
        ForceReloadData();
    }
};

static const engine::RegisterComponent s_settingAboutUsContentView =
    engine::ComponentFields<SettingAboutUsContentView>("SettingAboutUsContentView");

}  // namespace game
