#include "account/data_conflict_controller.h"

#include "account/page_paths.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "player/dialogs.h"
#include "startup/app_life.h"
#include "ui/alerts/alert_tag_identifies.h"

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
    Dialogs::Current().Tell({.title = GetText("alert.dataNewer.title"),
                             .text = GetText("alert.dataNewer.desc"),
                             .button = GetText("alert.dataNewer.ok"),
                             .action = &AppLife::RelaunchApp,
                             .tag = AlertTagIdentifies::MESSAGE_DATA_NEWER});
}

}  // namespace game
