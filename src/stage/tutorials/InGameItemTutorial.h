#pragma once

#include <string>

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class Image;
class InGamePassiveItemHandler;
class InGameTutoFinger;
class Label;

// What is said about the new booster.
class InGameItemTutoBubble : public QORBehaviour {
public:
    void SetText(const std::string& text);

    void Describe(Fields& field) override;

private:
    Ref<Label> _text;
};

// Introduces a booster in the popup before a stage: all else darkens, its lock opens, and a hand points at it. The
// popup decides whether it runs, and leads on to its start button.
class InGameItemTutorial : public QORBehaviour {
public:
    struct InGameItemTutoMsg {  // the player has chosen the booster
        int itemId;
    };

    void Init(Transform& parent, Ref<InGamePassiveItemHandler> itemHandler);
    void RunTutorial(int itemId) { StartRoutine(Co_RunTutorial(itemId)); }

    void HideBubble();                                 // it asks for what the player has done
    void ChangeButtonSortingOrder(Button& button);     // above the darkness
    void ShowArrow(Vector3 position, Vector2 offset);  // a place in the world, and from there in the popup's units

    static void Lift(GameObject& control, int order);

    void Describe(Fields& field) override;

private:
    static constexpr float STEP_TIME = 0.5f;  // seconds
    static constexpr float DIMMED_ALPHA = 0.5f;

    Routine Co_RunTutorial(int itemId);
    void SetTutoDimmedImage(float seconds);
    void ShowTutorialBubble(int itemId);

    Ref<GameObject> _front;  // holds bubble and arrow, above all that is lifted
    Ref<InGameItemTutoBubble> _bubble;
    Ref<InGameTutoFinger> _arrow;
    Ref<Image> _dimmedImage;
    Ref<InGamePassiveItemHandler> _itemHandler;
    int _bubbleId = 0;
};
