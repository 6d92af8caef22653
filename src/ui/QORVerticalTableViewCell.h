#pragma once

#include "ui/QORBaseTableViewCell.h"

// A cell of a list that scrolls up and down.
class QORVerticalTableViewCell : public QORBaseTableViewCell {
public:
    void ResetAnchor() override;
};
