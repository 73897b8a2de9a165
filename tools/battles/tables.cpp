#include "battles/tables.h"

#include "packer/csv_file.h"
#include "packer/faults.h"
#include "packer/table_packer.h"
#include "storage/config_tables.h"

namespace battles {

void UseTables(const std::filesystem::path& folder, std::map<std::string, std::string> replaced) {
    game::ConfigTables::SetReader([=](const std::string& asset) -> engine::Result<std::string> {
        const std::string row = asset.substr(0, asset.rfind("Database"));
        const std::filesystem::path path = folder / (row + ".csv");
        const auto text = replaced.find(row);
        packer::Faults faults;
        return packer::PackTable(text == replaced.end() ? packer::CsvFile::Read(path, faults)
                                                        : packer::CsvFile::Parse(path, text->second, faults),
                                 row, faults);
    });
}

}  // namespace battles
