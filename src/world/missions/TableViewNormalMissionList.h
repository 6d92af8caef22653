#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/statics/world/Mission.h"
#include "engine/objects/Component.h"

class Image;
class PopupNormalMissionList;
class RectTransform;
class TableViewNormalMissionListCell;

// The rows of the mission list. It opens as the player last saw it, and then catches up: groups get their check marks,
// finished missions are stamped and slide out, the others move up, and the new ones slide in.
class TableViewNormalMissionList : public Component {
public:
    void Reset(int inAreaId, PopupNormalMissionList& parent, bool inTutorial);  // once; the rows wait
    void StartAnimation() { _animating = true; }
    void FixScroll();    // stops at the ends
    void UnfixScroll();  // can be pulled beyond them

    std::optional<std::string> GetSampleSubType() const;  // the chapter's name; none without an open mission

    void Describe(Fields& field) override;

protected:
    void Update() override;

private:
    using Mission = ServerStatics::Mission;
    using Cells = std::vector<Ref<TableViewNormalMissionListCell>>;

    static constexpr float OUT_OF_VIEW = 700, FADE_LENGTH = 20;                        // units
    static constexpr double SLIDE_TIME = 0.5, SHIFT_TIME_A_ROW = 0.2, NEXT_ROW = 0.1;  // seconds

    void SortMissions(int area);
    bool FollowsClearedMission(const Mission& mission);
    void OfferAdvertisement();

    Routine UpdateCells();
    Routine Co_CheckGroups();
    Routine Co_RemoveCleared();
    Routine Co_MoveTo(Cells cells, size_t firstSlot, double seconds);
    Routine Co_BringInNew();

    float GetCellPosY(size_t inIndex) const;
    Ref<TableViewNormalMissionListCell> CreateCell(size_t inIndex, std::shared_ptr<Mission> inData,
                                                   bool isClearedMission);
    void AdjustScrollContentSize(size_t inCellCount);

    Ref<RectTransform> _content;
    Ref<TableViewNormalMissionListCell> _tempcell;
    float _topBorder = 0, _bottomBorder = 0, _spaceY = 0;
    Ref<Image> _frontGradation, _backGradation;  // may be absent

    Ref<PopupNormalMissionList> _parent;
    Mission::List _missionList;                  // open, and seen before
    Mission::List _clearMissionList;             // done since the list last closed
    Mission::List _aliveMissionList;             // open, and new
    Mission::List _localMissionList;             // the advertisement
    std::vector<std::string> _checkedGroupType;  // groups that get a check mark now
    Cells _clearCells, _missionCells, _localCells;
    bool _animating = false, _isTutorial = false;
};
