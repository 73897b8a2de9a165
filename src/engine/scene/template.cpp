/*
 * Turns XML into a tree of elements once and makes node trees from it any number of times. Parse
 * checks the structure and the names of components and fields but keeps the values as text; Make
 * creates nodes and components first and then reads the texts into them. A placed template is made
 * completely by its own Make before the placing element puts its fields, components and children
 * on top. Copies stay switched off until Instantiate turns them on; Check takes the same path and
 * never does.
 */
#include "engine/scene/template.h"

#include <pugixml.hpp>

#include "engine/base/log.h"
#include "engine/scene/asset_finder.h"
#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"
#include "engine/scene/scene.h"

namespace engine {

// One node of a template, with its components and children.
struct TemplateElement {
    // Stays text because a reference can only be resolved against the nodes of a particular copy.
    struct Value {
        std::string field;
        std::string text;
    };
    struct Part {
        const ComponentType* type;
        std::vector<Value> values;
        int line;
    };

    std::vector<Value> values;
    std::vector<Part> components;
    std::vector<std::unique_ptr<TemplateElement>> children;
    std::string placed;  // the other template that this node is a copy of
    int line = 0;

    // A field that isn't written gives false, so Says("rect", "false") is true only for an
    // explicit refusal, and having a rectangle is the default.
    bool Says(std::string_view field, std::string_view text) const {
        return std::any_of(values.begin(), values.end(),
                           [&](const Value& value) { return value.field == field && value.text == text; });
    }
};

namespace {

// Templates that place each other in a circle would never end.
constexpr int MAX_DEPTH = 16;

// What a node takes, in the order in which it is applied: anchors before sizes, sizes before places.
constexpr const char* NODE_FIELDS[] = {"name",  "tag",  "layer",    "active",  "rect",  "anchors",
                                       "pivot", "size", "position", "margins", "scale", "rotation"};

// Where min and max agree on an axis, the node hangs on a point; where they differ, it stretches
// between them. Y grows upwards, so the top is 1.
struct AnchorName {
    std::string_view name;
    Vec2 min, max;
};
constexpr AnchorName ANCHOR_NAMES[] = {
    {"top-left", {0, 1}, {0, 1}},           {"top", {0.5f, 1}, {0.5f, 1}},
    {"top-right", {1, 1}, {1, 1}},          {"left", {0, 0.5f}, {0, 0.5f}},
    {"center", {0.5f, 0.5f}, {0.5f, 0.5f}}, {"right", {1, 0.5f}, {1, 0.5f}},
    {"bottom-left", {0, 0}, {0, 0}},        {"bottom", {0.5f, 0}, {0.5f, 0}},
    {"bottom-right", {1, 0}, {1, 0}},       {"fill", {0, 0}, {1, 1}},
    {"fill-top", {0, 1}, {1, 1}},           {"fill-middle", {0, 0.5f}, {1, 0.5f}},
    {"fill-bottom", {0, 0}, {1, 0}},        {"fill-left", {0, 0}, {0, 1}},
    {"fill-center", {0.5f, 0}, {0.5f, 1}},  {"fill-right", {1, 0}, {1, 1}},
};

bool SetAnchors(Node& node, std::string_view text, const FieldContext& context) {
    for (const AnchorName& anchor : ANCHOR_NAMES) {
        if (anchor.name != text) continue;
        node.SetAnchors(anchor.min, anchor.max);
        // Along a filled side the rectangle is as large as its parent, unless a size or margins say
        // otherwise.
        const Vec2 size = node.GetSizeDelta();
        // With "fill-top" a size of (200, 80) becomes (0, 80): x runs from 0 to 1 and is filled,
        // while y stays at 1 and keeps its height.
        node.SetSizeDelta(
            {anchor.min.x == anchor.max.x ? size.x : 0, anchor.min.y == anchor.max.y ? size.y : 0});
        return true;
    }
    // No name matched, so four numbers are expected: "0 0 1 0.5" fills the lower half. The size is
    // left as it was here.
    Edges numbers;
    if (!ReadField(text, context, numbers)) return false;
    node.SetAnchors({numbers.left, numbers.bottom}, {numbers.right, numbers.top});
    return true;
}

bool SetScale(Node& node, std::string_view text, const FieldContext& context) {
    float both = 1;
    Vec2 each;
    if (ReadField(text, context, both))
        each = {both, both};
    else if (!ReadField(text, context, each))
        return false;
    node.SetScale(each);
    return true;
}

template <class Value, class Set>
bool ReadAndSet(std::string_view text, const FieldContext& context, Set set) {
    // The setter runs only after a successful read, so a bad text leaves the node's old value.
    Value value{};
    if (!ReadField(text, context, value)) return false;
    set(value);
    return true;
}

bool SetNodeField(Node& node, std::string_view field, std::string_view text, const FieldContext& context) {
    if (field == "name")
        return ReadAndSet<std::string>(text, context, [&](const std::string& name) { node.SetName(name); });
    if (field == "tag")
        return ReadAndSet<std::string>(text, context, [&](const std::string& tag) { node.SetTag(tag); });
    if (field == "active" || field == "rect")
        return text == "true" || text == "false";  // used when the node is made
    if (field == "layer")
        return ReadAndSet<int>(text, context, [&](int layer) { node.SetLayerOfTree(layer); });
    if (field == "anchors") return SetAnchors(node, text, context);
    if (field == "pivot") return ReadAndSet<Vec2>(text, context, [&](Vec2 pivot) { node.SetPivot(pivot); });
    if (field == "size") return ReadAndSet<Vec2>(text, context, [&](Vec2 size) { node.SetSizeDelta(size); });
    if (field == "position")
        return ReadAndSet<Vec2>(text, context, [&](Vec2 position) { node.SetAnchoredPosition(position); });
    // Right and top are negated because margins count inwards: "10 20 30 40" gives the offsets
    // (10, 20) and (-30, -40).
    if (field == "margins")
        return ReadAndSet<Edges>(text, context,
                                 [&](Edges m) { node.SetOffsets({m.left, m.bottom}, {-m.right, -m.top}); });
    if (field == "scale") return SetScale(node, text, context);
    if (field == "rotation")
        return ReadAndSet<float>(text, context, [&](float degrees) { node.SetRotation(degrees); });
    return false;
}

// Turns the XML into elements and collects everything that is wrong with it.
class Reader {
  public:
    // Neither the path nor the text is copied, so both must outlive the Reader.
    Reader(const std::string& path, std::string_view text) : m_path(path), m_text(text) {}

