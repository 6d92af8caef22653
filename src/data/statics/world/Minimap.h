#pragma once

#include <memory>
#include <string>

class Fields;

namespace ServerStatics {

// A world in the list of those that the player can go to.
struct Minimap {
    int id = 0, order = 0;
    int type = 0;           // 2: the world of an event
    std::string world_id;   // "world_1"
    std::string title;      // text key
    std::string main_icon;  // in the bundle "minimap"
    std::string price_icon;
    std::string start, end;          // of an event's world, in the player's time zone
    std::string min_version;         // listed from this client on
    std::string accessible_version;  // can be entered from this one on

    static std::shared_ptr<Minimap> GetEventMinimap();  // the event's world that is open now, or null

    bool IsEventWorld() const { return type == 2; }
    bool CheckMinVersion() const;
    bool CheckAccessibleVersion() const;

    // A world without its two dates is all three at once.
    bool isComingSoon() const;
    bool isEndEvent() const;
    bool isExpired() const { return isComingSoon() || isEndEvent(); }
    const char* Nonsense() const;

    int GetKey() const { return id; }
    void Describe(Fields& field);

private:
    bool HasDates() const;
};

}  // namespace ServerStatics
