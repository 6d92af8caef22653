#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "data/Clocks.h"
#include "data/PermanentEventExtension.h"
#include "engine/Single.h"
#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"
#include "events/EventFacts.h"
#include "events/EventHooks.h"
#include "server/Batch.h"
#include "storage/Stored.h"

class Camera;
class Image;
class Label;
class Sprite;
class WorldMapScriptEventManager;
class WorldMapUI;
namespace ServerDatas {
struct GroupMember;
}

namespace EventHelper {

// A player of a ranking, who may be told.
struct PushUserData {
    std::string userId;
    int score = 0;
    std::string language;  // "Korean"
    std::string tz;        // "-05:00"
};

// A live event. It runs while the schedule has a row for it and the player has come far enough, and stays RewardTime
// hours longer for its rewards to be collected. Each row is a round; its subevent_id is the "race id" or "version"
// under which all values of that round are kept. An event derives from EventBaseSingleton, below, and is listed in
// EventHelper.cpp. What it adds to the map and to stages is in its EventFacts, and in the EventHooks that it overrides.
class EventBase : public EventHooks {
public:
    using E_EventCategory = EventHelper::E_EventCategory;
    enum class FlowStatus { Off, EndReward, IntermediateReward, Intro, RankUpOrEtc, EssentialCheck };

    // What it is.
    virtual int EventId() const = 0;
    virtual const EventFacts& Facts() const = 0;
    E_EventCategory EventCategory() const { return Facts().category; }
    std::string_view ASSETBUNDLE_KEY() const { return Facts().bundle; }
    int RewardTime() const { return Facts().RewardTime(); }  // hours
    virtual void Reset();                                    // for another player

    // Its rounds. With uiOutOrEndTime only those that still run, without it also those that wait for their rewards to
    // be collected. The running one comes first, unless one before it still owes the player something. While a clear is
    // booked (isClearTime) the player's stage has already moved on by one.
    using Rounds = PermanentEventExtension::Runs;
    void PreCheck(bool uiOutOrEndTime) const;  // reads the schedule; all else goes by what this has found
    mutable PermanentEventExtension::Runs PreCheckedEvents;
    Rounds Get(bool uiOutOrEndTime, bool isClearTime) const;  // those of them that are open to this player now
    Rounds Running() const { return Get(true, false); }
    Rounds RunningOrInRewardTime() const { return Get(false, false); }
    bool IsActive() const override { return !Running().empty(); }
    bool IsAnnounced() const override;  // to whoever has come far enough to take part

    // A stage counts for the first of these that were open when it began, also if that is over at its end.
    virtual Rounds RoundsForStages(bool isClearTime = false) const { return Get(true, isClearTime); }
    std::optional<int> RoundOfStage(bool isClearTime = false) const;  // its number; outside of stages the present one's
    // A copy of the first of them, for whoever shows it: the schedule may be read anew meanwhile. Null for none.
    std::shared_ptr<ServerStatics::PermanentEvent> RoundToShow(bool uiOutOrEndTime = true) const;
    int GetUnclassifiedEventHurdleLevel() const;

    // On the world map. The two rewards may only be announced while there is a pre-checked round.
    virtual bool WorldMapKickCondition_EndReward() const { return false; }
    virtual bool WorldMapKickCondition_IntermediateReward() const { return false; }
    virtual bool WorldMapKickCondition_Intro() const { return false; }
    virtual bool WorldMapKickCondition_RankUpOrEtc() const { return false; }
    virtual FlowStatus WorldMapFlowReason() const;  // the first of these that holds; a reward counts until it was shown
    // Shows what the reason asks for, unless skipProcess says that the map is busy.
    virtual Routine Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) = 0;

    int RoundOnMap() const;  // that these are about; 0 for none

    // Only the reward that was shown last is remembered: "7_True" is the final one of round 7.
    static constexpr PlayerValue<std::string> SHOWN_REWARD{"event_reward_{0}"};
    bool AlreadyRewardPopup(int raceId, bool isFinalOrSubReward) const;
    void ConfirmRewardPopup(int raceId, bool isFinalOrSubReward);
    void ClearRewardPopup();

    // When a stage ends, each adds its calls to the batch. A clear is booked as soon as the goals are met, and what the
    // last moves bring on top at their end. What they give back is shown beside Tobble, and nothing else.
    virtual std::optional<ClearReward> UpdateClear(Json& /*outJson*/, bool /*afterUpdated*/) { return std::nullopt; }
    virtual std::optional<ClearReward> UpdateLastMoves(Json& /*outJson*/) { return std::nullopt; }
    virtual void UpdateFail(Json& /*outJson*/, bool /*skipFailBonus*/) {}
    virtual void UpdateExit(Json& /*outJson*/) {}

