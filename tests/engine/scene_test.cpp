#include "engine/scene/scene.h"

#include "engine/scene/engine.h"

namespace engine {
namespace {

using testing::ElementsAre;

std::vector<std::string> s_calls;

class Witness : public Component {
  public:
    explicit Witness(std::string name = "") : m_name(std::move(name)) {}
    void OnCreate() override { Note("create"); }
    void OnActivate() override { Note("activate"); }
    void OnStart() override { Note("start"); }
    void OnFrame() override { Note("frame"); }
    void OnFixedStep() override { Note("step"); }
    void OnLateFrame() override { Note("late"); }
    void OnDeactivate() override { Note("deactivate"); }
    void OnDestroyed() override { Note("destroyed"); }

  private:
    void Note(const std::string& what) { s_calls.push_back(m_name + what); }
    std::string m_name;
};

class SceneTest : public testing::Test {
  protected:
    void SetUp() override { s_calls.clear(); }
    std::vector<std::string> TakeCalls() { return std::exchange(s_calls, {}); }
    Engine engine;
};

TEST_F(SceneTest, HooksRunInOrder) {
    Node* node = Node::Create("hero");
    node->SetActive(false);
    node->Add<Witness>();
    EXPECT_THAT(TakeCalls(), ElementsAre()) << "nothing runs on what was never active";

    node->SetActive(true);
    engine.Frame(0.02);
    EXPECT_THAT(TakeCalls(), ElementsAre("create", "activate", "start", "step", "frame", "late"));

    node->SetActive(false);
    node->SetActive(true);
    engine.Frame(0.001);
    EXPECT_THAT(TakeCalls(), ElementsAre("deactivate", "activate", "frame", "late"));

    const Ref<Node> reference(node);
    node->Destroy();
    EXPECT_TRUE(reference) << "it goes at the end of the frame";
    engine.Frame(0.001);
    EXPECT_FALSE(reference);
    EXPECT_THAT(TakeCalls(), ElementsAre("frame", "late", "deactivate", "destroyed"));
}

TEST_F(SceneTest, ParentSwitchesItsChildren) {
    Node* parent = Node::Create("parent");
    parent->CreateChild("child")->Add<Witness>("child ");
    parent->SetActive(false);
    parent->SetActive(true);
    EXPECT_THAT(TakeCalls(),
                ElementsAre("child create", "child activate", "child deactivate", "child activate"));
}

// Destroys its neighbour in the middle of the frame hooks.
class Killer : public Component {
  public:
    void OnFrame() override {
        if (victim) victim->SetActive(false);
        s_calls.push_back("killer");
    }
    Ref<Node> victim;
};

TEST_F(SceneTest, LeavingDuringTheWalkSkipsNobody) {
    Killer* killer = Node::Create("killer")->Add<Killer>();
    Node* first = Node::Create("first");
    first->Add<Killer>();
    Node::Create("last")->Add<Killer>();
    killer->victim = Ref<Node>(first);
    engine.Frame(0.001);
    EXPECT_THAT(TakeCalls(), ElementsAre("killer", "killer"));
}

// Opens something in the middle of the frame hooks, and switches itself off and on.
class Opener : public Component {
  public:
    void OnFrame() override {
        s_calls.push_back("opener");
        if (++m_frames > 3) return;
        if (m_frames == 1) Node::Create("page")->Add<Witness>();
        GetNode().SetActive(false);
        GetNode().SetActive(true);
    }

