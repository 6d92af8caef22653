#pragma once

#include "ui/QORBaseTableViewCell.h"

// A cell of a list that scrolls to the left and to the right.
class QORHorizontalTableViewCell : public QORBaseTableViewCell {
public:
    void ResetAnchor() override;
};
