#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/Single.h"
#include "engine/values/Json.h"

// What the game has changed on the device and the server hasn't heard of yet. Each change goes into ServerModel at
// once, and into a log that is uploaded ahead of the next call.
// Not built: the offline log. Nothing is changed, and nothing is ever pending.
class OfflineValidationDataManager {
public:
    // One upload. It goes out again unchanged until the server has answered it.
    struct OfflineData {
        std::string offlineLog;
        Json data;  // the changed records
        std::string timeStamp;
        std::int64_t logIndex = 0;
        std::string heartTm;
    };
    struct Upload {
        OfflineData data;
        // ServerRequestManager calls this once, before the caller's own callback. Others who prepare an upload don't.
        std::function<void(bool isSuccess)> onResult;
    };

    static OfflineValidationDataManager& Instance() { return Single<OfflineValidationDataManager>(); }

    void Init() {}
    void SaveData(bool /*savingServerModel*/) {}
    void Clear() {}
    void DeleteData(bool /*includeLatestOfflineData*/) {}

    bool NeedServerUpdate() const { return false; }                          // before the player may go on
    std::optional<Upload> GetOfflineVaildateData() { return std::nullopt; }  // none when nothing is pending
    void ShowErrorPopup(std::function<void(bool wasShown)> callback) {       // why the last upload was rejected
        if (callback) callback(false);
    }

    // Goods and hearts. False when the change is refused.
    bool UpdateOfflineLog(int /*actionId*/, int /*id*/, int /*sub*/, int /*countDiff*/, bool /*save*/) { return true; }
    bool UpdateOfflineHeartLog(int /*actionId*/, int /*countDiff*/, const std::string& /*heartTm*/, bool /*sync*/,
                               bool /*save*/) {
        return true;
    }

    // Missions, the world and the stages. Ids are joined by commas.
    void SetMissionData(const std::string& /*missionId*/, const Json& /*attributes*/, bool /*save*/) {}
    bool SetMissionClearIds(const std::string& /*missionIds*/, bool /*clearByPay*/, bool /*save*/) { return true; }
    bool SetEventMissionClearIds(const std::string& /*missionIds*/, int /*eventId*/, bool /*save*/) { return true; }
    void SetBoughtStructureSkinIds(const std::string& /*ids*/, bool /*test*/, bool /*save*/) {}
    void SetChangedSkinId(const std::string& /*id*/, bool /*save*/) {}
    void UpdateStructureModel(const Json& /*attributes*/, bool /*save*/) {}
    void UpdateCharacterModel(const Json& /*attributes*/, bool /*save*/) {}
    void SetUserFlag(const std::string& /*key*/, const std::string& /*value*/, bool /*save*/) {}
    void SetStageClearReward(const std::string& /*stage*/, bool /*save*/) {}
    void SetStageStageAttr(const std::string& /*stage*/, const Json& /*attributes*/, bool /*save*/) {}
    void SetStageInfo(int /*stage*/, int /*episode*/, bool /*save*/) {}

    // Rewards of live events. False when nothing was granted.
    bool ReceiveWendelRewards(const std::string& /*rewardIds*/, bool /*find*/, bool /*save*/) { return false; }
    bool ReceiveHvnRandomRewards(const std::string& /*campaignKey*/, int /*id*/, const std::string& /*sheetName*/) {
        return false;
    }
    bool ReceiveHvnRandomRewards(const std::string& /*campaignKey*/, const std::string& /*sheetName*/) { return false; }
};
