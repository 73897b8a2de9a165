/*
 * Builds the rows of the first settings tab and handles the two that change something in place,
 * music and sound. A touch on one of these moves its level on in the user model, saves the model
 * and rebuilds the rows, which read the level back from there. The model is thus the one place
 * where the level stands, and the view keeps no copy that could differ. The other rows just call a
 * function that opens or requests something.
 */
#include <array>

#include "app/app_state.h"
#include "app/audio_manager.h"
#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "mail/announcements.h"
#include "player/stored_feature.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "settings/setting_model.h"
#include "settings/views/setting_alerts.h"
#include "settings/views/setting_rows_view.h"
#include "steps/sources/health_kit.h"
#include "steps/step_sources.h"

namespace game {
namespace {

struct LevelLook {
    const char *icon, *state;
};
// The number of a VolumeType is the index here, so the order must follow the enum, with silence
// first. The size of the table also sets where GetNextLevel wraps round.
constexpr std::array<LevelLook, 4> LEVELS{{{"icon_soundoff_setting", "setting.setting.desc.off"},
                                           {"icon_soundon_setting_01", "setting.setting.desc.low"},
                                           {"icon_soundon_setting_02", "setting.setting.desc.middle"},
                                           {"icon_soundon_setting_03", "setting.setting.desc.high"}}};

// One louder, and silent after the loudest. A level that there isn't, from a damaged save, stays.
VolumeType GetNextLevel(VolumeType level) {
    // For four levels, 0 becomes 1, and 3 becomes (3 + 1) % 4 = 0. A negative number turns into a
    // huge one as size_t, so the one comparison catches it as well.
    const auto value = size_t(level);
    return value < LEVELS.size() ? VolumeType((value + 1) % LEVELS.size()) : level;
}

}  // namespace

// The first tab of the settings: help, reminders, how loud the game is, its language, and the news.
class SettingContentView : public SettingRowsView {
  private:
    Rows SetupViewModels() override {
        const AudioSettings& audio = AppState::CurrentUserContext()->model().Setting->audio;
        Rows rows;
        // Where shortcuts aren't supported the row is left out, and the help row comes first.
        if (SiriShortcutWrapper::SupportSiriShortcut())
            rows.push_back(MakeRow("icon_siri_setting", "setting.aboutUs.siriShortCut",
                                   &StepSources::ShowSiriShortCutAlert));
        rows.push_back(MakeRow("icon_faq_setting", "setting.setting.faq", &OpenFaq));
        rows.push_back(MakeRow("icon_tutorial_setting", "setting.setting.tutorial", &OpenFaq));
        rows.push_back(
            MakeRow("icon_notification_setting", "setting.setting.notification", &OpenNotificationDetail));
        rows.push_back(MakeLevelRow(audio.BGMType, "setting.setting.music", [this] { OnClickedMusic(); }));
        rows.push_back(MakeLevelRow(audio.SoundType, "setting.setting.sound", [this] { OnClickedSound(); }));
        rows.push_back(MakeRow("language", "setting.setting.language", &OpenLanguageDetail));
        rows.push_back(MakeRow("icon_notice_setting", "setting.setting.notice",
                               [] { player<Announcements>().RequestAnnouncement(true); }));
        return rows;
    }

    static SettingItemCellViewModel MakeLevelRow(VolumeType level, const char* title,
                                                 std::function<void()> buttonEvent) {
        // The same range check as in GetNextLevel: a level outside the table gets empty texts
        // instead of a read past the end.
        const LevelLook look = size_t(level) < LEVELS.size() ? LEVELS[size_t(level)] : LevelLook{"", ""};
        SettingItemCellViewModel row = MakeRow(look.icon, title, std::move(buttonEvent));
        // Silence has the muted colour, and the other levels share the green one.
        row.componentTypes.push_back(level == VolumeType::Mute ? ComponentType::State_PurpleNormal
                                                               : ComponentType::State_GreenExtra);
        // Looks at the first character, so the empty text of an unknown level isn't looked up as a
        // key and the state stays blank.
        if (*look.state) row.state = GetText(look.state);
        return row;
    }

    void OnClickedMusic() {
        AudioSettings& audio = AppState::CurrentUserContext()->model().Setting->audio;
        audio.BGMType = GetNextLevel(audio.BGMType);
        // Music may be playing already, so the new level is passed on at once; OnClickedSound has
        // no such step.
        AudioManager::SwitchBGMVolume(audio.BGMType);
        SaveAndShow();
    }
    // Each effect asks for its level when it begins.
    void OnClickedSound() {
        AudioSettings& audio = AppState::CurrentUserContext()->model().Setting->audio;
        audio.SoundType = GetNextLevel(audio.SoundType);
        SaveAndShow();
    }
    void SaveAndShow() {
        // Both callers have changed the model before this. The reload then builds the rows from
        // that same model, so icon, word and colour change together.
        STORED_SETTINGS.save(AppState::CurrentUserContext()->model());
        ForceReloadData();
    }
};

static const engine::RegisterComponent s_settingContentView =
    engine::ComponentFields<SettingContentView>("SettingContentView");

}  // namespace game
