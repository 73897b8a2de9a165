#include "engine/scene/template.h"

#include "engine/scene/asset_finder.h"
#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"
#include "engine/scene/scene.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

enum class Mood { Calm, Wild };

class TestBase : public Component {
  public:
    void SetPower(int value) { power = value; }
    int power = 0;
};
class TestPart : public TestBase {
  public:
    void OnCreate() override { otherAtCreation = other.Get(); }
    Mood mood = Mood::Calm;
    Color tint;
    Ref<TestPart> other;
    TestPart* otherAtCreation = nullptr;
};

const RegisterComponent s_base = ComponentFields<TestBase>().Field("power", &TestBase::SetPower);
const RegisterComponent s_part =
    ComponentFields<TestPart, TestBase>("TestPart")
        .Field("mood", &TestPart::mood, {{"calm", Mood::Calm}, {"wild", Mood::Wild}})
        .Field("tint", &TestPart::tint)
        .Field("other", &TestPart::other);

class TestAssets : public AssetFinder {
  public:
    SpriteRef FindSprite(std::string_view) override { return nullptr; }
    std::shared_ptr<const Template> FindTemplate(std::string_view name) override {
        const auto found = templates.find(name);
        return found == templates.end() ? nullptr : found->second;
    }
    void Add(const std::string& name, std::string_view xml) { templates[name] = *Template::Parse(name, xml); }
    std::map<std::string, std::shared_ptr<const Template>, std::less<>> templates;
};

class TemplateTest : public testing::Test {
  protected:
    void SetUp() override { engine.SetAssets(&assets); }
    Engine engine;
    TestAssets assets;
};

TEST_F(TemplateTest, MakesNodesComponentsAndReferences) {
    assets.Add("icons/Coin.prefab", R"(<Node size="30 30"><TestPart power="7"/></Node>)");
    assets.Add("pages/Shop.prefab", R"(
        <Node anchors="fill">
            <TestPart mood="wild" tint="#ff800080" other="root/close"/>
            <Node name="root" anchors="fill">
                <Node name="close" anchors="top-right" size="80 60" position="-20 -30"><TestPart/></Node>
                <Place template="icons/Coin.prefab" name="coin" anchors="bottom"/>
            </Node>
        </Node>)");
    Node* page = assets.templates["pages/Shop.prefab"]->Instantiate();
    EXPECT_EQ(page->GetName(), "Shop(Clone)");
    const TestPart* part = page->Get<TestPart>();
    EXPECT_EQ(part->mood, Mood::Wild);
    EXPECT_EQ(part->tint, (Color{255, 128, 0, 128}));
    EXPECT_EQ(part->otherAtCreation, page->Find<TestPart>("root/close")) << "set before the first hook";
    EXPECT_EQ(page->Find("root/close")->GetSize(), (Vec2{80, 60}));
    EXPECT_EQ(page->Find<TestPart>("root/coin")->power, 7);
    EXPECT_EQ(page->Find("root/coin")->GetAnchorMin(), (Vec2{0.5f, 0}));
}

TEST_F(TemplateTest, APlacedPieceTakesNewValuesForWhatItHas) {
    assets.Add("Coin", R"(<Node><TestPart power="7" mood="wild"/></Node>)");
    assets.Add("Shop", R"(<Node><Place template="Coin" name="coin"><TestPart power="9"/></Place></Node>)");
    const Node* coin = assets.templates["Shop"]->Instantiate()->Find("coin");
    ASSERT_EQ(coin->GetComponents().size(), 1u);
    EXPECT_EQ(coin->Get<TestPart>()->power, 9);
    EXPECT_EQ(coin->Get<TestPart>()->mood, Mood::Wild);
}

TEST_F(TemplateTest, TellsEveryMistakeWithItsLine) {
    const auto parsed =
        Template::Parse("a.xml", "<Node>\n<TestPart colour='x'/>\n<Node widht='3'/>\n<Buton/>\n</Node>");
    ASSERT_FALSE(parsed);
    EXPECT_EQ(parsed.GetError().message,
              "a.xml:2: TestPart has no field 'colour'\na.xml:3: a node has no field 'widht'\na.xml:4: there "
              "is no component 'Buton'");
    EXPECT_THAT(Template::Parse("b.xml", "<Node>\n<Node></Node>").GetError().message, HasSubstr("b.xml:"));

    assets.Add("c.xml", "<Node>\n<TestPart power='much'/>\n<Place template='none'/>\n</Node>");
    EXPECT_THAT(assets.templates["c.xml"]->Check(),
                ElementsAre("c.xml:3: there is no template 'none'",
                            "c.xml:2: TestPart takes no 'much' as its power"));
}

TEST_F(TemplateTest, CircleOfTemplatesEnds) {
    assets.Add("loop", "<Node><Place template='loop'/></Node>");
    EXPECT_THAT(assets.templates["loop"]->Check(), ElementsAre(HasSubstr("circle")));
}

}  // namespace
}  // namespace engine
