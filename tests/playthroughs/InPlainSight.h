#pragma once

#include <string>

// Looks at everybody on the map: where they are now, and where their records put them at the next start. Figures lie
// above all scenery, so whoever stops behind a tree stands in its crown, and whoever stops right behind a friend stands
// on that one's head.
class InPlainSight {
public:
    static void Expect(const std::string& moment);
    void ExpectAfterEachMission();  // asked after each frame

private:
    std::string _told;  // the story that played in the last frame
};
