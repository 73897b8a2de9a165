#include "mail/invite_code_model.h"

#include <fmt/format.h>

#include "engine/base/log.h"
#include "proto/invitations_config.pb.h"
#include "proto/invitations_records.pb.h"
#include "storage/config_access.h"
#include "storage/record_copy.h"

namespace game {
namespace {

using Torvane::Game::PBCDkeyAwardConfig;
using Torvane::Game::PBInviteCodeModel;

enum ConditionType : int32_t { CONDITION_CD_NONE_TYPE = 1, CONDITION_CD_LEVEL_TYPE = 2 };

const RecordCopy<DBInviteCodeModel, PBInviteCodeModel> INVITE_RECORD({{"modelID", ""}});

struct Step {
    int32_t id;
    bool DBInviteCodeModel::*isClaimed;
};
constexpr Step STEPS[] = {
    {InviteCodeModel::INVITE_CODE_LEVEL_ONE_ID, &DBInviteCodeModel::claimRewardLevelOneComplete},
    {InviteCodeModel::INVITE_CODE_LEVEL_TWO_ID, &DBInviteCodeModel::claimRewardLevelTwoComplete},
    {InviteCodeModel::INVITE_CODE_LEVEL_THREE_ID, &DBInviteCodeModel::claimRewardLevelThreeComplete},
};

}  // namespace

InviteCodeModel::InviteCodeModel(const PBInviteCodeModel& record)
    : DBInviteCodeModel(INVITE_RECORD.ToRow(record)) {}
PBInviteCodeModel InviteCodeModel::ConvertToProtoBuffer() const { return INVITE_RECORD.ToRecord(*this); }

void InviteCodeModel::SetInviteCode(const std::string& code, int32_t userLevel) {
    if (InviteCodeFunctionOpen(userLevel) && !code.empty()) generateInviteCodeComplete = true;
    inviteCode = code;
}

int32_t InviteCodeModel::GetClaimRewardEnableID(int32_t userLevel) const {
    if (!bindInviteCodeComplete) return 0;
    for (const Step& step : STEPS) {
        if (this->*step.isClaimed) continue;
        const auto* row = GetConfig<PBCDkeyAwardConfig>(step.id);
        if (!row) return 0;
        switch (row->cdkeyawardconditiontype()) {
            case CONDITION_CD_NONE_TYPE:
                return row->cdkeyawardid();
            case CONDITION_CD_LEVEL_TYPE:
                return userLevel >= row->cdkeyawardconditionparameter() ? row->cdkeyawardid() : 0;
            default:
                engine::LogError(fmt::format("Unexpcet cdkeyAward Type:{}", row->cdkeyawardconditiontype()));
                return 0;
        }
    }
    return 0;
}

void InviteCodeModel::ClaimRewardSuccess(int32_t configID) {
    for (const Step& step : STEPS)
        if (step.id == configID) this->*step.isClaimed = true;
}

}  // namespace game
