#pragma once
#include <array>
#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace game {

// Bytes that are no text.
struct Blob {
    std::vector<uint8_t> bytes;
    friend bool operator==(const Blob&, const Blob&) = default;
};

// The key of a table that has one row only: nobody can give it another value.
template <int32_t VALUE>
class FixedKey {
  public:
    constexpr FixedKey(int32_t = VALUE) {}
    constexpr operator int32_t() const { return VALUE; }

  private:
    [[maybe_unused]] int32_t m_stored = VALUE;
};

enum class ColumnKind : uint8_t { Int32, UInt32, Int64, Bool, Real, Text, Blob };
constexpr ColumnKind KindOf(const int32_t*) { return ColumnKind::Int32; }
constexpr ColumnKind KindOf(const uint32_t*) { return ColumnKind::UInt32; }
constexpr ColumnKind KindOf(const int64_t*) { return ColumnKind::Int64; }
constexpr ColumnKind KindOf(const bool*) { return ColumnKind::Bool; }
constexpr ColumnKind KindOf(const double*) { return ColumnKind::Real; }
constexpr ColumnKind KindOf(const std::string*) { return ColumnKind::Text; }
constexpr ColumnKind KindOf(const Blob*) { return ColumnKind::Blob; }
template <int32_t VALUE>
constexpr ColumnKind KindOf(const FixedKey<VALUE>*) {
    return ColumnKind::Int32;
}

struct RowColumn {
    const char* name;
    ColumnKind kind;
    uint16_t offset;  // in the row's struct

    // Its member in a row; the type must be that of the column's kind.
    template <class Value>
    Value& In(void* row) const {
        return *reinterpret_cast<Value*>(static_cast<char*>(row) + offset);
    }
    template <class Value>
    const Value& In(const void* row) const {
        return *reinterpret_cast<const Value*>(static_cast<const char*>(row) + offset);
    }
};

// How a struct is stored: its table and columns. The first column is the key.
struct RowType {
    const char* table;
    std::span<const RowColumn> columns;
};

template <class Row>
inline constexpr auto ROW_COLUMNS = Row::ListColumns();
template <class Row>
inline constexpr RowType ROW_TYPE{Row::TABLE, ROW_COLUMNS<Row>};

// Makes a plain struct a stored row that can be compared. It stands at the struct's end and names all members
// in their order:
//
//   struct DBTechModel {
//       int32_t id = 0;
//       int32_t level = 0;
//
//       ROW(DBTechModel, id, level)
//   };
//
// The table is named like the struct and each column like its member, so neither may be renamed: files on
// players' phones have them. Forgetting a member doesn't compile.
//
// Dates are stored as AppClock::FormatDateTimeToString writes them. Older files may hold them in the style
// of the phone's region, so read them with a parser that knows both.
#define ROW(Type, ...)                                                                    \
    static constexpr const char* TABLE = #Type;                                           \
    static constexpr auto ListColumns() {                                                 \
        return std::to_array<RowColumn>({ROW_EXPAND(ROW_LIST(Type, __VA_ARGS__))});       \
    }                                                                                     \
    static void NameAllMembers(Type& row) { [[maybe_unused]] auto& [__VA_ARGS__] = row; } \
    friend bool operator==(const Type&, const Type&) = default;

// A macro can't call itself; it names itself again, and each level of ROW_EXPAND takes up what is still to be
// done.
#define ROW_LIST(Type, member, ...)                                                           \
    {#member, KindOf(static_cast<decltype(Type::member)*>(nullptr)), offsetof(Type, member)}, \
        __VA_OPT__(ROW_AGAIN ROW_PARENTHESES(Type, __VA_ARGS__))
#define ROW_AGAIN() ROW_LIST
#define ROW_PARENTHESES ()
#define ROW_EXPAND(...) ROW_EXPAND3(ROW_EXPAND3(ROW_EXPAND3(ROW_EXPAND3(__VA_ARGS__))))
#define ROW_EXPAND3(...) ROW_EXPAND2(ROW_EXPAND2(ROW_EXPAND2(ROW_EXPAND2(__VA_ARGS__))))
#define ROW_EXPAND2(...) ROW_EXPAND1(ROW_EXPAND1(ROW_EXPAND1(ROW_EXPAND1(__VA_ARGS__))))
#define ROW_EXPAND1(...) __VA_ARGS__

}  // namespace game