    std::unique_ptr<TemplateElement> ReadNode(const pugi::xml_node& xml) {
        auto element = std::make_unique<TemplateElement>();
        element->line = GetLine(xml.offset_debug());
        // Collected in the order of NODE_FIELDS instead of the file's, so margins written before
        // anchors are still applied after them.
        for (const char* field : NODE_FIELDS)
            if (const auto value = xml.attribute(field)) element->values.push_back({field, value.value()});
        const bool isPlaced = std::string_view(xml.name()) == "Place";
        if (isPlaced) element->placed = xml.attribute("template").value();
        if (isPlaced && element->placed.empty()) Complain(element->line, "<Place> needs a template");
        for (const auto& attribute : xml.attributes()) {
            const std::string_view name = attribute.name();
            const bool isKnown =
                (isPlaced && name == "template") ||
                std::find(std::begin(NODE_FIELDS), std::end(NODE_FIELDS), name) != std::end(NODE_FIELDS);
            if (!isKnown) Complain(element->line, fmt::format("a node has no field '{}'", name));
        }
        for (const auto& child : xml.children()) {
            if (child.type() != pugi::node_element) continue;
            const std::string_view name = child.name();
            if (name == "Node" || name == "Place")
                element->children.push_back(ReadNode(child));
            else
                ReadComponent(child, *element);
        }
        return element;
    }

    void Complain(int line, const std::string& what) {
        if (!m_problems.empty()) m_problems += '\n';
        m_problems += fmt::format("{}:{}: {}", m_path, line, what);
    }

    // Counts on from the last answer: nodes are asked for in the order in which they stand.
    int GetLine(ptrdiff_t offset) {
        // A negative offset, which pugixml gives when it doesn't know the place, counts as the
        // start of the text.
        const size_t end = std::min(size_t(std::max<ptrdiff_t>(offset, 0)), m_text.size());
        if (end < m_countedTo) {
            m_countedTo = 0;
            m_line = 1;
        }
        m_line +=
            int(std::count(m_text.begin() + ptrdiff_t(m_countedTo), m_text.begin() + ptrdiff_t(end), '\n'));
        m_countedTo = end;
        return m_line;
    }

