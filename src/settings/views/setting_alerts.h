#pragma once

namespace game {

// The pop-ups that the settings lead to.
void OpenNotificationDetail();
void OpenLanguageDetail();
void OpenFaq();
void OpenCredits();
// His portrait among those that he has got so far.
void OpenPlayerAvataSetting();

}  // namespace game
