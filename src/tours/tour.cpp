#include "tours/tour.h"

#include <fmt/format.h>

#include <fstream>
#include <utility>

#include "app/date_time.h"
#include "engine/base/log.h"
#include "engine/base/text_values.h"
#include "tours/tour_lines.h"

namespace game {

namespace fs = std::filesystem;

int64_t Tour::GetFirstMorning() { return DateTime(2026, 12, 23, 10, 0, 0).Ticks(); }

Tour::Tour(engine::Engine& engine, engine::VirtualDevice& device, fs::path pictureFolder)
    : m_game(engine, device), m_pictures(m_game, std::move(pictureFolder)) {}

engine::Result<void> Tour::Play(const fs::path& file) {
    std::ifstream lines(file);
    if (!lines) return engine::Error{file.string() + " can't be read"};
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        line = std::string(engine::Trim(line));
        if (line.empty() || line.starts_with('#')) continue;
        const engine::Result<void> played = PlayLine(line, file.parent_path());
        if (played) continue;
        if (!line.starts_with("tour "))
            if (const engine::Result<void> saved = m_pictures.Save("failed"); !saved)
                engine::LogWarning(saved.GetError().message);
        return engine::Error{
            fmt::format("{}:{}: {}: {}", file.string(), number, line, played.GetError().message)};
    }
    return {};
}

engine::Result<void> Tour::PlayLine(const std::string& line, const fs::path& folder) {
    std::string rest = line;
    const std::string word = TakeWord(rest);
    if (word == "tour") return Play(folder / (rest + ".txt"));
    if (word == "picture") return m_pictures.Take(rest);
    if (word == "look") return m_pictures.Look(rest), engine::Result<void>();
    if (word == "film") {
        const std::string name = TakeWord(rest);
        return m_pictures.Film(name, engine::ReadNumber<int>(rest).value_or(0));
    }
    return PlayTourLine(m_game, line);
}

}  // namespace game
