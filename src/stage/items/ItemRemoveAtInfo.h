#pragma once

#include <functional>

#include "core/QORBehaviour.h"
#include "core/routines/CoroutineStarter.h"

class AnimationObject;
class Button;
class Image;
class Label;

// The button of the ax, with the number of axes that the player has. Without one it leads to the shop; in a stage that
// forbids the ax it is locked. A cover lies over it in both cases.
class ItemRemoveAtInfo : public QORBehaviour {
public:
    void Init();
    void Clear();
    Ref<Button> GetButton() const { return _button; }
    void SetTouchable(bool touchable) { _isTouchable = touchable; }
    void FadeOut(float seconds);  // until the next stage

    void SetContents(bool purchasedLast);   // axes that were just bought are uncovered and armed
    void DecreaseCount() { ShowChange(); }  // one was used
    void SetCountText(int count);
    void RemoveCover(std::function<void()> onRemoved);

    void OnClicked();
    void Select();  // arms the ax, or disarms it
    void Unselect();

    void OpenShopPopup();
    void OnPopupShopClosed();

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    static constexpr float TIME_FOR_IDLE2 = 10, COVER_REMOVAL_TIME = 1;  // seconds
    static constexpr const char* COVER_ANI_LABEL_IDLE_1 = "FX1_itemax1_UI_idle1";
    static constexpr const char* COVER_ANI_LABEL_IDLE_2 = "FX1_itemax1_UI_idle2";
    static constexpr const char* COVER_ANI_LABEL_CLOSE = "FX1_itemax1_UI_close1";
    static constexpr const char* COVER_ANI_LABEL_REMOVE = "FX1_itemax1_UI_remove1";
    static constexpr int LOCKED = -1;  // as a count

    static int Count();  // that the player has by now
    void ShowCount();
    void ShowChange();  // axes come and go elsewhere too
    Routine Co_Cover(const char* animation);
    Routine Co_RemoveCover(std::function<void()> onRemoved);

    Ref<Button> _button;
    Ref<Label> _txtCount;
    Ref<Image> _imgPlus, _imgCountBg, _imgCountSelectedBg, _imgLock;
    Ref<AnimationObject> _cover;
    CoroutineStarter _coverMotion;
    bool _isTouchable = true;
};
