#pragma once

#include "ui/popup/QorPopup.h"

class Skeleton;

// Plays the animations "cut1", "cut2" and so on of a template in a bundle, and closes after the last.
class PopupCutScene : public QorPopup {
public:
    enum class EParam { S_ASSETBUNDLE_PATH, S_PREFAB_NAME };  // the bundle's id, and the template's name in it

    void OnNext();
    void Describe(Fields& field) override;

protected:
    void PostOpen() override;

private:
    Ref<GameObject> _pivot;
    Ref<Skeleton> _skeleton;
    int _animationIndex = 0;  // of the cut that plays
};
