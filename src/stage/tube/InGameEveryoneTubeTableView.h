#pragma once
#include <algorithm>
#include <memory>
#include <vector>

#include "core/QORBehaviour.h"
#include "data/model/ServerModel.h"
#include "data/model/records/tube/TubeInfo.h"
#include "engine/objects/ComponentClasses.h"
class InGameEveryoneTubeTableView : public QORBehaviour {
public:
    using Ranking = std::vector<std::shared_ptr<ServerDatas::TubeInfo>>;
    void Init(const Ranking& ranking) { _ranking = ranking; }
    void UpdateUserPoint(int likes) { _likes = likes; }
    void UpdateTable() {}
    bool IsTableUpdating() const { return false; }
    Ref<Transform> GetUserProfileTransform() const { return transform; }
    int GetRank() const { return int(_ranking.size()) + 1; }
    int GetMyPoint() const { return _likes; }
    int GetUserOldRank() const { return -1; }
    std::shared_ptr<ServerDatas::TubeInfo> GetAheadUserTubeInfo() const {
        return _ranking.empty() ? nullptr : _ranking.back();
    }
    std::shared_ptr<ServerDatas::TubeInfo> GetBehindUserTubeInfo() const { return nullptr; }
    std::shared_ptr<ServerDatas::TubeInfo> GetTubeInfoByIndex(int index) const {
        return index < int(_ranking.size()) ? _ranking[std::size_t(index)] : nullptr;
    }

private:
    Ranking _ranking;
    int _likes = 0;
};
COMPONENT(InGameEveryoneTubeTableView);
