#pragma once

#include <string>
#include <vector>

#include "engine/objects/Component.h"

class Image;
class NextMissionPanel;

// A washing line across the top of the map, along which the story sends a panel for each mission that has just opened.
class NextMissionUI : public Component {
public:
    // A mission that is unknown or has its panel already is passed over. Every panel stays equally long.
    void BeginMissionPanel(const std::string& inMissionId, float inDuration);
    void EndMissionPanel(const std::string& inMissionId);  // before its time
    bool CheckNextMissionShowing() const { return !_nextMissionPanelList.empty(); }
    void RemoveAllPanels();

    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void OnDisable() override { RemoveAllPanels(); }  // a panel that sleeps would never end

private:
    static constexpr const char* PANEL_TEMPLATE = "Prefabs/WorldMap/NextMissionUI/NextMissionPanel";
    static constexpr float NOTCH = 50, LINE_THICKNESS = 10, LINE_Y = -35, LINE_GONE_Y = 300;  // units
    static constexpr double STRETCH_TIME = 0.7, RIDE_TIME = 1, LEAVE_TIME = 0.3;              // seconds

    void StretchLine(float width);
    void CheckFinished();

    float _rightEdgeSpaceX = 0;  // from the right edge to where the first panel stops
    float _panelSpaceX = 0;      // from one panel to the next
    Ref<Image> _line;
    std::vector<Ref<NextMissionPanel>> _nextMissionPanelList;  // begun and not ended
};
