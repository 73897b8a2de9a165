#include "account/data_conflict_controller.h"

#include "account/page_paths.h"
#include "app/localization_service.h"
#include "app/message_center.h"
#include "player/dialogs.h"
#include "startup/app_life.h"

namespace game {

void DataConflictController::Init() {
    MessageCenter::AddListener(MessageType::Model_LoginFlow_AccountConnect_MakeUserChooseDataToBinded,
                               MessageEvent::To<&DataConflictController::OnNeedChooseLocalOrCloudData>(this));
    MessageCenter::AddListener(MessageType::Model_LoginFlow_MemberUpdateServerDataNewer,
                               MessageEvent::To<&DataConflictController::HasNewerDataFromServer>(this));
}

void DataConflictController::OnNeedChooseLocalOrCloudData(Message& message) {
    Dialogs::Current().OpenPage(PagePaths::DataConflictDetail, message);
}

void DataConflictController::HasNewerDataFromServer(Message&) {
    const LocalizationService& texts = LocalizationService::Instance();
    Dialogs::Current().Tell({.title = texts.Get("alert.dataNewer.title"),
                             .text = texts.Get("alert.dataNewer.desc"),
                             .button = texts.Get("alert.dataNewer.ok"),
                             .action = &AppLife::RelaunchApp});
}

}  // namespace game
