#pragma once
#include <map>
#include <string>

#include "packer/csv_file.h"
#include "packer/faults.h"
#include "packer/table_packer.h"
#include "storage/config_tables.h"

namespace game {

// Config tables that a test brings, written like the files in content/tables. All others are empty.
//
//   ScriptedTables tables{{"PBPetLevelConfig", "PetLevel,Gold\n1,100\n2,250\n"}};
class ScriptedTables {
  public:
    ScriptedTables(std::initializer_list<std::pair<const char*, const char*>> tables = {}) {
        for (const auto& [rowName, text] : tables) Write(rowName, text);
        Use();
    }
    ScriptedTables(const ScriptedTables&) = delete;
    ~ScriptedTables() { ConfigTables::SetReader({}); }

    void Write(const std::string& rowName, const std::string& text) {
        packer::Faults faults;
        const packer::CsvFile file = packer::CsvFile::Parse(rowName + ".csv", text, faults);
        m_assets[rowName + "Database.bytes"] = packer::PackTable(file, rowName, faults);
        EXPECT_THAT(faults.List(), testing::IsEmpty());
        Use();
    }

  private:
    // Sets the reader anew, so that tables that were read before are forgotten.
    void Use() {
        ConfigTables::SetReader(
            [this](const std::string& asset) -> engine::Result<std::string> { return m_assets[asset]; });
    }

    std::map<std::string, std::string> m_assets;
};

}  // namespace game
