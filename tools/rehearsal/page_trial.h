#pragma once
#include <filesystem>

namespace packer {
class Faults;
}

namespace rehearsal {

// Makes each page template of content/pages once, so that an unknown component, field, sprite or template is
// told with file and line. Sprites and figures are those of the packed folder.
void TryPages(const std::filesystem::path& pages, const std::filesystem::path& packed,
              packer::Faults& faults);

}  // namespace rehearsal
