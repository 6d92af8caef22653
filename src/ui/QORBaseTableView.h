#pragma once

#include <functional>
#include <vector>

#include "engine/Math.h"
#include "engine/objects/Component.h"
#include "engine/values/OrderedMap.h"

class Image;
class QORBaseTableViewCell;
class QORScrollBarExtention;
class RectTransform;
class ScrollView;

// A scrolling list that has cells only for the lines in view. A line is a row of a vertical list and a column of a
// horizontal one. Whoever owns the data derives from one of these two, fills cells in ResetCell, and calls
//
//   SetTotalCellCount(int(_friends.size()));
//   Refresh();
//
// The content hangs at "Viewport/Content", from the side at which the list starts.
class QORBaseTableView : public Component {
public:
    enum class ERangeAnchor { FRONT, CENTER, BACK };

    void SetTotalCellCount(int count);  // cells in view stay as they are until Refresh
    int GetTotalCellCount() const { return _totalCellCount; }
    void SetCellCountInBlock(int cellsPerLine);  // before the total count
    virtual void Refresh();                      // fills every cell in view anew

    // Scrolls until the line stands at the start, in the middle or at the end of the view.
    virtual void LocateCell(int line, ERangeAnchor anchor, float seconds = 0, std::function<void()> onLocated = {});
    virtual void FixScroll();    // stops at the ends
    virtual void UnfixScroll();  // can be pulled beyond them

    // The middle of a cell on the content.
    Vector2 GetPosition(int line, int place) const { return {GetPositionX(line, place), GetPositionY(line, place)}; }
    virtual float GetPositionX(int line, int place) const = 0;
    virtual float GetPositionY(int line, int place) const = 0;

    // Along the way it scrolls.
    virtual float currentContentLocation() const = 0;  // 0 at the start
    virtual float contentSize() const = 0;
    virtual float viewSize() const = 0;
    virtual float currentCellsize() const = 0;
    virtual float spaceBetweenLines() const = 0;
    virtual float spaceBetweenCells() const = 0;  // across the scrolling direction, within a line

    void PushToPool(Ref<QORBaseTableViewCell> cell);
    void Describe(Fields& field) override;

protected:
    // Shows an entry in a cell: that number line * cells per line + place.
    virtual void ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) = 0;

    // A list whose lines differ in size overrides this one, the positions and the content's size.
    virtual float GetCellSizeAt(int line) const;
    virtual void UpdateCellStatus();  // which lines have cells

    virtual std::vector<Ref<QORBaseTableViewCell>> CreateCellList(int line);
    virtual void ResetContentSize() = 0;
    virtual void FitToWindow();  // once its size has changed
    virtual Vector2 ContentPlaceAt(float location) const = 0;
    virtual float LocationOf(Vector2 position) const = 0;  // of a point on the content
    virtual float GradationLength() const = 0;
    virtual void UpdateGradations();

    void Awake() override;
    void LateUpdate() override;  // after tweens, so that what they bring into view is drawn at once

    float ContentLength() const;                         // that all lines need, at least the view's
    float PlaceInLine(int place, float cellSize) const;  // from the middle of a full line

    Ref<QORBaseTableViewCell> _templateCell;
    int _totalCellCount = 0, _cellCountPerLine = 1;
    Vector2 _cellSpace;  // between neighbours, to the right and upwards
    float _frontBorder = 0, _backBorder = 0;
    Ref<Image> _frontGradation, _backGradation;  // hide the edges of the view while there is more beyond
    Ref<QORScrollBarExtention> _scrollBar;
    Ref<RectTransform> _rectTransform, _contentRect;
    bool _isWindowResized = false;
    Ref<ScrollView> _MyScrollRect;
    int _lineCount = 0;
    OrderedMap<int, std::vector<Ref<QORBaseTableViewCell>>> _enabledCellDic;  // by line

private:
    bool IsComplete() const;  // it can't measure anything without its template cell
    Ref<QORBaseTableViewCell> PopFromPool(int cellIndex);
    void DoDisablePool();

    std::vector<Ref<QORBaseTableViewCell>> _cellPool;  // with gaps
    Vector2 _contentPosition;                          // a frame ago
    bool _hasComplained = false;                       // an error has told what it lacks
};
