#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/objects/Object.h"
#include "events/PermanentEventExtension.h"
#include "server/Batch.h"

class Sprite;

// Not built: the live events
namespace ServerStatics {
struct PermanentEvent;
}

namespace EventHelper {

// A live event. It runs as long as the schedule has a row for it.
class EventBase {
public:
    enum class E_EventCategory { Unclassified, CommonCompetition, Offer, SkinCollection, SeasonOffer };

    int EventId() const { return PermanentEventExtension::NONE; }
    std::string AssetBundlePath() const { return ""; }
    Ref<Sprite> GetRewardSprite() const { return nullptr; }

    // The rows that run now for this player.
    std::vector<const ServerStatics::PermanentEvent*> Get(bool /*uiOutOrEndTime*/, bool /*isClearTime*/) const {
        return {};
    }
    std::vector<const ServerStatics::PermanentEvent*> PreCheckedEvents;
    int RewardTime() const { return 0; }  // hours beyond a run's end, for collecting its rewards
    bool CheckBundleStatus() const { return true; }
    static bool CheckBundleStatus(std::string_view /*bundleId*/) { return true; }  // false while it is downloaded
    bool IsActive() const { return false; }
    float GetProgressData(int /*subeventId*/) const { return 0; }
    ServerDatas::Batch SetProgressData(int /*subeventId*/, float /*value*/, bool /*isBatch*/) { return {}; }
    ServerDatas::Batch ResetProgressData(int /*subeventId*/, bool /*isBatch*/) { return {}; }
    int GetBackupData(int /*subeventId*/) const { return 0; }  // the points that the player can spend
    void SetBackupData(int /*subeventId*/, int /*value*/) {}

    static std::string GetDefaultMyName() { return "user"; }  // of a player without a name
};

template <class T> class EventBaseSingleton : public EventBase {
public:
    static T& It() {
        static T event;
        return event;
    }

    // Under which the rewards of one round are recorded.
    std::string GetCampaignKey(int raceId) const {
        return "PERMANENT_" + std::to_string(T::EVENT_ID) + "_" + std::to_string(raceId);
    }
};

}  // namespace EventHelper
