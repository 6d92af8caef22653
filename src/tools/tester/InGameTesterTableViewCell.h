/*
 * Declares the list cell through which a stage is picked: Reset fills it, and a click passes its
 * stage on to the panel.
 */
#pragma once

#include <string>

#include "ui/QORVerticalTableViewCell.h"

class Label;

// One stage in the stage tester's list.
class InGameTesterTableViewCell : public QORVerticalTableViewCell {
public:
    void Reset(const std::string& stageId);

    void OnButtonEvent(Button&) override { OnStageButtonClicked(); }
    void Describe(Fields& field) override;

private:
    void OnStageButtonClicked();

    // The cell keeps its stage id nowhere else.
    Ref<Label> _stageNo;
    Ref<Button> _stageButton;
};
