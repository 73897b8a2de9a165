#include "mail/announcements.h"

namespace game {

void Announcements::InitAnnouncement() {}

}  // namespace game
