#pragma once

#include <functional>
#include <string>

#include "engine/objects/Routine.h"
#include "events/UnbuiltEvent.h"

class Transform;

namespace ServerStatics {
struct QuillonQuest;
}

// Not built: quillon
namespace EventHelper {

// Quests that charge a battery. A full one brings Quillon into the stage.
class Quillon : public UnbuiltEvent<Quillon> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::QUILLON_EVENT;
    static constexpr EventFacts FACTS{E_EventCategory::Unclassified, "quillon", "quillon_reward_time", 24};
    bool IsBatteryFull() const { return false; }
    int Gauge() const { return 0; }

    bool IsTutorial() const { return false; }  // the player has yet to be shown the quests
    static Routine RefreshQuest(std::string /*method*/, std::function<void()> onRefreshed) {
        if (onRefreshed) onRefreshed();
        co_return;
    }

    bool IsBatteryUsable() const { return false; }  // full, and not used yet
    bool IsOfflineMode() const { return false; }
    Ref<Transform> BatteryDestPosition;  // of its bookmark, while there is one
    const ServerStatics::QuillonQuest* CurrentQuest() const { return nullptr; }
};

}  // namespace EventHelper
