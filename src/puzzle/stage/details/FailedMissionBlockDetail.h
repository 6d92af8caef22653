#pragma once

#include "core/QORBehaviour.h"

class Image;
class Label;

// What the popups at the end of a lost stage say of one of its goals: how far it got, or that it was met.
class FailedMissionBlockDetail : public QORBehaviour {
public:
    void Init(int goal, int collected, int count);

    void Describe(Fields& field) override;

private:
    Ref<Image> IMG_missionIcon, IMG_missionComplete;
    Ref<Label> TXT_missionCount;
};
