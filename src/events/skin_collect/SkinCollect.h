#pragma once

#include <string>

#include "events/UnbuiltEvent.h"

// Not built: skin_collect
namespace EventHelper {

// A season in which the player collects points, and spends them on skins.
template <class T> class SkinCollect : public UnbuiltEvent<T> {
public:
    bool IsActive() const override { return !this->Get(true, false).empty(); }
    int SubEventID() const { return 0; }  // of the edition that runs
    int Point() const { return this->GetBackupData(SubEventID()); }
    void LogPoint(int /*race_id*/, int /*diff*/, int /*total*/, bool /*sendingDirect*/) {}
    void LogReward(int /*race_id*/, const std::string& /*reward*/, bool /*sendingDirect*/) {}
};

}  // namespace EventHelper
