// Tries what was packed with the game itself, which the packer doesn't know:
//   rehearsal SOURCE_FOLDER PACKED_FOLDER
// makes every page once, and trains the teams of the tournament's rivals.
#include <cstdio>

#include "engine/files/bundle.h"
#include "engine/files/whole_file.h"
#include "packer/csv_file.h"
#include "packer/faults.h"
#include "packer/packages.h"
#include "rehearsal/page_trial.h"
#include "rehearsal/rivals.h"
#include "storage/config_tables.h"

namespace {

namespace fs = std::filesystem;

engine::Result<void> Rehearse(const fs::path& content, const fs::path& packed, packer::Faults& faults) {
    const auto tables = engine::Bundle::Open(packed / "AssetBundles_BuildIn/Android.ab/ab_configs.ab");
    if (!tables) return tables.GetError();
    game::ConfigTables::SetReader([&](const std::string& table) { return (*tables)->Read(table); });
    const std::string rivals =
        rehearsal::MakeRivals(packer::CsvFile::Read(content / "server/PBServerRival.csv", faults), faults);
    game::ConfigTables::SetReader({});
    rehearsal::TryPages(content / "pages", packed, faults);
    return engine::WriteFile(packed / "Server" / packer::Packages::RIVALS, rivals);
}

}  // namespace

int main(int argc, char** argv) {
    if (argc != 3) {
        std::fprintf(stderr, "usage: rehearsal SOURCE_FOLDER PACKED_FOLDER\n");
        return 2;
    }
    packer::Faults faults;
    const engine::Result<void> done =
        Rehearse((fs::path(argv[1]) / "content").lexically_normal(), argv[2], faults);
    for (const std::string& fault : faults.List()) std::fprintf(stderr, "%s\n", fault.c_str());
    if (!done) std::fprintf(stderr, "%s\n", done.GetError().message.c_str());
    return done && faults.IsEmpty() ? 0 : 1;
}
