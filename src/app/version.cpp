#include "app/version.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "app/custom_double.h"

namespace game {

int64_t Util::ReadVersionPowerNum(std::string_view version) {
    if (version.empty()) return -1;
    float sum = 0;
    for (int i = 0;; ++i) {
        const size_t end = std::min(version.find('.'), version.size());
        int64_t part = 0;  // a part that is no number counts as 0
        std::from_chars(version.data(), version.data() + end, part);
        sum += float(part) * std::pow(100.0f, float(2 - i));
        if (end == version.size()) return CustomDouble(sum);
        version.remove_prefix(end + 1);
    }
}

}  // namespace game
