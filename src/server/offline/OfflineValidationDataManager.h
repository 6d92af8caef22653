#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Single.h"
#include "engine/values/Json.h"
#include "engine/values/OrderedMap.h"
#include "server/offline/OfflineState.h"

namespace ServerDatas {
struct Item;
struct StructureSkins;
struct UserInfo;
}  // namespace ServerDatas

// What the game has changed on the device and the server hasn't heard of yet. Each change goes into ServerModel at
// once, and into a log that is uploaded ahead of the next call. Features change things through Server.
// docs/offline.md tells why a kill at any moment loses nothing and books nothing twice.
class OfflineValidationDataManager {
public:
    using EServerModelType = OfflineState::EServerModelType;

    // While one lives, saves are put off until the outermost ends. So a kill keeps all of its changes or none.
    class OneChange {
    public:
        explicit OneChange(bool save = true);
        ~OneChange();
        OneChange(const OneChange&) = delete;

    private:
        bool _save;
    };

    static OfflineValidationDataManager& Instance() { return Single<OfflineValidationDataManager>(); }
    bool IsChanging() const { return _openChanges > 0; }

    // The state and its file. They belong to the player who signed in last, also after the model has forgotten them.
    void Init() { LoadData(); }
    void LoadData();
    void SaveData(bool savingServerModel);  // the model's cache follows soon
    void Clear();                           // in memory only
    void DeleteData(bool includeLatestOfflineData);
    void DeleteLatestOfflineData();
    std::string FilePath() const;
    std::string LatestOfflineDataPath() const;  // of the upload that is not answered yet

    // The server wrote this answer without what it hasn't got yet, and the model has taken it. Here that comes back, so
    // that a late answer undoes nothing of what was played meanwhile.
    void PutPendingOnTopOf(const Json& answer);
    // For the title and a ride, which have emptied tables: the server's answer lacks what it has never seen.
    void PutBackUnseenRecords();

    // The player comes back from another device. What this one hasn't uploaded goes out after the move, with the kept
    // calls, and flags that both have changed come together as each says (data/model/FlagVersions.h). But when they
    // have played on over there it is dropped, and so are the calls whose price was in it.
    void MoveHere(const ServerDatas::UserInfo& before);           // the account as this device has found it
    std::string LossByMove(const ServerDatas::UserInfo& before);  // in words for the player; "" when they miss nothing

    void AppendOfflineLog(int actionId, int id, int sub, int resultCount, int countDiff);
    void SetServerModelJsonData(EServerModelType type, std::string_view id, Json record);

    std::int64_t LogIndex();
    double HeartTM() const;  // since when the next heart grows; ms since 1970, as are all times here
    double LastUpdateTimeToServer() const;
    bool NeedServerUpdate() const;  // the log is too long or too old for playing on without the server
    bool IsOnDisk() const { return !_isStateUnwritten; }
    void TellOfFullDisk();  // for whoever keeps what they couldn't write; not more often than once a stage

    // Uploads (OfflineUpload.cpp). One goes out again unchanged until the server has answered it.
    struct OfflineData {
        std::string offlineLog;
        Json data;  // the changed records
        std::string timeStamp;
        std::int64_t logIndex = 0;
        std::string heartTm;

        Json ToJson() const;
        static std::optional<OfflineData> Parse(const Json& json);
    };
    struct Upload {
        OfflineData data;
        // ServerRequestManager calls this once, before the caller's own callback. Others who prepare an upload don't.
        std::function<void(bool isSuccess)> onResult;
    };
    std::optional<Upload> GetOfflineVaildateData();                    // none when nothing is pending
    void ShowErrorPopup(std::function<void(bool wasShown)> callback);  // why the last upload was rejected

    // Calls that are not answered yet; KeptCalls.h is for whoever makes one. Empty while nobody is signed in.
    using KeptCall = OfflineState::KeptCall;
    std::vector<KeptCall> GetKeptCalls();
    std::int64_t NextKeptId();  // they rise for ever
    void KeepCall(KeptCall call);
    std::optional<KeptCall> TakeKeptCall(std::int64_t id);
    void KeepAnswer(const Json& answer);     // the model has taken it, and its cache follows
    bool HasFailedForDays(std::int64_t id);  // asked each time when the server has failed at it

