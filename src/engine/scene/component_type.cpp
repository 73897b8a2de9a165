#include "engine/scene/component_type.h"

#include "engine/base/hex_color.h"
#include "engine/scene/asset_finder.h"

namespace engine {
namespace {

std::vector<std::shared_ptr<const ComponentType>>& AllTypes() {
    static std::vector<std::shared_ptr<const ComponentType>> s_types;
    return s_types;
}

// Stores what was read; false when that is nothing.
template <class Value>
bool Take(std::optional<Value> read, Value& value) {
    if (read) value = *read;
    return read.has_value();
}

// Exactly as many numbers as asked for, with blanks between them.
bool ReadNumbers(std::string_view text, std::initializer_list<float*> values) {
    for (float* value : values) {
        text = Trim(text);
        const size_t length = std::min(text.find_first_of(" \t\n"), text.size());
        if (!Take(ReadNumber<float>(text.substr(0, length)), *value)) return false;
        text.remove_prefix(length);
    }
    return Trim(text).empty();
}

}  // namespace

void ComponentType::Add(std::shared_ptr<const ComponentType> type) { AllTypes().push_back(std::move(type)); }

const ComponentType* ComponentType::Find(std::string_view name) {
    static const auto s_byName = [] {
        std::unordered_map<std::string_view, const ComponentType*> byName;
        for (const auto& type : AllTypes())
            if (!type->name.empty()) byName.emplace(type->name, type.get());
        return byName;
    }();
    const auto found = s_byName.find(name);
    return found == s_byName.end() ? nullptr : found->second;
}

const ComponentType::Field* ComponentType::FindField(std::string_view field) const {
    for (const Field& each : fields)
        if (each.name == field) return &each;
    for (const auto& other : AllTypes())
        if (other->type == base && other.get() != this) return other->FindField(field);
    return nullptr;
}

bool ReadField(std::string_view text, const FieldContext&, bool& value) {
    value = text == "true";
    return value || text == "false";
}
bool ReadField(std::string_view text, const FieldContext&, int& value) {
    return Take(ReadNumber<int>(Trim(text)), value);
}
bool ReadField(std::string_view text, const FieldContext&, float& value) {
    return Take(ReadNumber<float>(Trim(text)), value);
}
bool ReadField(std::string_view text, const FieldContext&, std::string& value) {
    value = text;
    return true;
}
bool ReadField(std::string_view text, const FieldContext&, Vec2& value) {
    return ReadNumbers(text, {&value.x, &value.y});
}
bool ReadField(std::string_view text, const FieldContext&, Edges& value) {
    return ReadNumbers(text, {&value.left, &value.bottom, &value.right, &value.top});
}

bool ReadField(std::string_view text, const FieldContext&, Color& value) {
    return Take(ReadHexColor(text), value);
}

bool ReadField(std::string_view text, const FieldContext& context, SpriteRef& value) {
    if (text.empty()) return true;
    if (context.assets) value = context.assets->FindSprite(text);
    return value != nullptr;
}

bool ReadField(std::string_view text, const FieldContext& context, Ref<Node>& value) {
    value = Ref<Node>(text == "." ? const_cast<Node*>(&context.root) : context.root.Find(text));
    return bool(value);
}

bool ReadField(std::string_view text, const FieldContext& context, std::shared_ptr<const Template>& value) {
    if (context.assets) value = context.assets->FindTemplate(text);
    return value != nullptr;
}

}  // namespace engine
