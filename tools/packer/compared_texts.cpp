#include "packer/compared_texts.h"

#include <fmt/format.h>

#include "packer/csv_file.h"
#include "packer/faults.h"
#include "packer/text_tables.h"

namespace packer {
namespace {

// Short, since it only has to differ from that of the text before.
std::string GetFingerprint(std::string_view text) {
    uint32_t print = 2166136261u;  // FNV-1a
    for (const char byte : text) print = (print ^ uint8_t(byte)) * 16777619u;
    return fmt::format("{:04x}", (print >> 16 ^ print) & 0xFFFF);
}

}  // namespace

std::string WriteComparedTexts(const std::filesystem::path& texts) {
    Faults known;  // whoever packs the texts tells them
    std::string file =
        "# Fingerprints of all texts, as they were when somebody last held the translations against English. "
        "The\n"
        "# packer names those whose English has changed since, and writes this file:\n"
        "#   build/game/tools/packer --compared .\n"
        "key,English";
    std::vector<Tables> translations;
    for (const game::LanguageInfo language : TRANSLATIONS) {
        file += fmt::format(",{}", language.Name);
        translations.push_back(ReadLanguage(texts / language.Name, known));
    }
    for (const auto& [name, table] : ReadLanguage(texts / game::LanguageInfo::English.Name, known))
        for (const Text& original : table) {
            file += fmt::format("\n{},{}", original.key, GetFingerprint(original.text));
            for (Tables& tables : translations) {
                const Text* text = Find(tables[name], original.key);
                file += "," + (text ? GetFingerprint(text->text) : "");
            }
        }
    return file + "\n";
}

void FindOutdated(const std::filesystem::path& texts, const std::filesystem::path& compared,
                  Faults& outdated) {
    Faults known;
    const CsvFile file = CsvFile::Read(compared, known);
    std::map<std::string, const CsvRow*> rows;
    for (const CsvRow& row : file.GetRows()) rows[file.Get(row, "key")] = &row;
    const auto isAsItWas = [&](const Text& text, game::LanguageInfo language) {
        const auto row = rows.find(text.key);
        return row != rows.end() && file.Get(*row->second, language.Name) == GetFingerprint(text.text);
    };

    const Tables english = ReadLanguage(texts / game::LanguageInfo::English.Name, known);
    for (const game::LanguageInfo language : TRANSLATIONS) {
        Tables translated = ReadLanguage(texts / language.Name, known);
        for (const auto& [name, table] : english)
            for (const Text& original : table) {
                if (isAsItWas(original, game::LanguageInfo::English)) continue;
                const Text* text = Find(translated[name], original.key);
                if (text && isAsItWas(*text, language))
                    outdated.Add(
                        text->path, text->line,
                        fmt::format("the English of {} has changed since: {}", text->key, original.text));
            }
    }
}

}  // namespace packer
