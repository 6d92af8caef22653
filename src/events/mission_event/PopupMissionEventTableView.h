#pragma once

#include <memory>
#include <vector>

#include "ui/QORHorizontalTableView.h"
#include "ui/QORHorizontalTableViewCell.h"

class Button;
class Image;
class Label;
class PopupMissionEvent;

namespace ServerStatics {
struct EventMission;
}

// The missions of an event's world: first those that can be played, then those that wait for others, then the done.
class PopupMissionEventTableView : public QORHorizontalTableView {
public:
    using MissionList = std::vector<std::shared_ptr<ServerStatics::EventMission>>;

    void Init(PopupMissionEvent& parent, const MissionList& inMissionList);

protected:
    void ResetCell(int majorIndex, int minorIndex, Ref<QORBaseTableViewCell>& cell) override;

private:
    MissionList _missionList;
    Ref<PopupMissionEvent> _parent;
};

// One of them. Its button plays the mission, or says what it takes.
class PrefabMissionEventCell : public QORHorizontalTableViewCell {
public:
    void Init(PopupMissionEvent& parent, std::shared_ptr<ServerStatics::EventMission> mission);

    void Describe(Fields& field) override;

private:
    void OnPressed();
    void ShowWhatIsMissing() const;

    Ref<GameObject> OBJ_blocked;
    Ref<Image> IMG_mission_icon, IMG_priceValue, IMG_lock, IMG_complete;
    Ref<Button> BTN_missionStart;
    Ref<Label> TXT_missionName, TXT_price;

    Ref<PopupMissionEvent> _parent;
    std::shared_ptr<ServerStatics::EventMission> _mission;
    bool isClear = false, isLocked = false;
};
