/*
 * Loads the server's state from one file and writes it back when its bytes have changed.
 */
#include "server/state_file.h"

#include <fstream>

#include "proto/server_state.pb.h"
#include "server/files.h"

namespace server {

namespace fs = std::filesystem;

void StateFile::Load(marchlit::server::State& state) {
    std::error_code error;
    if (m_file.empty() || !fs::exists(m_file, error)) return;
    const std::optional<std::string> bytes = ReadFile(m_file);
    if (bytes && state.ParseFromString(*bytes)) {
        m_saved = *bytes;
        return;
    }
    // A failed parse may leave half a state behind. The file is moved aside so that the next save
    // doesn't overwrite it.
    state.Clear();
    fs::rename(m_file, m_file.string() + ".damaged", error);
}

void StateFile::Save(const marchlit::server::State& state) {
    std::string bytes = state.SerializeAsString();
    if (m_file.empty() || bytes == m_saved) return;
    std::error_code error;
    fs::create_directories(m_file.parent_path(), error);
    // Written beside and then renamed, so a failed write leaves the old file whole. m_saved
    // changes only on success, so the next Save tries again.
    const fs::path beside = m_file.string() + ".new";
    std::ofstream stream(beside, std::ios::binary);
    // It holds the keys that let players in: nobody else on this machine may read it.
    fs::permissions(beside, fs::perms::owner_read | fs::perms::owner_write, error);
    stream << bytes;
    stream.close();
    if (!stream) return;
    fs::rename(beside, m_file, error);
    if (!error) m_saved = std::move(bytes);
}

}  // namespace server
