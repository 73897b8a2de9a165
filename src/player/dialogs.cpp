/*
 * Holds the current Dialogs, which is never null: a silent one steps in when none is set.
 */
#include "player/dialogs.h"

#include "app/texts.h"

namespace game {
namespace {

Dialogs s_silence;

}  // namespace

Dialogs* Dialogs::s_current = &s_silence;

void Dialogs::SetCurrent(Dialogs* dialogs) { s_current = dialogs ? dialogs : &s_silence; }

void ShowTips(const std::string& key) { Dialogs::Current().ShowTips(GetText(key)); }

}  // namespace game
