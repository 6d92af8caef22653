/*
 * Fills the list's cells from the skins it is given and holds the list at the highlighted one
 * while the panel opens. Reset must store the data before the cells are filled, as ResetCell reads
 * it by index.
 */
#include "world/skins/SkinChangeTableView.h"

#include <algorithm>

#include "engine/Time.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "world/skins/SkinSelectionItem.h"

COMPONENT(SkinChangeTableView);

void SkinChangeTableView::Reset(SkinSelection::Skins inSkinDataArr, int initIndex, std::string inGroupdId,
                                bool isMissionMode, bool isFirstTime, Ref<SkinSelection> inParent) {
    _skinDataArr = std::move(inSkinDataArr);
    _initIndex = initIndex;
    _groupId = std::move(inGroupdId);
    _isMissionMode = isMissionMode;
    _parent = inParent;
    SetTotalCellCount(int(_skinDataArr.size()));
    // An earlier hold is stopped even when no new one starts, or it would go on pulling the list
    // back to the old place.
    StopRoutine(UPDATE_CELLS);
    if (isFirstTime) StartRoutine(Co_UpdateCells(), UPDATE_CELLS);
}

void SkinChangeTableView::ResetCell(int majorIndex, int minorIndex, Ref<QORBaseTableViewCell>& cell) {
    const int index = minorIndex + majorIndex * _cellCountPerLine;
    Cast<SkinSelectionItem>(cell)->Init(index, *_skinDataArr[index], index == _initIndex, _groupId, _isMissionMode,
                                        _parent);
}

Routine SkinChangeTableView::Co_UpdateCells() {
    const float topOfCell = _initIndex == 0 ? 0 : -GetCellPosY(_initIndex) - currentCellsize() / 2;
    // The first term brings the cell to the top: position -250 and size 100 give 200. The second
    // stops at the list's end: content 1000 in a view of 400 allows 600 at most, and content
    // shorter than the view gives 0.
    const float location = std::min(topOfCell, std::max(0.f, contentSize() - viewSize()));
    for (float held = 0; held < HOLD_SECONDS; held += Time::delta) {
        _contentRect->SetAnchoredPosition({0, location});
        co_await NextFrame();
    }
}
