#pragma once

#include <string>

// What a clear has earned in one live event.
struct ClearReward {
    int count;
    int bonusCount;                      // a part of the count
    std::string assetbundle_path;        // the id of the event's bundle
    std::string assetbundle_fileName;    // a sprite there
    std::string assetbundle_bonusPanel;  // a skeleton there, or ""
};
