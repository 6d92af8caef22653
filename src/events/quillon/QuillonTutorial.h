#pragma once

#include "core/QORBehaviour.h"

class RectTransform;
class UIBookmarkQuillon;

// Points out Quillon's bookmark in the popup before a stage: first what a quest is, then its button.
class QuillonTutorial : public QORBehaviour {
public:
    static constexpr const char* PREFAB_PATH = "Prefabs/UI/Event/QuillonTutorial";

    Routine Co_Show(Ref<UIBookmarkQuillon> bookmark);  // until the player has confirmed both

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    void PointAt(const UIBookmarkQuillon& bookmark);
    Routine Co_SetQuillonTuto(Ref<UIBookmarkQuillon> bookmark, int step);

    Ref<Button> BTN_quillonTutoDimmed, BTN_quillonTutoConfirm;
    Ref<RectTransform> RT_quillonTuto1, RT_quillonTuto2, RT_quillonMaskingImage;
    int quillonTutorialStep = 0;
};
