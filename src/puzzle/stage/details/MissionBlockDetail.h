/*
 * Shows one goal by its icon and number, with a check mark that Init switches on or off.
 */
#pragma once

#include "core/QORBehaviour.h"

class Image;
class Label;

// A goal and its number.
class MissionBlockDetail : public QORBehaviour {
public:
    void Init(int goal, int count, bool isChecked);

    void Describe(Fields& field) override;

private:
    Ref<Image> _blockImage, _checkImage;
    Ref<Label> _txtCount;
};
