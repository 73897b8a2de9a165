#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/result.h"

namespace engine {

class AssetFinder;
class Node;
struct TemplateElement;

// A page, an alert's content or a list's cell as it is written in content/pages: an XML file of nodes and
// components, from which any number of copies can be made.
//
//   <Node name="LoadingPage" anchors="fill">
//       <Node name="tip" anchors="bottom" size="600 80"><Text text="Just a moment …" size="28"/></Node>
//       <Place template="ab_startup/ButtonGreen" name="stop" anchors="center"/>
//   </Node>
//
// <Node> is a child and <Place> a child made from another template; every other element is a component with
// its fields. Below <Place>, a component that the other template has already gets new values. A <Node> there
// is always another child, also beside one of its name.
//
// A node takes: name, tag, layer, active, anchors (a name such as "top-left", "top", "fill-top", "fill", or
// four numbers), pivot, position, size, margins (left bottom right top, inwards), scale, rotation, and
// rect="false" for an object of the world.
class Template {
  public:
    ~Template();

    // `path` is the asset path; it names the copies and stands before every complaint. All that is wrong with
    // the text's structure, component and field names is told in one Error, a line each.
    static Result<std::shared_ptr<const Template>> Parse(std::string path, std::string_view xml);

    const std::string& GetPath() const { return m_path; }
    const std::string& GetName() const { return m_name; }  // the file's name without folders and extension

    // Makes a copy, named after the template with "(Clone)" behind it. Its hooks run when it is complete. A
    // field that can't be set is logged and keeps its start value.
    Node* Instantiate(Node* parent = nullptr) const;

    // Makes a copy that never comes alive, and tells every value that doesn't fit, file and line before it.
    std::vector<std::string> Check() const;

  private:
    explicit Template(std::string path);
    Node* Make(Node* parent, int depth, std::vector<std::string>& complaints) const;

    std::string m_path;
    std::string m_name;
    std::unique_ptr<TemplateElement> m_root;
};

}  // namespace engine