    const std::string& GetProblems() const { return m_problems; }

  private:
    void ReadComponent(const pugi::xml_node& xml, TemplateElement& element) {
        const int line = GetLine(xml.offset_debug());
        const ComponentType* type = ComponentType::Find(xml.name());
        // A type without `create` can't be made from a template and counts as unknown.
        if (!type || !type->create)
            return Complain(line, fmt::format("there is no component '{}'", xml.name()));
        TemplateElement::Part part{type, {}, line};
        for (const auto& attribute : xml.attributes()) {
            // The value is kept even so, which has no effect, as Parse returns no template once
            // there is a problem.
            if (!type->FindField(attribute.name()))
                Complain(line, fmt::format("{} has no field '{}'", xml.name(), attribute.name()));
            part.values.push_back({attribute.name(), attribute.value()});
        }
        element.components.push_back(std::move(part));
    }

    const std::string& m_path;
    std::string_view m_text;
    size_t m_countedTo = 0;
    int m_line = 1;
    std::string m_problems;
};

}  // namespace

Template::Template(std::string path) : m_path(std::move(path)) {
    m_name = m_path.substr(m_path.rfind('/') + 1);  // the whole path when it has no folder
    // Only the last extension goes, and a name without a dot stays whole, as rfind then gives
    // npos. "ab_startup/ButtonGreen.xml" ends as "ButtonGreen".
    m_name = m_name.substr(0, m_name.rfind('.'));
}

// Defined here because TemplateElement is only declared in the header, and unique_ptr needs the
// whole type to delete it.
Template::~Template() = default;

Result<std::shared_ptr<const Template>> Template::Parse(std::string path, std::string_view xml) {
    std::shared_ptr<Template> made(new Template(std::move(path)));
    Reader reader(made->m_path, xml);
    pugi::xml_document document;
    const pugi::xml_parse_result parsed = document.load_buffer(xml.data(), xml.size());
    if (!parsed)
        return Error{
            fmt::format("{}:{}: {}", made->m_path, reader.GetLine(parsed.offset), parsed.description())};
    const pugi::xml_node root = document.document_element();
    if (std::string_view(root.name()) != "Node")
        return Error{fmt::format("{}:1: a template begins with <Node>", made->m_path)};
    // The elements copy their strings, so they don't depend on the document or the text after
    // this.
    made->m_root = reader.ReadNode(root);
    if (!reader.GetProblems().empty()) return Error{reader.GetProblems()};
    return std::shared_ptr<const Template>(std::move(made));
}

// Makes the whole tree, switched off, before any field is set: a field may refer to any node of it.
class TemplateMaker {
  public:
    TemplateMaker(const std::string& path, std::vector<std::string>& complaints)
        : m_path(path), m_complaints(complaints) {}

    using MakePlaced = std::function<Node*(const Template&, Node& parent)>;

    // Creates what the element tree names and notes in m_nodes and m_parts which element belongs
    // to which object, so that SetFields can fill them in later.
    void MakeParts(Node& node, const TemplateElement& element, const MakePlaced& makePlaced) {
        for (const TemplateElement::Part& part : element.components) {
            // Below <Place>, a component of the same type is reused and keeps the values that
            // aren't named here. On a plain node, two elements of one type make two components.
            Component* component = FindOfType(node, *part.type);
            if (element.placed.empty() || !component) {
                auto made = part.type->create();
                component = made.get();
                node.Adopt(std::move(made), part.type->hooks);
            }
            m_parts.push_back({component, &part});
        }
        for (const auto& child : element.children) {
            Node* made =
                child->placed.empty() ? node.CreateChild("Node") : MakeOther(node, *child, makePlaced);
            if (!made) continue;
            if (child->Says("active", "false")) made->SetActive(false);
            if (!child->Says("rect", "false")) made->GiveRect();
            // A parent is listed before its children, so its fields are set first.
            m_nodes.push_back({made, child.get()});
            MakeParts(*made, *child, makePlaced);
        }
    }

