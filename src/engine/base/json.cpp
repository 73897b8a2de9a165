/*
 * Turns text into values and back with the nlohmann library, whose types stay inside this code.
 * For reading, the library reports each piece to a builder, which keeps a stack of pointers to the
 * open containers and puts every value into the innermost one. For writing, the value is first
 * copied, level by level, into the library's own kind. The readers give a fallback or a shared
 * empty value when the kind doesn't match, so lookups can be chained without checks.
 */
#include "engine/base/json.h"

#include <nlohmann/json.hpp>

namespace engine {

using Library = nlohmann::json;

// Hears the pieces of a text one after the other, and puts them together.
class Json::Builder : public Library::json_sax_t {
  public:
    Json root;

    bool null() override { return Put({}); }
    bool boolean(bool value) override { return Put(value); }
    bool number_integer(int64_t value) override { return Put(value); }
    bool number_unsigned(uint64_t value) override {
        // Numbers above the largest int64_t become doubles and may lose their last digits;
        // 9223372036854775808 is the first of them.
        return value <= uint64_t(INT64_MAX) ? Put(int64_t(value)) : Put(double(value));
    }
    bool number_float(double value, const std::string&) override { return Put(value); }
    bool string(std::string& value) override { return Put(std::move(value)); }
    bool binary(Library::binary_t&) override { return false; }
    bool start_object(size_t) override { return Open(Json::Object()); }
    bool start_array(size_t) override { return Open(Json::List()); }
    bool end_object() override { return Close(); }
    bool end_array() override { return Close(); }
    bool key(std::string& name) override {
        // Names inside a left-out container have no value to go with them.
        if (m_tooDeep == 0) m_name = std::move(name);
        return true;
    }
    // False stops the reading and makes the whole parse fail.
    bool parse_error(size_t, const std::string&, const Library::exception&) override { return false; }

  private:
    // Whoever walks a value calls himself for each level: one nested without end would use up the stack. What
    // lies deeper is left out.
    static constexpr size_t DEEPEST = 100;

    bool Put(Json value) {
        if (m_tooDeep == 0) *Place() = std::move(value);
        return true;
    }

    bool Open(Json container) {
        // With 100 containers open, the next one is only counted, and gets no entry in its parent.
        // A list inside it raises the count to 2, and two closings bring it back to 0 with the 100
        // untouched.
        if (m_tooDeep > 0 || m_open.size() == DEEPEST) {
            ++m_tooDeep;
            return true;
        }
        Json* const place = Place();
        *place = std::move(container);
        // The pointer stays good while it is on the stack: the parent gets no further element
        // before this container closes.
        m_open.push_back(place);
        return true;
    }

    bool Close() {
        // Must mirror the opening: a container that was only counted was never pushed, so popping
        // here would close the wrong one.
        if (m_tooDeep > 0)
            --m_tooDeep;
        else
            m_open.pop_back();
        return true;
    }

    // Where the next value belongs. What is open stays where it is: only the innermost container grows.
    Json* Place() {
        if (m_open.empty()) return &root;
        // If an object has the same name twice, this finds the entry already there, and the later
        // value replaces the earlier one.
        if (m_open.back()->IsObject())
            return &std::get<Json::Object>(m_open.back()->m_value)[std::move(m_name)];
        return &std::get<Json::List>(m_open.back()->m_value).emplace_back();
    }

    std::vector<Json*> m_open;
    size_t m_tooDeep = 0;  // levels that are open and left out
    std::string m_name;
};

namespace {

Library ToLibrary(const Json& value) {
    if (value.IsText()) return value.Text();
    // Asked before the general number, which whole ones are too; otherwise 120 would be written as
    // 120.0.
    if (value.IsWhole()) return value.Whole();
    if (value.IsNumber()) return value.Number();
    if (value.IsList()) {
        Library list = Library::array();
        for (const Json& element : value.Elements()) list.push_back(ToLibrary(element));
        return list;
    }
    if (value.IsObject()) {
        Library object = Library::object();
        for (const auto& [name, member] : value.Members()) object[name] = ToLibrary(member);
        return object;
    }
    // Only nothing, true and false are left here.
    return value.IsNothing() ? Library() : Library(value.IsTrue());
}

// The value of this kind, or an empty one.
template <class T, class Value>
const T& Get(const Value& value) {
    // Static, because callers receive a reference that must outlive this call.
    static const T EMPTY{};
    const T* const found = std::get_if<T>(&value);
    return found ? *found : EMPTY;
}

}  // namespace

Json Json::Parse(std::string_view text) {
    Builder builder;
    // After a failure the builder may hold half a value; it is dropped and the caller gets
    // nothing.
    return Library::sax_parse(text, &builder) ? std::move(builder.root) : Json();
}

std::string Json::Write(int indent) const {
    // Without the replacing handler, the library throws on bytes that aren't valid UTF-8.
    return ToLibrary(*this).dump(indent, ' ', false, Library::error_handler_t::replace);
}

bool Json::IsTrue() const { return Get<bool>(m_value); }

// A real number isn't converted: even 2.0 gives the fallback. The other way round, Number() does
// accept whole ones.
int64_t Json::Whole(int64_t fallback) const { return IsWhole() ? std::get<int64_t>(m_value) : fallback; }

double Json::Number(double fallback) const {
    if (IsWhole()) return double(std::get<int64_t>(m_value));
    return IsNumber() ? std::get<double>(m_value) : fallback;
}

const std::string& Json::Text() const& { return Get<std::string>(m_value); }
const Json::List& Json::Elements() const& { return Get<List>(m_value); }
const Json::Object& Json::Members() const& { return Get<Object>(m_value); }

const Json& Json::operator[](std::string_view name) const& {
    // A missing name leads to this lasting value, which itself reads as an empty object, so
    // a["x"]["y"] works even without "x".
    static const Json NOTHING;
    const Object& members = Members();
    const auto found = members.find(name);
    return found == members.end() ? NOTHING : found->second;
}

}  // namespace engine
