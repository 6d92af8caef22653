#pragma once

#include "ui/popup/QorPopup.h"

class Skeleton;

// Plays the animations "cut1", "cut2" and so on of a template in a bundle, and closes after the last. An image that is
// named after a thing of the map looks as that one does now.
class PopupCutScene : public QorPopup {
public:
    enum class EParam { S_ASSETBUNDLE_PATH, S_PREFAB_NAME };  // the bundle's id, and the template's name in it

    void OnNext();
    void Describe(Fields& field) override;

protected:
    void PostOpen() override;

private:
    static void ShowLooks(const GameObject& scene);

    Ref<GameObject> _pivot;
    Ref<Skeleton> _skeleton;
    int _animationIndex = 0;  // of the cut that plays
};
