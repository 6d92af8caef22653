#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/values/Fields.h"
#include "engine/values/Parameters.h"
#include "ui/CanvasDepthChanger.h"
#include "ui/popup/PopupAttribute.h"

class Animator;
class Camera;
class Canvas;
class CanvasGroup;
class PanelBase;
class PopupManager;
class Sprite;

// Base of the game's popups. PopupManager makes one from its template, opens it once, and takes it away when it has
// closed. Whoever shows a popup gives it a table of parameters, and reads the player's answer in the same table.
//
// Opening:  PrevOpen, the animation "Open", PostOpen. Input is open from then on.
// Closing:  PrevClose, the animation "Close", PostClose, the callback, and it is gone.
//
// A button that spends, leaves, deletes, loses or sends for good is declared as a FinalButton. All other ways out (the
// back key, a scene that ends, CloseAll) leave no answer in the table, and whoever reads it says what that means.
//
// A popup overrides these hooks and calls the base's first. Its template has a child "Background" with a CanvasGroup
// around all controls, and "Dimmed" behind it; without an Animator it opens and closes at once.
class QorPopup : public QORBehaviour {
public:
    using ClosedCallback = std::function<void(const Parameters& param)>;

    // The states to play in place of "Open" and "Close".
    static constexpr const char* ANIM_OPEN_KEY = "ANIM_OPEN_KEY";
    static constexpr const char* ANIM_CLOSE_KEY = "ANIM_CLOSE_KEY";

    void Open(ClosedCallback callback, Parameters param);  // for the manager
    void Close(bool isCallbackEnabled = true, bool isAnimationEnabled = true, bool isCanceledNext = false);
    void CloseWithoutClosingAnimation();
    virtual void Exit() { Close(); }
    virtual void OnAndroidBackbutton();  // deaf while it opens or closes

    const Parameters& Param() const { return _param; }
    void SetParam(const ParameterKey& key, std::any value) { _param.Set(key, std::move(value)); }
    bool HasParam(const ParameterKey& key) const { return _param.Has(key); }
    template <class T> T GetParam(const ParameterKey& key) const { return _param.Get<T>(key); }

    // Its place among the others.
    std::string_view sortingLayerName() const;
    void SetSortingLayerName(std::string_view name);
    int sortingOrder() const;
    void SetSortingOrder(int order);
    int usableSortingLayerDapth() const { return _usableSortingLayerDapth; }
    Ref<Camera> viewCamera() const;
    void SetViewCamera(Ref<Camera> camera);  // none draws it over everything
    // For the manager. It lies as high as the one below it, as long as that is there. One that others wait for is
    // lifted over the loading layer, so that it can be closed.
    void Follow(const QorPopup& below);   // from its opening on
    void StandOn(const QorPopup* below);  // after a change among them; null for the lowest
    void Lift();
    bool IsLiftedForOthers() const;

    Ref<GameObject> Bg() const { return _bg; }
    void ShowDimmedImage(bool show);
    float Darkness() const;  // of its veil, 0 to 1
    void LightPicture();     // its picture of the map gets as bright as the map is now
    virtual PopupAttribute::EBars Bars() const;

    // Parts that come and go with the popup.
    void AddPanel(PanelBase& panel);
    const std::vector<Ref<PanelBase>>& PanelList() const { return _panelList; }

    // Counters of the display that lie above the popup, so many sorting orders, until it has closed.
    using ECounter = CanvasDepthChanger::E_CANVAS_ID;
    static constexpr int ABOVE_EFFECTS = 10;
    void RaiseCounters(const std::vector<ECounter>& counters, int order = 1, bool takeTouches = false);
    void LowerCounters();

    void AddClosedCallback(ClosedCallback next);  // runs after those that are there

    // What it asks has changed, or can be seen again: final buttons wait until the player can have read it.
    void TurnPage();
    bool HasBeenThereFor(double seconds) const;

    bool IsOpened() const { return _isOpend; }
    bool IsAnimating() const { return _animating; }  // while it opens or closes
    bool IsClosed() const { return _isClosed; }      // closing has begun
    Ref<PopupManager> popupManager;

    void Describe(Fields& field) override;
    bool OnAnimationCall(std::string_view operation, const std::string& text) override;
    std::vector<std::string> RequiredCalls(std::string_view state) const override;

protected:
    void Awake() override;

    virtual void PrevOpen();
    virtual void PostOpen();
    virtual void PrevClose();
    virtual void PostClose() {}

    // What the animations call: the popup appears, has opened, has closed.
    void AwakeBackgoundAndDimmed();
    virtual void LastOpen();
    virtual void LastClose();

    void PlaySound(std::string_view clipNameAtGroupName);  // "clip@group"

    // The world map stands still in a picture while it is covered, and isn't drawn.
    void SetMainCameraEnable(bool enable);

private:
    bool IsAnimated() const;
    void PlayState(const char* key, const char* otherwise);
    void Leave(bool isCanceledNext);
    void CallBack();
    void UpdateCanvasScaler();
    void ShowWith(Ref<Camera> camera);

    void ShowScreenShot(Camera& camera);
    void DropScreenShot();

    // Set by the template.
    bool _isDimmed = true;
    bool _usingScreenShot = true;
    int _usableSortingLayerDapth = 50;  // between this popup and the one below it
    std::string _openSound = "UI_PopOpen_01@sfx_ui", _closeSound = "UI_PopClose_01@sfx_ui";

    Ref<GameObject> _bg, _dimmed;
    Ref<Animator> _animator;
    Ref<Canvas> _popupCanvas;
    Ref<CanvasGroup> _canvasGroup;
    Ref<Camera> _mainCamera;
    Ref<Sprite> _screenShot;
    ClosedCallback _callback;
    Parameters _param;
    std::vector<Ref<PanelBase>> _panelList;
    std::vector<ECounter> _raisedCounters;
    bool _isOpend = false, _isClosed = false;
    bool _animating = true;  // until it has opened, and once it closes
    double _pageSince = 0;   // real seconds
    long _pageSinceFrame = 0;
    std::optional<Ref<Camera>> _ownCamera;  // while it follows the popup below
    std::optional<std::string> _ownLayer;
    bool _isLifted = false;
};
