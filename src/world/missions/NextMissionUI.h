#pragma once

#include <string>

#include "core/QORBehaviour.h"
#include "engine/objects/ComponentClasses.h"

// The panels that announce the next missions at the end of a story.
// Not built: the panels
class NextMissionUI : public QORBehaviour {
public:
    void BeginMissionPanel(const std::string& /*missionId*/, float /*duration*/) {}
    void EndMissionPanel(const std::string& /*missionId*/) {}
    bool CheckNextMissionShowing() const { return false; }
};

inline const bool knowsNextMissionUI = ComponentClasses::Add<NextMissionUI>("NextMissionUI");
