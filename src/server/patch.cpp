/*
 * Offers the files below a folder as a patch. Check answers with the address of a listing and its
 * MD5, and GetFile serves both the listing and the files it names. Describe builds the listing
 * afresh from the folder each time, so the MD5 fits the served text only while the folder stays
 * unchanged between the two calls.
 */
#include "server/patch.h"

#include <nlohmann/json.hpp>

#include "proto/messages.pb.h"
#include "server/files.h"

namespace server {
namespace {

namespace fs = std::filesystem;

constexpr const char* META_FILE = "patch/meta.json";
constexpr int VERSION = 1;
constexpr int SILENT = 4;  // the game downloads it while the player plays on
constexpr const char* PLATFORM = "Android";

}  // namespace

// Only a reference to the address is kept, so that string must outlive this object.
Patch::Patch(Answers& answers, fs::path folder, const std::string& address)
    : m_folder(std::move(folder)), m_address(address) {
    answers.Add("hotPatch/check", this, &Patch::Check);
}

Outcome Patch::Check(const Caller&, Payload& payload) {
    auto& patch = *payload.mutable_hotpatchcheck();
    patch.set_metaurl(m_address + META_FILE);
    patch.set_metamd5(GetMd5(Describe()));
    patch.set_sitebaseurl(m_address + PATH);
    return Yes();
}

std::string Patch::Describe() const {
    nlohmann::json pieces = nlohmann::json::array();
    if (fs::exists(m_folder)) {
        std::vector<fs::path> files;
        for (const auto& entry : fs::recursive_directory_iterator(m_folder))
            if (entry.is_regular_file()) files.push_back(entry.path());
        // Directory iteration has no fixed order; without sorting, the same files could give a
        // different listing and MD5.
        std::sort(files.begin(), files.end());
        for (const fs::path& file : files)
            pieces.push_back({{"path", "/" + file.lexically_relative(m_folder).generic_string()},
                              {"md5", GetMd5(ReadFile(file).value_or(""))}});
    }
    return nlohmann::json{{"version", VERSION}, {"mode", SILENT}, {"pieces", pieces}}.dump();
}

Reply Patch::GetFile(const std::string& path) const {
    if (path == META_FILE) return {.body = Describe()};
    // A piece listed as "/a/b.bin" is asked for as "patch/1/Android/a/b.bin"; the part after the
    // root is looked up in the folder.
    const std::string root = fmt::format("{}{}/{}/", PATH, VERSION, PLATFORM);
    const auto file =
        path.starts_with(root) ? FindFile(m_folder, path.substr(root.size())) : std::optional<fs::path>();
    const std::optional<std::string> bytes = file ? ReadFile(*file) : std::nullopt;
    return bytes ? Reply{.body = *bytes} : Reply{.status = 404};
}

}  // namespace server
