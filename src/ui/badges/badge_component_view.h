#pragma once
#include <string>

#include "app/badge_type.h"
#include "ui/base_view.h"

namespace engine {
class Image;
}

namespace game {

class Message;

enum class BadgeShowType : int32_t { None = 0, Bg = 1 };

// What a button knows of its badge, whatever that looks like.
class IBadgeCom {
  public:
    virtual ~IBadgeCom() = default;
    virtual BadgeType type() const = 0;
    virtual void SetType(BadgeType type) = 0;
    virtual void UpdateContent(const Message* message) = 0;
    virtual void SetActive(bool active) = 0;
};

// The red dot itself.
class BadgeItemView : public BaseView {
  public:
    void Init();
    void UpdateSize();
    // From the middle of its badge.
    void UpdateContent(BadgeShowType showType, float anchoredPositionX, float anchoredPositionY);

  private:
    engine::Ref<engine::Image> m_bg;
};

// Shows a red dot while something waits for the player. The rule of its type decides that, each time it comes
// into view and each time a message for its type arrives. Without a rule, whoever put it there decides.
class BadgeComponentView : public BaseView, public IBadgeCom {
  public:
    int32_t userData = 0;  // which of many things it stands for: see the type's rule

    bool isInited() const { return bool(m_badge); }
    void Init();

    BadgeType type() const override { return m_type; }
    void SetType(BadgeType type) override { m_type = type; }
    void SetTypeName(const std::string& name);
    void UpdateContent(const Message* message) override;
    // Past all rules.
    void UpdateContent(BadgeShowType showType, float anchoredPositionX, float anchoredPositionY);
    void Show(bool isShown) {
        Init();
        UpdateContent(isShown ? BadgeShowType::Bg : BadgeShowType::None, 0, 0);
    }
    void SetActive(bool active) override { GetNode().SetActive(active); }

    void OnActivate() override;

  private:
    void OnUpdateBadge(Message& message) { UpdateContent(&message); }
    void OnGuildChanged(Message& message);
    void OnLevelUp(Message& message);

    BadgeType m_type = BadgeType::None;
    engine::Ref<BadgeItemView> m_badge;
};

// The bubble of the shop's and the quests' buttons. Those buttons show and hide it as a whole.
class BadgeIconComView : public BaseComponent, public IBadgeCom {
  public:
    BadgeType type() const override { return m_type; }
    void SetType(BadgeType type) override { m_type = type; }
    // No type has a rule for its bubble, so whatever is told only hides it.
    void UpdateContent(const Message* message) override;
    void SetActive(bool active) override { GetNode().SetActive(active); }

    engine::Image* checkImage() const { return m_checkImage.Get(); }

    void OnCreate() override;

  private:
    BadgeType m_type = BadgeType::None;
    engine::Ref<engine::Node> m_bgRect;
    engine::Ref<engine::Image> m_checkImage;
};

}  // namespace game
