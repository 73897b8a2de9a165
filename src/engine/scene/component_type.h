#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>
#include <utility>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/base/text_values.h"
#include "engine/draw/sprite.h"
#include "engine/scene/node.h"

namespace engine {

class AssetFinder;
class Template;

// What the text of a template's field may refer to.
struct FieldContext {
    const Node& root;  // of the template that names the field
    AssetFinder* assets = nullptr;
};

// Each reads one kind of value from a template's text; false when the text is no such value.
bool ReadField(std::string_view text, const FieldContext&, bool& value);
bool ReadField(std::string_view text, const FieldContext&, int& value);
bool ReadField(std::string_view text, const FieldContext&, float& value);
bool ReadField(std::string_view text, const FieldContext&, std::string& value);
bool ReadField(std::string_view text, const FieldContext&, Vec2& value);   // "3 4.5"
bool ReadField(std::string_view text, const FieldContext&, Edges& value);  // left, bottom, right, top
bool ReadField(std::string_view text, const FieldContext&, Color& value);  // "#rrggbb" or "#rrggbbaa"
bool ReadField(std::string_view text, const FieldContext&, SpriteRef& value);
bool ReadField(std::string_view text, const FieldContext&,
               Ref<Node>& value);  // a path below the root, "." for itself
bool ReadField(std::string_view text, const FieldContext&, std::shared_ptr<const Template>& value);
template <class T>
    requires std::is_base_of_v<Component, T>
bool ReadField(std::string_view text, const FieldContext& context, Ref<T>& value) {
    Ref<Node> node;
    if (!ReadField(text, context, node)) return false;
    value = Ref<T>(node->template Get<T>());
    return bool(value);
}
// Several of them: "frame|frame/icon".
template <class T>
bool ReadField(std::string_view text, const FieldContext& context, std::vector<T>& values) {
    for (const std::string_view piece : Split(text, '|'))
        if (!piece.empty() && !ReadField(piece, context, values.emplace_back())) return false;
    return true;
}

// A component class as page templates see it: its name, its fields, and how to make one.
class ComponentType {
  public:
    struct Field {
        std::string name;
        std::function<bool(Component&, std::string_view text, const FieldContext&)> set;
    };

    std::string name;  // empty for a base class that only lends its fields
    std::type_index type;
    std::type_index base;
    std::vector<Field> fields;
    std::function<std::unique_ptr<Component>()> create;
    uint32_t hooks = 0;

    static const ComponentType* Find(std::string_view name);
    // A field of the class or of one of its bases.
    const Field* FindField(std::string_view field) const;

  protected:
    ComponentType(std::string name, std::type_index type, std::type_index base)
        : name(std::move(name)), type(type), base(base) {}
    static void Add(std::shared_ptr<const ComponentType> type);
};

// Makes a component class known to templates. In its .cpp:
//
//   static const RegisterComponent s_image = ComponentFields<Image, Graphic>("Image")
//       .Field("sprite", &Image::SetSprite)
//       .Field("mode", &Image::SetMode, {{"simple", ImageMode::Simple}, {"sliced", ImageMode::Sliced}});
//
// The second class is the nearest base with fields of its own; leave it out when there is none.
template <class T, class Base = Component>
class ComponentFields : public ComponentType {
  public:
    explicit ComponentFields(std::string name = "")
        : ComponentType(std::move(name), typeid(T), typeid(Base)) {
        hooks = HooksOf<T>();
        if constexpr (!std::is_abstract_v<T> && std::is_default_constructible_v<T>)
            create = [] { return std::make_unique<T>(); };
    }

    template <class Owner, class Value>
    ComponentFields& Field(std::string field, Value Owner::* member) {
        return AddField<Value>(std::move(field),
                               [member](T& component, Value value) { component.*member = std::move(value); });
    }
    template <class Owner, class Value>
    ComponentFields& Field(std::string field, void (Owner::*setter)(Value)) {
        using Plain = std::remove_cvref_t<Value>;
        return AddField<Plain>(
            std::move(field), [setter](T& component, Plain value) { (component.*setter)(std::move(value)); });
    }
    // For an enumeration: the names of its values.
    template <class Owner, class Enum>
    ComponentFields& Field(std::string field, void (Owner::*setter)(Enum),
                           std::vector<std::pair<std::string_view, Enum>> names) {
        return AddNamed<Enum>(
            std::move(field), [setter](T& component, Enum value) { (component.*setter)(value); },
            std::move(names));
    }
    template <class Owner, class Enum>
        requires std::is_enum_v<Enum>
    ComponentFields& Field(std::string field, Enum Owner::* member,
                           std::vector<std::pair<std::string_view, Enum>> names) {
        return AddNamed<Enum>(
            std::move(field), [member](T& component, Enum value) { component.*member = value; },
            std::move(names));
    }

  private:
    friend class RegisterComponent;

    template <class Value, class Set>
    ComponentFields& AddField(std::string field, Set set) {
        fields.push_back({std::move(field),
                          [set](Component& component, std::string_view text, const FieldContext& context) {
                              Value value{};
                              if (!ReadField(text, context, value)) return false;
                              set(static_cast<T&>(component), std::move(value));
                              return true;
                          }});
        return *this;
    }
    template <class Enum, class Set>
    ComponentFields& AddNamed(std::string field, Set set,
                              std::vector<std::pair<std::string_view, Enum>> names) {
        fields.push_back({std::move(field),
                          [set, names](Component& component, std::string_view text, const FieldContext&) {
                              for (const auto& [name, value] : names)
                                  if (name == text) return set(static_cast<T&>(component), value), true;
                              return false;
                          }});
        return *this;
    }
};

class RegisterComponent : ComponentType {
  public:
    template <class T, class Base>
    RegisterComponent(const ComponentFields<T, Base>& type) : ComponentType("", typeid(T), typeid(Base)) {
        Add(std::make_shared<ComponentFields<T, Base>>(type));
    }
};

}  // namespace engine
