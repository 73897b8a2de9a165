#include "app/app_state.h"
#include "app/identifies.h"
#include "app/links.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "mail/views/forum.h"
#include "native/native_wrappers.h"
#include "net/api_manager.h"
#include "player/currency_type.h"
#include "player/stored_feature.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "player/wallet.h"
#include "settings/page_paths.h"
#include "settings/setting_model.h"
#include "storage/save_scope.h"
#include "ui/base_page.h"
#include "ui/buttons/button_com.h"
#include "ui/buttons/common_button.h"
#include "ui/icons/currency_items.h"
#include "ui/page_manager.h"

namespace game {
namespace {

SettingModel& GetSetting() { return *AppState::CurrentUserContext()->model().Setting; }

// Thanks the player, once: the mark and the gems are saved together.
void PayThanks(bool SettingModel::*mark) {
    {
        const UserModel& model = AppState::CurrentUserContext()->model();
        const SaveScope save(model.Id);
        (*model.Setting).*mark = true;
        player<Wallet>().EarnCurrency(CurrencyType::GEM, SettingModel::THANKS, true);
        STORED_SETTINGS.save(model);
    }
    MessageCenter::SendMessage(TypableMessage(MessageType::Setting_AboutUs_Update));
}

}  // namespace

// Asks the player to rate the game, or to visit the makers' page, and thanks him with gems the first time.
class FeedbackPage : public BaseClosablePage {
  public:
    std::string GetPagePath() const override { return PagePaths::Feedback; }
    void ClosePage() override { PageManager::ClosePage(PagePaths::Feedback); }
    ButtonCom* closeButton() override { return FindPart<ButtonCom>("background/close_button"); }

    void SetParams(const UiParams& uiParams) override {
        BaseClosablePage::SetParams(uiParams);
        const int mode = uiParams.Get<int>(Identifies::FEEDBACK_PARAM);
        if (mode == FeedbackWrapper::RATING)
            Show("0", "bg_photo_01", GetSetting().isRated, &FeedbackPage::RateLeft, &FeedbackPage::RateRight);
        else if (mode == FeedbackWrapper::VISIT)
            Show("facebook", "bg_photo_02", GetSetting().isFacebookLiked, &FeedbackPage::ClosePage,
                 &FeedbackPage::FacebookRight);
    }

  private:
    using Action = void (FeedbackPage::*)();

    void Show(const std::string& texts, const char* photo, bool isThanked, Action left, Action right) {
        SetText("background/title", GetText("feedback.title." + texts));
        SetText("background/content/desc", GetText("feedback.desc." + texts));
        if (auto* picture = FindPart<engine::Image>("background/content/photo"))
            picture->SetSprite(SpriteCache::GetSprite(photo));
        if (engine::Node* thanks = FindPart("background/content/thanks"); thanks && !isThanked)
            UpdateCurrencyItems(*thanks, {{CurrencyType::GEM, SettingModel::THANKS}}, {});
        ShowButton("buttons/leftbutton", false, GetText("feedback.button.left." + texts), left);
        ShowButton("buttons/rightbutton", true, GetText("feedback.button.right." + texts), right);
    }

    void ShowButton(const char* path, bool isGreen, const std::string& caption, Action action) {
        auto* button = FindPart<CommonButton>(path);
        if (!button) return;
        button->Init({.isAvailable = true, .isGreenBackgound = isGreen});
        button->SetLabel(caption);
        Bind(button->OnClick(), [this, action] { (this->*action)(); });
    }

    void RateLeft() {
        Forum::OpenForumHome();
        ClosePage();
    }
    void RateRight() {
        if (!GetSetting().isRated) PayThanks(&SettingModel::isRated);
        OpenLink("links.store");
        ClosePage();
    }
    // The server counts these visits: without its yes there are no thanks, and the next visit asks again.
    void FacebookRight() {
        if (!GetSetting().isFacebookLiked)
            APIManager::Request_LikeClaimReward([](const Response& response) {
                if (response.isSuccess && AppState::CurrentUserContext() && !GetSetting().isFacebookLiked)
                    PayThanks(&SettingModel::isFacebookLiked);
            });
        OpenLink("links.social");
        ClosePage();
    }
};

static const engine::RegisterComponent s_feedbackPage = engine::ComponentFields<FeedbackPage>("FeedbackPage");

}  // namespace game
