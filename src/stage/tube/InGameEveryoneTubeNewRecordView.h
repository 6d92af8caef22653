#pragma once
#include "core/QORBehaviour.h"
#include "engine/objects/ComponentClasses.h"
#include "stage/tube/PrefabEveryoneTubeInGameRankerCell.h"
class InGameEveryoneTubeNewRecordView : public QORBehaviour {
public:
    void Init(Ref<PrefabEveryoneTubeInGameRankerCell>) {}
    void SetMyRank(int) {}
    void SetMyCellVisible(bool) {}
    void UpdateUserPoint(int likes) { _likes = likes; }
    void UpdateTable() {}
    bool IsTableUpdating() const { return false; }
    Ref<Transform> GetUserProfileTransform() const { return transform; }
    int GetMyPoint() const { return _likes; }

private:
    int _likes = 0;
};
COMPONENT(InGameEveryoneTubeNewRecordView);
