#pragma once
#include <filesystem>
#include <string>

namespace marchlit::server {
class State;
}

namespace server {

// Keeps the server's whole state in one file, which is always the last whole one, whenever the server dies.
class StateFile {
  public:
    // Without a path nothing is kept.
    explicit StateFile(std::filesystem::path file) : m_file(std::move(file)) {}

    // Reads the state. A file that is damaged or can't be read is set aside as "NAME.damaged".
    void Load(marchlit::server::State& state);
    // Writes the state if it has changed. What can't be written now is written with the next call.
    void Save(const marchlit::server::State& state);

  private:
    std::filesystem::path m_file;
    std::string m_saved;
};

}  // namespace server
