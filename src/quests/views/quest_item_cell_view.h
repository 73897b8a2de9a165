#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "app/custom_double.h"
#include "app/ordered_map.h"
#include "ui/collection/collection_view.h"

namespace game {

struct QuestModel;

// What a row of any list of quests shows.
struct QuestItemCellViewModel {
    enum class QuestState : int32_t { Progress = 0, Complete = 1, Finish = 2 };

    int32_t questID = 0;
    std::string icon;  // a sprite
    std::string name;  // without one, what it asks for stands alone
    std::string desc;
    QuestState state = QuestState::Progress;
    OrderedMap<int32_t, CustomDouble> currencys;
    std::vector<int32_t> gears;
    std::vector<int32_t> heros;
    OrderedMap<int32_t, CustomDouble> petFragments;
    CustomDouble currentCount;
    CustomDouble maxCount;
    CustomDouble rewardExp;
    bool finishEffect = false;                    // fades once it is claimed
    std::function<void(int32_t)> completeAction;  // in place of claiming the quest
};

QuestItemCellViewModel GetQuestItemCellViewModel(QuestModel& quest);

// One quest: what it asks for and gives, and how far the player is or the button that claims it.
class QuestItemCellView : public CollectionViewCell {
  public:
    void UpdateContent(const QuestItemCellViewModel& viewModel);
    // A quest of this list has been claimed: its currencies go to the player's balances.
    static void LetRewardsFly(const engine::Node& list, int32_t questId);

    void OnActivate() override;

  private:
    void UpdateState();
    void UpdateRewards();
    void OnClickComplete();

    QuestItemCellViewModel m_viewModel;
};

}  // namespace game
