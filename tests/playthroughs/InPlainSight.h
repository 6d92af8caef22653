#pragma once

#include <map>
#include <string>

#include "engine/Math.h"

// Looks at everybody on the map: where they are now, and where their records put them at the next start. Figures lie
// above all scenery, so whoever stops behind a tree stands in its crown, and whoever stops right behind a friend stands
// on that one's head. And whom a story has given a new place in the records already stands there.
class InPlainSight {
public:
    static void Expect(const std::string& moment);
    void ExpectAfterEachMission();  // asked after each frame

private:
    using Places = std::map<std::string, Vector2>;  // in the records, by the character's id

    static Places PlacesNow();
    void ExpectToStay(const std::string& story) const;

    std::string _told;  // the story that played in the last frame
    Places _before;     // that story
};