    // The root's own fields aren't set here, since MakeParts lists only children in m_nodes; Make
    // sets them beforehand. The root's components are in m_parts like the others.
    void SetFields(const Node& root) {
        const FieldContext context{root, Engine::Current().GetAssets()};
        // Names first: references are paths of names.
        for (const auto& [node, element] : m_nodes) SetNodeFields(*node, *element, context);
        for (const auto& [component, part] : m_parts)
            for (const auto& [field, text] : part->values)
                if (const auto* known = part->type->FindField(field);
                    known && !known->set(*component, text, context))
                    Complain(part->line,
                             fmt::format("{} takes no '{}' as its {}", part->type->name, text, field));
    }

    // One bad value is reported and doesn't keep the others from being set.
    void SetNodeFields(Node& node, const TemplateElement& element, const FieldContext& context) {
        for (const auto& [field, text] : element.values)
            if (!SetNodeField(node, field, text, context))
                Complain(element.line, fmt::format("a node takes no '{}' as its {}", text, field));
    }

  private:
    // Compares the exact class, so a component derived from the wanted type doesn't match.
    static Component* FindOfType(const Node& node, const ComponentType& type) {
        for (const auto& each : node.GetComponents()) {
            Component& component = *each;
            if (std::type_index(typeid(component)) == type.type) return &component;
        }
        return nullptr;
    }

    Node* MakeOther(Node& parent, const TemplateElement& element, const MakePlaced& makePlaced) {
        AssetFinder* assets = Engine::Current().GetAssets();
        const auto other = assets ? assets->FindTemplate(element.placed) : nullptr;
        // This copy already has the other template's values, since makePlaced runs that template's
        // whole Make; the placing element's values come later and win.
        if (other) return makePlaced(*other, parent);
        Complain(element.line, fmt::format("there is no template '{}'", element.placed));
        return nullptr;
    }

    void Complain(int line, const std::string& what) {
        m_complaints.push_back(fmt::format("{}:{}: {}", m_path, line, what));
    }

    const std::string& m_path;
    std::vector<std::string>& m_complaints;
    std::vector<std::pair<Node*, const TemplateElement*>> m_nodes;
    std::vector<std::pair<Component*, const TemplateElement::Part*>> m_parts;
};

Node* Template::Make(Node* parent, int depth, std::vector<std::string>& complaints) const {
    // The outermost copy has depth 0, so 17 copies can stand inside each other before the next one
    // is refused. Nesting that deep without a circle is refused as well.
    if (depth > MAX_DEPTH) {
        complaints.push_back(fmt::format("{}:1: templates place each other in a circle", m_path));
        return nullptr;
    }
    Node* root = parent ? parent->CreateChild(m_name + "(Clone)") : Node::Create(m_name + "(Clone)");
    // Switched off before anything is attached, so that components don't come alive half filled.
    root->SetActive(false);
    if (!m_root->Says("rect", "false")) root->GiveRect();

    TemplateMaker maker(m_path, complaints);
    // Runs under a root that is switched off, so setting the placed copy active here doesn't bring
    // it alive before the outer one is complete.
    maker.MakeParts(*root, *m_root, [&](const Template& other, Node& under) {
        Node* made = other.Make(&under, depth + 1, complaints);
        if (made) made->SetActive(!other.m_root->Says("active", "false"));
        return made;
    });
    std::string name = root->GetName();
    // Done before the children's fields, so a layer that the root gives its tree can still be
    // replaced by a child's own.
    maker.SetNodeFields(*root, *m_root, {*root, Engine::Current().GetAssets()});
    root->SetName(std::move(name));  // a copy is named after its template, whatever the first node is called
    maker.SetFields(*root);
    return root;
}

Node* Template::Instantiate(Node* parent) const {
    std::vector<std::string> complaints;
    Node* made = Make(parent, 0, complaints);
    for (const std::string& complaint : complaints) LogWarning(complaint);
    // Comes last, so that hooks find the fields set. A copy whose first node says active="false"
    // stays off.
    if (made) made->SetActive(!m_root->Says("active", "false"));
    return made;
}

std::vector<std::string> Template::Check() const {
    std::vector<std::string> complaints;
    // The copy is never switched on, and Destroy only marks it, so it goes with the next
    // DestroyMarked.
    if (Node* made = Make(nullptr, 0, complaints)) made->Destroy();
    return complaints;
}

}  // namespace engine
