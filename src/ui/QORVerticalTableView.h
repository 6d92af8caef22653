#pragma once

#include "ui/QORBaseTableView.h"

// A list that scrolls up and down, with rows of cells from left to right.
class QORVerticalTableView : public QORBaseTableView {
public:
    float GetPositionX(int line, int place) const override;
    float GetPositionY(int line, int place) const override;

    float currentContentLocation() const override;
    float contentSize() const override;
    float viewSize() const override;
    float currentCellsize() const override;
    float spaceBetweenLines() const override { return _cellSpace.y; }
    float spaceBetweenCells() const override { return _cellSpace.x; }

protected:
    void ResetCell(int, int, Ref<QORBaseTableViewCell>&) override {}  // overridden by the owner of the data
    void ResetContentSize() override;
    Vector2 ContentPlaceAt(float location) const override;
    float LocationOf(Vector2 position) const override { return -position.y; }
    float GradationLength() const override { return 20; }
    void Awake() override;
};
