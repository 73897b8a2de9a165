#include "tests/server/packed_server.h"

#include "packer/faults.h"
#include "packer/packages.h"
#include "packer/server_packer.h"
#include "packer/table_packer.h"
#include "tests/own_folder.h"

namespace server {

const std::filesystem::path& GetServerContent() {
    static const OwnFolder s_own;
    static const std::filesystem::path s_folder = [] {
        packer::Packages packages;
        packer::Faults faults;  // there are no pictures here
        packer::PackTables("content/tables", packages, faults);
        packer::Faults ownFaults;
        packer::PackServer("content", packages, ownFaults);
        EXPECT_THAT(ownFaults.List(), testing::IsEmpty());
        EXPECT_TRUE(packages.Save(s_own.path));
        return s_own.path / "Server";
    }();
    return s_folder;
}

}  // namespace server
