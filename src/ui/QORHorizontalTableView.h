#pragma once

#include "ui/QORBaseTableView.h"

// A list that scrolls to the left and to the right, with columns of cells from below upwards.
class QORHorizontalTableView : public QORBaseTableView {
public:
    float GetPositionX(int line, int place) const override;
    float GetPositionY(int line, int place) const override;

    float currentContentLocation() const override;
    float contentSize() const override;
    float viewSize() const override;
    float currentCellsize() const override;
    float spaceBetweenLines() const override { return _cellSpace.x; }
    float spaceBetweenCells() const override { return _cellSpace.y; }

protected:
    void ResetCell(int, int, Ref<QORBaseTableViewCell>&) override {}  // overridden by the owner of the data
    void ResetContentSize() override;
    Vector2 ContentPlaceAt(float location) const override;
    float LocationOf(Vector2 position) const override { return position.x; }
    float GradationLength() const override { return 50; }
    void Awake() override;
};
