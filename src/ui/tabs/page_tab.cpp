#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/tabs/tab_bar.h"

namespace game {

// A tab at the lower edge of a full page. The chosen one is yellow, higher, and says its name; the others
// show their icon alone. Place it from its template:
//   <Place template="PageTab" name="item_1"><PageTab icon="icon_bag"/><LocalizedText file="…"
//   key="…"/></Place>
class PageTab : public TabBarItem {
  public:
    engine::SpriteRef chosen, other;  // its ground

    void SetIcon(engine::SpriteRef icon) {
        if (auto* image = GetNode().Find<engine::Image>("icon")) image->SetSprite(std::move(icon));
    }

    void ShowChosen(bool isChosen) override {
        engine::Node& node = GetNode();
        node.SetSizeDelta({node.GetSizeDelta().x, isChosen ? 114.0f : 80.0f});
        if (engine::Image* ground = bgImage()) ground->SetSprite(isChosen ? chosen : other);
        if (engine::Text* title = titleText()) title->GetNode().SetActive(isChosen);
        if (engine::Node* icon = node.Find("icon")) icon->SetScale(isChosen ? 1 : 0.87f);
    }
    void OnCreate() override { ShowChosen(false); }
};

// A tab above its panel. All say their names, and the chosen one is yellow.
//   <Place template="HeadTab" name="item_1"><LocalizedText file="…" key="…"/></Place>
class HeadTab : public TabBarItem {
  public:
    engine::SpriteRef chosen, other;  // its ground

    void ShowChosen(bool isChosen) override {
        if (engine::Image* ground = bgImage()) ground->SetSprite(isChosen ? chosen : other);
    }
    void OnCreate() override { ShowChosen(false); }
};

static const engine::RegisterComponent s_headTab = engine::ComponentFields<HeadTab>("HeadTab")
                                                       .Field("chosen", &HeadTab::chosen)
                                                       .Field("other", &HeadTab::other);
static const engine::RegisterComponent s_pageTab = engine::ComponentFields<PageTab>("PageTab")
                                                       .Field("chosen", &PageTab::chosen)
                                                       .Field("other", &PageTab::other)
                                                       .Field("icon", &PageTab::SetIcon);

}  // namespace game
