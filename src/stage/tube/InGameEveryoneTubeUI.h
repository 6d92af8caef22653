#pragma once

#include <functional>
#include <initializer_list>
#include <memory>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class Animator;
class Image;
class InGameEveryoneTubeEndEffect;
class InGameEveryoneTubeNewRecordView;
class InGameEveryoneTubeSlider;
class InGameEveryoneTubeTableView;
class PrefabEveryoneTubeInGameRankerCell;
class RectTransform;
class Skeleton;

namespace ServerDatas {
struct TubeInfo;
}

// What stands beside the board during a run: the race for likes, the turns used, and a character who cheers. The race
// is the ranking of the group; whoever leads it, or has no likes yet this season, climbs a ladder of records instead.
class InGameEveryoneTubeUI : public QORBehaviour {
public:
    void Init();

    // Likes fly to the player's row, and count on the screen as they land.
    Ref<Transform> GetUserProfileTransform() const;
    void UpdateLikeCount(int add);
    void UpdateTable();  // lets the player's row climb
    bool IsTableUpdating() const;
    void DisplayUserNewRecordView(Ref<PrefabEveryoneTubeInGameRankerCell> userCell);  // the player has come first

    Vector3 GetPibboSpinePosition() const;
    void DisplayPibboSpineAnimationByEffectLevel(int level);  // 0 to 2

    void UpdateSlider(int remainingTurns);
    void RewindSlider(int turns);

    void DisplayEndEffect(std::function<void()> onComplete);

    // The player's standing
    bool IsNewRecordDisplaying() const { return _isNewRecordDisplaying; }
    bool IsFirstGameOnSeason() const { return _isFirstGameOnSeason; }
    int GetMyRank() const;
    int GetMyPoint() const;
    std::shared_ptr<ServerDatas::TubeInfo> GetAheadUserTubeInfo() const;   // null for none
    std::shared_ptr<ServerDatas::TubeInfo> GetBehindUserTubeInfo() const;  // null for none

    void Describe(Fields& field) override;

protected:
    void LateUpdate() override;

private:
    using Ranking = std::vector<std::shared_ptr<ServerDatas::TubeInfo>>;

    static bool IsFirstGame(const Ranking& ranking);
    void StandBesideBoard();
    void FitWindowBetween(std::initializer_list<Ref<RectTransform>> corners);
    void DisplayPibboSpineIdle();
    void DisplayPibboSpineAnimation(int likes);
    Routine Co_DisplayUserNewRecordView(Ref<PrefabEveryoneTubeInGameRankerCell> userCell);
    Routine Co_DisplayEndEffect(std::function<void()> onComplete);

    Ref<InGameEveryoneTubeTableView> _likeRaceTableView;
    Ref<InGameEveryoneTubeNewRecordView> _newLikeRecordTable;
    Ref<InGameEveryoneTubeSlider> _slider;
    Ref<Skeleton> _spineData;
    Ref<Animator> _animator;
    Ref<Image> _dimmedImage;
    Ref<Transform> _window;
    Ref<InGameEveryoneTubeEndEffect> _endEffect;

    int _lastPoint = 0;  // the likes that have landed
    bool _spineAnimationPlaying = false;
    int _spineAnimationIdlePlayedCount = 0;
    bool _isNewRecordDisplaying = false, _isFirstGameOnSeason = false;
};
