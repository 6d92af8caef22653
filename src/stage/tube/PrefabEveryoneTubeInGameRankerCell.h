#pragma once

#include <memory>
#include <string>

#include "core/QORBehaviour.h"
#include "core/routines/CoroutineStarter.h"

class Animator;
class Image;
class Label;
class RectTransform;

namespace ServerDatas {
struct TubeInfo;
}

// A row of the race beside the board: the run that is under way, or a record of this season.
class PrefabEveryoneTubeInGameRankerCell : public QORBehaviour {
public:
    static constexpr const char* PREFAB_PATH =
        "Prefabs/Ingame/UI/Event/EveryoneTube/List/PrefabEveryoneTubeInGameRankerCell";

    void SetData(int inRank, std::shared_ptr<ServerDatas::TubeInfo> inData, bool isMine);
    int Rank() const { return _rank; }  // from 1
    int Point() const { return _point; }
    const std::shared_ptr<ServerDatas::TubeInfo>& TubeInfoData() const { return _tubeInfoData; }
    ::RectTransform& RectTransform() const { return *_rectTransform; }

    // The player's own row.
    void ShowAsMine();                            // without a place and without likes
    void SetUserRank(const std::string& inRank);  // "" for a run that has nobody to race against
    void UpdateUserPoint(int inCount);
    void UpdateUserProfile();
    void UpdateRankGradually(int inOldValue, int inNewValue);  // indices in the ranking
    void DisplayIdleAnimation();
    void DisplayOvertakeAnimation();

    void SetOtherUserRank(const std::string& inRank);

    void Describe(Fields& field) override;

private:
    Routine Co_DisplayOvertakeAnimation();

    Ref<GameObject> OBJ_userInfo, OBJ_myInfo;  // of others, and of the run
    Ref<Image> IMG_profile_others, IMG_profile_mine;
    Ref<Label> TXT_rank_others, TXT_point_others, TXT_point_mine, TXT_rank_mine;
    Ref<Animator> _animator;
    Ref<::RectTransform> _rectTransform;

    int _rank = 0, _point = 0;
    std::shared_ptr<ServerDatas::TubeInfo> _tubeInfoData;
    CoroutineStarter _updateRankCoroutine;
};
