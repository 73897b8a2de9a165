#include "mail/views/forum.h"

#include <algorithm>
#include <array>

#include "app/message_center.h"
#include "app/settings.h"
#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/files/web_request.h"
#include "home/door.h"
#include "native/native_wrappers.h"
#include "player/dialogs.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "settings/language_model.h"
#include "ui/util.h"
#include "ui/web/web_view_page.h"

namespace game {
namespace {

constexpr int32_t HOME = 1;
constexpr int32_t FIRST_SDK_WITH_WEB_VIEW = 21;

// Where a topic stands. Japanese players have a corner of their own, and so have those with other phones.
struct Topic {
    int32_t functionId;
    const char *android, *androidJapanese;
    const char *other, *otherJapanese;
};
constexpr Topic MakeTopic(int32_t functionId, const char* path) {
    return {functionId, path, path, path, path};
}
constexpr Topic TOPICS[] = {
    {2, "/t/how-to-track-steps-android/13167", "/t/android/13172", "/t/how-to-track-steps-ios/6607",
     "/t/ios/13171"},
    {3, "/t/having-issue-tracking-steps-android/13159", "/t/android/13160",
     "/t/having-issue-tracking-steps-ios/6606", "/t/ios/13161"},
    {6, "/t/how-to-level-up-evolve-heroes/2438", "/t/topic/13176", "/t/how-to-level-up-evolve-heroes/2438",
     "/t/topic/13176"},
    {7, "/t/how-to-level-up-equipments/2441", "/t/topic/13177", "/t/how-to-level-up-equipments/2441",
     "/t/topic/13177"},
    {8, "/t/how-to-get-energy-or-get-more-energy/2437", "/t/topic/13175",
     "/t/how-to-get-energy-or-get-more-energy/2437", "/t/topic/13175"},
    MakeTopic(9, "/t/welcome-to-beta-testing/2442"),
    MakeTopic(36, "/t/welcome-to-beta-testing/2442"),
    MakeTopic(10, "/c/lanternvale/faq"),
    MakeTopic(11, "/t/beta-login-crystal-rewards/2453"),
    MakeTopic(52, "/t/beta-login-crystal-rewards/2453"),
};
constexpr Topic FORUM = MakeTopic(HOME, "/c/lanternvale");

bool IsJapanese() {
    const auto* player = AppState::CurrentUserContext();
    return player && player->model().CurrentLanguage &&
           player->model().CurrentLanguage->Name == LanguageInfo::Japanese.Name;
}

void Open(const std::string& url) {
    if (!engine::IsWebAddress(url)) {
        engine::LogWarning("this is no address of the web: " + url);
        ShowTips("tips.comimgsoon");
    } else if (Util::IsAndroidPlatform() &&
               NativeHelperWrapper::GetAndroidSDKLevel() < FIRST_SDK_WITH_WEB_VIEW) {
        engine::Device::Current().OpenUrl(url);
    } else {
        WebViewPage::Open(url);
    }
}

const Door s_forumDoor(Place::Forum, &Forum::OpenForumHome);

}  // namespace

std::string Forum::GetForumUrl(int32_t functionId) {
    const auto* found = std::ranges::find(TOPICS, functionId, &Topic::functionId);
    const Topic& topic = found == std::end(TOPICS) ? FORUM : *found;
    const char* path = Util::IsAndroidPlatform() ? (IsJapanese() ? topic.androidJapanese : topic.android)
                                                 : (IsJapanese() ? topic.otherJapanese : topic.other);
    return Settings::Get("links.forum") + path;
}

void Forum::OpenForum(const std::string& url) {
    Open(url);
    MessageCenter::SendMessage(
        TypableMessage(MessageType::View_Open_Forum_Article, AppState::CurrentUserContext()));
}

void Forum::OpenForumHome() {
    OpenForum(HOME);
    MessageCenter::SendMessage(
        TypableMessage(MessageType::View_Open_Forum_Home, AppState::CurrentUserContext()));
}

}  // namespace game
