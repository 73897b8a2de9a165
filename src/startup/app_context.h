#pragma once
#include "account/member_login.h"
#include "app/app_clock.h"
#include "app/app_device.h"
#include "app/app_log.h"
#include "app/app_models.h"
#include "app/app_state.h"
#include "app/dev_sign_in.h"
#include "app/fixed_rules.h"
#include "assets/icon_lookups.h"
#include "assets/item_icons.h"
#include "assets/skeleton_cache.h"
#include "assets/sprite_cache.h"
#include "assets/story_pictures.h"
#include "console/server_switch.h"
#include "native/crash_reports.h"
#include "native/permissions.h"
#include "startup/app_events.h"
#include "startup/app_life.h"
#include "startup/app_prompts.h"
#include "startup/network_watcher.h"
#include "ui/alerts/login_flow_alert.h"
#include "ui/tips/currency_tool_tips.h"

namespace game {

// What concerns the whole app and outlives scenes, relaunches and players, for the start-up, which touches
// all of it. It is the sum of its groups; everybody else includes the group that he needs and calls it by its
// own name: AppClock::UtcNow(). No two groups share a name.
class AppContext : public AppState,
                   public AppClock,
                   public AppDevice,
                   public AppLog,
                   public AppModels,
                   public DevSignIn,
                   public FixedRules,
                   public SpriteCache,
                   public IconLookups,
                   public ItemIcons,
                   public SkeletonCache,
                   public StoryPictures,
                   public AppLife,
                   public AppEvents,
                   public AppPrompts,
                   public NetworkWatcher,
                   public Permissions,
                   public CrashReports,
                   public ServerSwitch,
                   public MemberLogins,
                   public LoginFlowAlerts,
                   public CurrencyToolTips {
  public:
    AppContext() = delete;
};

}  // namespace game
