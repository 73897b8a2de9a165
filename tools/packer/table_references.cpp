#include "packer/table_references.h"

#include <algorithm>

#include "packer/faults.h"
#include "packer/packages.h"
#include "packer/table_cell.h"

namespace packer {
namespace {

constexpr const char* SPRITE = "sprite";
constexpr const char* FIGURE = "figure";
constexpr const char* PICTURE = "picture";  // either of them

bool IsPicture(const std::string& target) {
    return target == SPRITE || target == FIGURE || target == PICTURE;
}

bool HasColumn(const CsvFile& file, const std::string& column) {
    const std::vector<std::string>& columns = file.GetColumns();
    return std::find(columns.begin(), columns.end(), column) != columns.end();
}

// Of a list of conditions, the one beside the name counts; a single one counts for all.
bool IsMeant(const std::string& condition, const std::string& expected, int32_t key) {
    const std::vector<CellEntry> entries = ReadEntries(condition);
    return std::any_of(entries.begin(), entries.end(), [&](const CellEntry& entry) {
        return entry.value == expected && (entries.size() == 1 || entry.key == key);
    });
}

}  // namespace

void TableReferences::Check(const CsvFile& references) {
    for (const CsvRow& row : references.GetRows()) {
        const Reference reference{references.Get(row, "column"), references.Get(row, "target"),
                                  references.Get(row, "if"), references.Get(row, "is")};
        const auto table = m_tables.find(references.Get(row, "table"));
        if (table == m_tables.end() || !IsKnownTarget(reference.target))
            m_faults.Add(references.GetPath(), row.line, "there is no such table");
        else if (!HasColumn(table->second, reference.column) ||
                 (!reference.condition.empty() && !HasColumn(table->second, reference.condition)))
            m_faults.Add(references.GetPath(), row.line, table->first + " has no such column");
        else
            CheckTable(table->second, reference);
    }
}

void TableReferences::CheckTable(const CsvFile& file, const Reference& reference) {
    for (const CsvRow& row : file.GetRows())
        for (const CellEntry& named : ReadEntries(file.Get(row, reference.column)))
            if (!named.value.empty() &&
                IsMeant(file.Get(row, reference.condition), reference.expected, named.key) &&
                !Exists(reference.target, named.value))
                m_faults.Add(
                    file.GetPath(), row.line,
                    fmt::format("{}: there is no {} {}", reference.column, reference.target, named.value));
}

bool TableReferences::IsKnownTarget(const std::string& target) const {
    return IsPicture(target) || m_tables.contains(target);
}

bool TableReferences::Exists(const std::string& target, const std::string& name) {
    if (!IsPicture(target)) return HasRow(target, name);
    const auto [known, isNew] = m_knownPictures.try_emplace({target, name});
    if (isNew)
        known->second = (target != FIGURE && m_packages.FindSprite(name)) ||
                        (target != SPRITE && m_packages.FindSkeleton(name));
    return known->second;
}

bool TableReferences::HasRow(const std::string& table, const std::string& id) {
    const auto [ids, isNew] = m_ids.try_emplace(table);
    if (isNew) {
        const CsvFile& file = m_tables.at(table);
        for (const CsvRow& row : file.GetRows()) ids->second.insert(row.cells.front());
    }
    return ids->second.empty() || id == "0" || id.starts_with('-') || ids->second.contains(id);
}

}  // namespace packer
