#pragma once
#include <string>

#include "ui/base_view.h"

namespace game {

struct SocialUserModel;

// Who another player is: his name and level, his guild, his server, his power. A page leaves out what it has
// no room for.
class SocialUserContentView : public BaseView {
  public:
    void UpdateContents(const SocialUserModel& player);

  private:
    void SetCardHeight(float height);
    void Set(const std::string& path, const std::string& text);
};

}  // namespace game