    // Goods and hearts (OfflineGoods.cpp); the ids are those of OfflineAction. False when the change is refused. Counts
    // have no lower bound here, and the server rejects a debt: whoever spends tests the balance first.
    using Items = OrderedMap<std::string, std::shared_ptr<ServerDatas::Item>>;
    bool UpdateOfflineLog(int actionId, int id, int sub, int countDiff, bool save);
    // With sync, countDiff is the new count. An empty heartTm leaves the timer alone.
    bool UpdateOfflineHeartLog(int actionId, int countDiff, const std::string& heartTm, bool sync, bool save);
    void GrantAll(int actionId, std::string_view itemIds);  // "1:0:50,3:3001:1"; skips what is refused
    static void CheckInfinityItemProcess(int subId, Items& item_set);

    // Missions, the world and the stages (OfflineRecords.cpp). Ids are joined by commas. False when one of them has no
    // row or can't be paid; that one has changed nothing.
    bool SetMissionData(const std::string& missionId, const Json& attributes, bool save);
    bool SetMissionClearIds(const std::string& missionIds, bool clearByPay, bool save);
    bool SetMissionClearId(const std::string& missionId, bool clearByPay);
    bool SetEventMissionClearIds(const std::string& missionIds, int eventId, bool save);
    bool SetEventMissionClearId(const std::string& missionId, int eventId);
    bool SetBoughtStructureSkinIds(const std::string& ids, bool test, bool save);
    bool SetBoughtStructureSkinId(const std::string& id, bool test);
    bool SetChangedSkinId(const std::string& id, bool save);
    void UpdateStructureModel(const Json& attributesById, bool save);
    void UpdateCharacterModel(const Json& attributesById, bool save);
    void SetUserFlag(const std::string& key, const std::string& value, bool save, ETogether how = ETogether::LATER);
    void SetStageClearReward(const std::string& stage, bool save);
    void SetStageStageAttr(const std::string& stage, const Json& attributes, bool save);
    void SetStageInfo(int stage, int episode, bool save);

    // Rewards of live events (OfflineRewards.cpp). False when nothing was granted. A campaign's key has three parts,
    // of which the last is its round: "PERMANENT_8_12".
    static bool HasTodaysWendelRewards();
    bool ReceiveWendelRewards(const std::string& rewardIds, bool find, bool save);        // once a day
    std::vector<std::string> GetHvnRewardsHistory(const std::string& campaignKey) const;  // "PERMANENT_8_12_5", ...
    bool ReceiveHvnRandomRewards(const std::string& campaignKey, int id, const std::string& sheetName);  // once a round
    bool ReceiveHvnRandomRewards(const std::string& campaignKey,
                                 const std::string& sheetName);  // no sheet is drawn from

private:
    static constexpr int DAYS_UNTIL_GIVEN_UP = 3;  // of a kept call that the server fails at

    bool IsSignedIn() const;  // the model holds the player whose log this is
    void LoadIfNeeded();
    void CorrectLastUpload();
    void CatchUpModel(const std::optional<OfflineData>& unanswered);
    bool WriteState();
    Json ReadFile(const std::string& path) const;
    bool WriteFile(const std::string& path, const Json& content) const;

    std::optional<OfflineData> ReadUpload();
    std::optional<OfflineData> ReadUnbookedUpload();
    std::optional<OfflineData> PrepareUpload();
    void OnUploaded(std::int64_t logIndex, bool isSuccess);
    void OnAccepted(std::int64_t logIndex);
    void StartOver(bool dropsUpload);

    static bool IsAllowed(int actionId, int id, int sub, int countDiff);
    void ChangeAttribute(int actionId, int id, int sub, int countDiff);
    void ChangeItem(int actionId, int itemId, int countDiff);

    void RedoGoods(const std::string& log, const Json& answer);
    void RedoRecords(const Json& records, const Json& answer);
    void Record(EServerModelType type, const std::string& id, const Json& record, const std::string& prefix = "");
    void JoinFlags(const Json& there, std::int64_t bookedUpload);
    void UseSkin(const std::string& groupId, ServerDatas::StructureSkins& group, const std::string& skinId);

    OfflineState _state;
    bool _isStateUnwritten = false;               // its last save has failed, so it is newer than its file
    int _toldAtStage = 0;                         // the player's stage when they last read about that
    std::optional<OfflineData> _unwrittenUpload;  // one that isn't answered yet, while it isn't on disk either
    std::string _userId;                          // names the files, and is their pass phrase
    bool _isLoaded = false;
    std::string _errorMessage;  // of a rejection, until it is shown

    double _prevTimestamp = 0;  // the second of the latest entry
    int _subIndex = 0;          // that entry's place within its second

    int _openChanges = 0;
    bool _isSaveDue = false;
};
