#include "packer/page_packer.h"

#include "packer/looks.h"
#include "packer/packages.h"
#include "packer/work.h"

namespace packer {

void PackPages(const std::filesystem::path& pages, Packages& packages, Faults& faults) {
    const Looks looks(pages / "looks.csv", faults);
    for (const std::filesystem::path& file : ListFiles(pages, ".xml"))
        packages.Add(file.lexically_relative(pages).replace_extension(".prefab").generic_string(),
                     looks.Dress(file, ReadWhole(file), faults));
}

}  // namespace packer
