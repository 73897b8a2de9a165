#include "book/book_controller.h"

#include <algorithm>
#include <limits>

#include "app/message_center.h"
#include "player/currency_type.h"
#include "player/stored_feature.h"
#include "player/user_model.h"
#include "player/wallet.h"
#include "proto/book_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace game {
namespace {

using namespace Torvane::Game;

int32_t FindCollection(int32_t privilegeType) {
    if (privilegeType > 30) return BookCollectionType::GEAR;
    return privilegeType > 20 ? BookCollectionType::PET : BookCollectionType::HERO;
}

}  // namespace

void BookController::Init() {}

CustomDouble BookController::GetCollectionPoint(int32_t collectionType) const {
    if (collectionType < BookCollectionType::HERO || collectionType > BookCollectionType::GEAR) return 0;
    const int32_t place = collectionType - BookCollectionType::HERO;
    return player<Wallet>().GetCurrencyCount(CurrencyType::HERO_COLLECT_POINT + place);
}

// The levels below the first one that takes more points than there are.
int32_t BookController::CalculateCollectionId(int32_t collectionType) const {
    const CustomDouble points = GetCollectionPoint(collectionType);
    const auto collections = GetAllConfigs<PBCollectionConfig>();
    int32_t outOfReach = std::numeric_limits<int32_t>::max();
    for (const auto& level : collections)
        if (level.collectiontype() == collectionType && points < level.bookpoint())
            outOfReach = std::min(outOfReach, level.collectionid());
    int32_t reached = 0;
    for (const auto& level : collections)
        if (level.collectiontype() == collectionType && level.collectionid() < outOfReach)
            reached = std::max(reached, level.collectionid());
    return reached;
}

std::vector<const PBPrivilegeConfig*> BookController::FindPrivilege(int32_t privilegeType) const {
    std::vector<const PBPrivilegeConfig*> found;
    const auto* level = GetConfig<PBCollectionConfig>(CalculateCollectionId(FindCollection(privilegeType)));
    if (!level) return found;
    for (const IntEntry& entry : Column(level->privilegeids())) {
        const auto* privilege = GetConfig<PBPrivilegeConfig>(entry.value());
        if (privilege && privilege->privilegetypeid() == privilegeType) found.push_back(privilege);
    }
    return found;
}

int32_t BookController::GetSumOfPrivileges(int32_t privilegeType) const {
    int32_t sum = 0;
    for (const PBPrivilegeConfig* privilege : FindPrivilege(privilegeType))
        sum += Column(privilege->privilegeparametera()).Get(0);
    return sum;
}

int32_t BookController::GetGearBookId(int32_t gearId) {
    for (const auto& page : GetAllConfigs<PBGearBookConfig>())
        for (const IntEntry& entry : Column(page.samenamegearid()))
            if (entry.value() == gearId) return page.gearbookid();
    return 0;
}

void BookController::CheckAndUnlockGearBook(int32_t gearId) {
    const int32_t bookId = GetGearBookId(gearId);
    if (bookId < 1 || std::ranges::count(model().OwnedGearBooks, bookId)) return;
    model().OwnedGearBooks.push_back(bookId);
    if (STORED_BOOK.save) STORED_BOOK.save(model());
    MessageCenter::SendMessage(TypableMessage(MessageType::Book_Collection_Quest_Update)
                                   .Add("BookCollectionType", int32_t(BookCollectionType::GEAR)));
}

}  // namespace game
