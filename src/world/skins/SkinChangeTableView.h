#pragma once

#include <string>

#include "ui/QORVerticalTableView.h"
#include "world/skins/SkinSelection.h"

// The list of skins in SkinSelection.
class SkinChangeTableView : public QORVerticalTableView {
public:
    // Scrolls to the highlighted skin only the first time. Refresh then fills the cells.
    void Reset(SkinSelection::Skins inSkinDataArr, int initIndex, std::string inGroupdId, bool isMissionMode,
               bool isFirstTime, Ref<SkinSelection> inParent);

protected:
    void ResetCell(int majorIndex, int minorIndex, Ref<QORBaseTableViewCell>& cell) override;

private:
    static constexpr const char* UPDATE_CELLS = "Co_UpdateCells";
    static constexpr float HOLD_SECONDS = 0.5f;  // the list keeps its place while the panel slides in

    float GetCellPosY(int inIndex) const { return GetPositionY(inIndex, 0); }
    Routine Co_UpdateCells();

    SkinSelection::Skins _skinDataArr;
    Ref<SkinSelection> _parent;
    int _initIndex = 0;  // the highlighted one
    std::string _groupId;
    bool _isMissionMode = false;
};