    // Values in the player's flags, which also work offline. Those of another round read as the default. The entries
    // that come back are empty: flags travel with the offline log.
    virtual int DEFAULT_PROGRESS() const { return 0; }
    virtual bool IsProgressCounted() const { return true; }  // false for what goes up and down, and never adds up
    RoundId RoundOf(int version) const { return {EventId(), version}; }
    int GetProgressData(int version) const;
    ServerDatas::Batch SetProgressData(int version, int value, bool isBatch);
    ServerDatas::Batch ResetProgressData(int version, bool isBatch);
    int GetBackupData(int version) const;
    void SetBackupData(int version, int value);
    void ResetBackupData(int version);
    bool HasDateData(int version) const;
    RoundTime GetDateData(int version) const;
    void SetDateData(int version, RoundTime date);

    std::string EVENT_KEY() const;
    std::string PermanentKey() const;
    std::string BackupKey() const;
    std::string DateKey() const;
    std::string GetCampaignKey(int raceId) const;  // under which the server records the rewards of a round

    // Its pictures.
    std::string AssetBundlePath() const;                       // "" when the table has no such bundle
    static bool CheckBundleStatus(std::string_view bundleId);  // false while it is downloaded
    bool CheckBundleStatus() const { return CheckBundleStatus(ASSETBUNDLE_KEY()); }
    Ref<Sprite> GetRewardSprite() const;
    static Ref<Sprite> GetBadgeSprite(int eventId, int tier, bool largeOrSmall);
    Ref<Sprite> GetBadgeSprite(int tier, bool largeOrSmall) const {
        return GetBadgeSprite(EventId(), tier, largeOrSmall);
    }

    // Players in its rankings (EventBase_Profiles.cpp). Whoever hides their profile or has none gets a default one.
    static bool IsProfileVisible();
    static std::string MyNickName();
    static std::string MyThumbnail();
    static std::string GetDefaultMyProfile();  // both a text key and the name of a sprite
    static std::string GetDefaultOtherProfile(int userIndex);
    static std::string GetDefaultMyName();
    static std::string GetDefaultOtherName(int userIndex);
    static Ref<Sprite> GetDefaultMyPhoto();
    static Ref<Sprite> GetDefaultOtherPhoto(int userIndex);
    static std::string GetOtherName(const std::string& userName, int userIndex);
    void SetupMyProfile(Ref<Image> image, Ref<Label> text) const;  // either control may be null
    void SetupOtherProfile(int userIndex, Ref<Image> image, const std::string& imageUrl, Ref<Label> text,
                           const std::string& nickName) const;
    void SetupOtherProfile(const ServerDatas::GroupMember& member, Ref<Image> image, Ref<Label> text) const;
    // IsProfileVisible tells what has come of it.
    void ChangeProfileVisible(const std::function<bool()>& isVisible, int raceId, std::function<void()> onDone = {});
    // The call that tells its own ranking of that change. An event without hidden profiles overrides it to give none.
    virtual std::optional<ServerDatas::Batch> ServerBatch_ChangeNickName(int raceId);

    // Telling those whom the player has overtaken (EventBase_Push.cpp). Ranks count from 1.
    OverRankPush defaultRankPush() const { return Facts().defaultPush; }
    OverRankPush topRankPush() const { return Facts().topPush; }  // for whoever has lost the first place
    void CheckAndSendPushMsgOverRank(const std::vector<PushUserData>& sortedUsers, int myRank, int prevRank);
    static bool IsPushMsgSendable(std::string_view lastTime, int coolTimeMinutes);
    void ResetPushCache();

protected:
    virtual int HurdleLevel() const;  // the stage from which it is open

    // Whether a round that is over still has something for the player. Only asked when the next one runs already. What
    // the server knows alone has to be asked for: one that nobody has asked about since its end may owe something too.
    virtual bool Owes(const ServerStatics::PermanentEvent& round) const;
    bool IsSettled(int round) const;  // the server was asked since its end
    void NoteAnswer(int round);
    bool IsTested() const;  // developers have switched it on in the stage tester

    // Null without a world map.
    static Ref<::WorldMapUI> WorldMapUI();
    static Ref<Camera> UiCamera();
    static Ref<WorldMapScriptEventManager> ScriptEventManager();

private:
    std::vector<int> _settled;
};

// The base of an event, of which there is one for the whole run:
//
//   class Regatta : public EventBaseSingleton<Regatta> {
//   public:
//       static constexpr int EVENT_ID = 900;  // as in its rows of the schedule
//       static constexpr EventFacts FACTS{.category = E_EventCategory::CommonCompetition, .bundle = "regatta"};
//
// Events of one kind may have a Base of their own between them and EventBase.
template <class T, class Base = EventBase> class EventBaseSingleton : public Base {
public:
    static T& It() { return Single<T>(); }

    int EventId() const override { return T::EVENT_ID; }
    const EventFacts& Facts() const override { return T::FACTS; }
};

}  // namespace EventHelper
