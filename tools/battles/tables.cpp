#include "battles/tables.h"

#include "packer/csv_file.h"
#include "packer/faults.h"
#include "packer/table_packer.h"
#include "storage/config_tables.h"

namespace battles {

void UseTables(const std::filesystem::path& folder) {
    game::ConfigTables::SetReader([folder](const std::string& asset) -> engine::Result<std::string> {
        const std::string row = asset.substr(0, asset.rfind("Database"));
        packer::Faults faults;
        return packer::PackTable(packer::CsvFile::Read(folder / (row + ".csv"), faults), row, faults);
    });
}

}  // namespace battles
