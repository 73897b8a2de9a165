#include "ui/widgets/avatar_bar.h"

#include "app/texts.h"
#include "assets/icon_lookups.h"
#include "assets/sprite_cache.h"
#include "assets/view_item_type.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "proto/player_config.pb.h"
#include "storage/config_access.h"
#include "ui/buttons/button_com.h"
#include "ui/icons/icon_parts.h"
#include "ui/widgets/progress_bar.h"

namespace game {
namespace {

using engine::Vec2;

constexpr float SPACE_TOP = 6, SPACE_RIGHT = 15;
constexpr float AVATAR_SIZE = AvatarBar::HEIGHT - SPACE_TOP;
constexpr float BADGE_SIZE = 38;
constexpr Vec2 TOP_LEFT{0, 1}, BOTTOM_LEFT{0, 0};

engine::Image* AddPicture(engine::Node& parent, const char* name, const IconPlace& place, ViewItemType type,
                          engine::ImageMode mode = engine::ImageMode::Simple) {
    engine::Image* image = AddIconImage(parent, name, place);
    image->SetSprite(SpriteCache::GetButtonIconSprite(type));
    image->SetMode(mode);
    image->SetKeepAspect(mode == engine::ImageMode::Simple);
    return image;
}

engine::Text* AddFixedText(engine::Node& parent, const char* name, const IconPlace& place, float size) {
    engine::Text* text = AddIconText(parent, name, place, size, engine::TextAlignment::MiddleCenter);
    text->SetTouchTarget(false);
    return text;
}

}  // namespace

void AvatarBar::Init() {
    GetNode().GiveRect();
    GetNode().SetSize({WIDTH, HEIGHT});
    SetupContents();
}

void AvatarBar::SetupContents() {
    if (!m_bg)
        m_bg = &AddPicture(GetNode(), "bg", AtCorner(TOP_LEFT, {0, 0}, {WIDTH, HEIGHT}),
                           ViewItemType::AvatarBar_Bg, engine::ImageMode::Sliced)
                    ->GetNode();
    AddAvatar();
    AddName();
    AddLevel();
}

void AvatarBar::AddAvatar() {
    const IconPlace place = AtCorner(TOP_LEFT, {0, -SPACE_TOP}, {AVATAR_SIZE, AVATAR_SIZE});
    m_avatar = AddIconImage(GetNode(), "avatar", place);
    engine::Image* frame = AddPicture(GetNode(), "avatar_frame", place, ViewItemType::Frame_IconHero);
    frame->SetTouchTarget(true);
    m_avatarButton = frame->GetNode().Add<ButtonCom>();
    m_avatarButton->SetTarget(m_avatar);
    m_avatarButton->GetOnClick().Add([this] { m_onClick.Invoke(); });
    AddPicture(GetNode(), "set_flag", AtCorner(TOP_LEFT, {2, -3}, {36, 38}),
               ViewItemType::AvatarBar_Head_Set);
}

void AvatarBar::AddName() {
    const Vec2 size{WIDTH - AVATAR_SIZE - SPACE_RIGHT, 45};
    engine::Image* plate = AddPicture(GetNode(), "name_bg", AtCorner(TOP_LEFT, {AVATAR_SIZE, -12}, size),
                                      ViewItemType::AvatarBar_Name_Bg, engine::ImageMode::Sliced);
    m_nameText =
        AddFixedText(plate->GetNode(), "name", AtCorner(TOP_LEFT, {10, 0}, {size.x - 20, size.y}), 22);
    m_nameText->SetRich(false);  // players write it
}

void AvatarBar::AddLevel() {
    engine::Image* badge = AddIconImage(
        GetNode(), "lv_bg", AtCorner(BOTTOM_LEFT, {AVATAR_SIZE - SPACE_RIGHT, 0}, {BADGE_SIZE, BADGE_SIZE}));
    badge->SetSprite(SpriteCache::LoadCachedSprite("currency_icon_old"));
    m_levelText = AddFixedText(badge->GetNode(), "lv", {.size = {BADGE_SIZE, BADGE_SIZE}}, 20);

    const Vec2 right{1, 0.5f};
    engine::Node* bar = AddIconPart(badge->GetNode(), "progressBar",
                                    {.anchorMin = right, .anchorMax = right, .pivot = {0, 0.5f}});
    m_progressBar = bar->Add<ProgressBar>();
    m_progressBar->Init(WIDTH - AVATAR_SIZE - BADGE_SIZE, 16,
                        SpriteCache::GetButtonIconSprite(ViewItemType::AvatarBar_Progress_Bg),
                        SpriteCache::GetButtonIconSprite(ViewItemType::AvatarBar_Progress_Filler),
                        engine::ImageMode::Sliced, engine::ImageMode::Simple, 0, -2);
    m_progressBar->bg()->SetAlpha(0.4f);
}

void AvatarBar::UpdateContents(engine::SpriteRef avatar, const std::string& name, const std::string& lv,
                               float lvProgress) {
    if (!m_avatar) return;
    m_nameText->SetText(name.empty() ? GetText("setting.account.defualtname") : name);
    m_levelText->SetText(lv);
    m_progressBar->UpdateContents(lvProgress);
    m_avatar->SetSprite(std::move(avatar));
}

void AvatarBar::ShowPlayer() {
    const UserModel& user = AppState::CurrentUserContext()->model();
    const auto* level = GetConfig<Torvane::Game::PBPlayerLevelConfig>(user.UserLevel());
    const float progress = level && level->exp() > 0 ? float(user.GetUserExp()) / float(level->exp()) : 0;
    UpdateContents(IconLookups::GetHeroAvata(user.userProfileImage), user.userName,
                   std::to_string(user.UserLevel()), progress);
}

static const engine::RegisterComponent s_avatarBar = engine::ComponentFields<AvatarBar>("AvatarBar");

}  // namespace game
