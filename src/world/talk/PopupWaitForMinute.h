#pragma once

#include "ui/popup/QorPopup.h"

class Image;
class Label;
class Skeleton;

// "A little later...": a picture of the present world that the story puts between two scenes. It fades in, plays its
// scene once, fades out and closes.
class PopupWaitForMinute : public QorPopup {
public:
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    static constexpr double FADE_SECONDS = 1, SECONDS_A_DOT = 0.5;

    double PlayScene();  // gives its seconds
    Routine Co_ShowAndHide(double sceneSeconds);
    Routine Co_TextChange();

    Ref<CanvasGroup> _picture;
    Ref<Image> IMG_bg;
    Ref<Label> TXT_content;
    Ref<Skeleton> spine_s1_nooklings, spine_s1_wendel, spine_s2;
};
