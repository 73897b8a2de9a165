#include "tutorial/guide_screen.h"

namespace game {
namespace {

GuideScreen* s_current = nullptr;

}  // namespace

GuideScreen& GuideScreen::Current() {
    static GuideScreen s_empty;
    return s_current ? *s_current : s_empty;
}

void GuideScreen::SetCurrent(GuideScreen* screen) { s_current = screen; }

}  // namespace game
