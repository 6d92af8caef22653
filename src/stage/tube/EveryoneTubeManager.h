#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/statics/Setting.h"
#include "engine/Single.h"
#include "engine/values/OrderedMap.h"
#include "server/UnseenRewards.h"

class EveryoneTubeInGameItemInfo;
class Json;
struct ItemIdsData;

namespace ServerStatics {
struct Diru1TubeEvent;
struct Diru1TubeStage;
}  // namespace ServerStatics

inline constexpr Setting TUBE_MAX_CONTINUE_COUNT{"tube_max_continue_count", 5};  // how often a run goes on for coins

// A run through one level after another, as far as the turns last. All levels share their turns; delivery boxes pay
// likes, more turns and goods. How a run goes:
//
//   Init            chooses the stages and what boxes hold; answers before it returns
//   LoadNextStage   from InGameStarter::StartEveryoneTube: the run is on from here
//   SetReadyForNextLevel, LoadNextStage ... for each cleared level
//   ContinueGameAtFail, or ProcessGameResult: the end card, the goods, the world map
class EveryoneTubeManager {
public:
    enum class ETubeStageType { NORMAL, HIDDEN };

    static EveryoneTubeManager& it() { return Single<EveryoneTubeManager>(); }

    EveryoneTubeManager();
    ~EveryoneTubeManager();

    // Prepares a run of the present season; false when there is none.
    void Init(const std::function<void(bool isReady)>& onInited);
    void Clear(bool clearAll);  // all but the counters, or these too

    bool IsPlaying() const { return _isPlaying; }
    int CurrentLevel() const { return _currentLevel; }  // from 1; 0 without a run
    std::string CurrentStageName() const;
    bool IsHiddenLevel() const { return _tubeStageType == ETubeStageType::HIDDEN; }
    std::string GetEventCampaign() const;
    bool HasSeasonEnded() const;  // that of the run; nothing more is sold then

    bool LoadNextStage();  // false, and an alert, when there is none
    void SetReadyForNextLevel();
    bool IsMovingNextLevel() const { return _isMovingNextLevel; }
    void SetMovingNextLevel(bool moving) { _isMovingNextLevel = moving; }
    void PlayBGM() const;

    // Turns
    int GetRemainTurn() const { return _turns; }
    void SetTurn() const;        // gives them to the level's turn counter
    void UpdateTurn(int turns);  // what the counter has left
    float GetCleanerMaxValue() const;

    // What boxes pay
    void OnRemovedDeliveryBox(int cell);
    void UpdateLikeCount(int cell, int count);
    void UpdateTurnCount(int cell, int count);  // the effect brings the turns
    int GetEffectLevel(int likes) const;        // how much is made of them: 0 to 2

    // The end
    void ContinueGameAtFail(int turns);
    static int GetCashAmountToContinueGame(int continues);  // the price after so many
    void ProcessGameResult();
    std::string GetLikeCountResult() const;  // "likeCount:120"
    std::string GetItemResult() const;       // "3:20001:1,3:3001:1"
    // The result of a run that the server doesn't have yet: the game was closed, or the line was dead. Once it is sent,
    // InGameDataManager::RemoveEveryoneTubeCache. False when there is none.
    static bool AddUnsentResult(Json& calls);

    // Coins spent on runs. From a daily sum on, a purchase also lifts the limits on goods. One that is under way asks
    // with its price, and is booked when the server has taken it:
    //
    //   const bool isLimitReset = tube.ResetRequiredByUsedCashAmount(price);
    //   if (isLimitReset) tube.RequestResetItemLimit(calls);
    //   ... sent: tube.UpdateUsedCashAmount(price);
    //             if (isLimitReset) tube.ResetAcquiredItemData();
    bool ResetRequiredByUsedCashAmount(int price = 0) const;
    static void RequestResetItemLimit(Json& calls);
    void RequestResetItemLimit(std::function<void(bool isReset)> onComplete);  // sends it alone, and books it
    void UpdateUsedCashAmount(int amount);
    void ResetAcquiredItemData();

private:
    using Stage = std::shared_ptr<ServerStatics::Diru1TubeStage>;

    static constexpr int RANDOM_TIER_VALUE = 0;

    struct LikeEffectRange {
        int min, max;
    };

    void SetStageData();
    void SetStageDataByTier();
    void SetNextStage();
    Stage GetRandomStage();
    Stage GetStageByTier(int tier);
    void SetLikeLevelData();
    void UpdateInGameItem(int cell, const ItemIdsData& item);

    void OpenEndGamePopup();
    void DisplayRewardPopup(const UnseenRewards::Reward& goods);
    void LoadNextScene();

    bool _isPlaying = false, _isMovingNextLevel = false;
    int _currentLevel = 0;
    std::shared_ptr<ServerStatics::Diru1TubeEvent> _targetEventData;
    ETubeStageType _tubeStageType = ETubeStageType::NORMAL;

    std::vector<int> _tierSteps;                        // of the first levels
    Stage _currentStage;                                // null before the first level
    OrderedMap<int, std::vector<Stage>> _cachedStages;  // not played yet, by tier

    int _season = 0;  // of the run; 0 for none
    int _turns = 0, _likes = 0;
    std::vector<LikeEffectRange> _likeCountLevel;
    std::unique_ptr<EveryoneTubeInGameItemInfo> _acquiredItemHandler;  // null without a run
};