  private:
    int m_frames = 0;
};

TEST_F(SceneTest, WhoComesDuringAFrameIsStartedFirst) {
    Node::Create("opener")->Add<Opener>();
    engine.Frame(0.001);
    EXPECT_THAT(TakeCalls(), ElementsAre("opener", "create", "activate", "start", "late"));
    engine.Frame(0.001);
    EXPECT_THAT(TakeCalls(), ElementsAre("frame", "opener", "late"));
}

TEST_F(SceneTest, FindsByPathAmongEqualNames) {
    Node* root = Node::Create("UIRoot");
    root->CreateChild("AlertPage")->CreateChild("root");
    Node* close = root->CreateChild("AlertPage")->CreateChild("root")->CreateChild("Button (1)");
    EXPECT_EQ(engine.GetScene().Find("UIRoot/AlertPage/root/Button (1)"), close);
    EXPECT_EQ(engine.GetScene().Find("Button (1)"), close);
    EXPECT_EQ(root->Find("AlertPage/none"), nullptr);
    EXPECT_EQ(close->GetPath(), "/UIRoot/AlertPage/root/Button (1)");
}

TEST_F(SceneTest, LoadingASceneKeepsWhatIsMarked) {
    Node::Create("old");
    Node::Create("kept")->KeepAcrossScenes();
    engine.GetScene().Register("_Main", [](Scene& scene) { scene.CreateNode("new"); });
    engine.GetScene().Load("_Main");
    engine.Frame(0);
    EXPECT_EQ(engine.GetScene().Find("old"), nullptr);
    EXPECT_NE(engine.GetScene().Find("kept"), nullptr);
    EXPECT_NE(engine.GetScene().Find("new"), nullptr);
}

TEST_F(SceneTest, RectangleFollowsAnchorsAndPivot) {
    Node* parent = Node::Create("page");
    parent->GiveRect();
    parent->SetSize({750, 1334});
    Node* child = parent->CreateChild("bar");

    child->SetAnchors({0, 1}, {1, 1});
    child->SetPivot({0.5f, 1});
    child->SetInset(Edge::Top, 0, 93);
    child->SetSize(Axis::Horizontal, 700);
    EXPECT_EQ(child->GetSize(), (Vec2{700, 93}));
    EXPECT_EQ(child->GetSizeDelta(), (Vec2{-50, 93}));
    EXPECT_EQ(child->PointTo(*parent, {0, 0}), (Vec2{0, 667}));

    child->FillParent();
    child->SetOffsetMax({0, -88});
    EXPECT_EQ(child->GetSize(), (Vec2{750, 1246}));
    EXPECT_EQ(child->PointTo(*parent, child->GetRect().Max()), (Vec2{375, 579}));

    parent->SetSize({800, 1000});
    EXPECT_EQ(child->GetSize(), (Vec2{800, 912})) << "a stretched child follows its parent";
}

TEST_F(SceneTest, ReparentingMayKeepTheWorldPlace) {
    Node* from = Node::Create("from");
    from->SetLocalPosition({10, 0});
    from->SetScale(2);
    from->SetRotation(90);
    Node* to = Node::Create("to");
    to->SetLocalPosition({-5, 3});
    Node* node = from->CreateChild("node");
    node->SetLocalPosition({1, 0});

    node->SetParent(to, true);
    EXPECT_NEAR(node->GetWorldPosition().x, 10, 1e-4);
    EXPECT_NEAR(node->GetWorldPosition().y, 2, 1e-4);
    EXPECT_NEAR(node->GetScale().x, 2, 1e-4);
    EXPECT_NEAR(node->GetRotation(), 90, 1e-3);

    node->SetParent(from);
    EXPECT_NEAR(node->GetLocalPosition().x, 15, 1e-4) << "without it, the local place stays";
}

class Stack : public Component {
  public:
    void OnLayout() override {
        float y = 0;
        for (const auto& child : GetNode().GetChildren()) {
            child->SetAnchoredPosition({0, y});
            y += child->GetHeight();
        }
        ++runs;
    }
    int runs = 0;
};

TEST_F(SceneTest, LayoutRunsOnceAfterManyChanges) {
    Node* list = Node::Create("list");
    list->GiveRect();
    Stack* stack = list->Add<Stack>();
    for (int i = 0; i < 3; ++i) list->CreateChild("cell")->SetSizeDelta({10, 20});
    list->MarkLayout();
    engine.Frame(0);
    EXPECT_EQ(stack->runs, 1);
    EXPECT_EQ(list->GetChild(2)->GetAnchoredPosition().y, 40);

    const uint64_t changes = engine.GetScene().GetChangeCount();
    engine.Frame(0);
    EXPECT_EQ(stack->runs, 1);
    EXPECT_EQ(engine.GetScene().GetChangeCount(), changes)
        << "a frame in which nothing happens changes nothing";
}

}  // namespace
}  // namespace engine
