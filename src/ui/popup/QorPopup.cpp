#include "ui/popup/QorPopup.h"

#include <algorithm>

#include "core/platform/QorBuildSettings.h"
#include "data/statics/Setting.h"
#include "engine/Guard.h"
#include "engine/Time.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/CanvasScaler.h"
#include "engine/interface/Image.h"
#include "engine/motion/Animator.h"
#include "engine/objects/MessageBroker.h"
#include "locale/FontChanger.h"
#include "sound/SoundManager.h"
#include "ui/CanvasDepthChanger.h"
#include "ui/popup/ClosingPopup.h"
#include "ui/popup/OnOpened.h"
#include "ui/popup/PanelBase.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"

void QorPopup::Describe(Fields& field) {
    FIELDS(field, _isDimmed, _usingScreenShot, _usableSortingLayerDapth, _openSound, _closeSound);
}

// False: popups aren't laid out to whole pixels
static constexpr Setting PIXEL_PERFECT_ENABLE{"pixel_perfect_enable", true};

void QorPopup::Awake() {
    const auto child = [this](const char* name) -> Ref<GameObject> {
        const Transform* found = transform->Find(name);
        return found ? found->gameObject : nullptr;
    };
    _bg = child("Background");
    if (!_bg) _bg = gameObject;
    _dimmed = child("Dimmed");
    if (_dimmed) _dimmed->SetActive(_isDimmed);
    _canvasGroup = _bg->GetOrAddComponent<CanvasGroup>();
    _animator = GetComponent<Animator>();
    _popupCanvas = gameObject->GetOrAddComponent<Canvas>();
    if (_animator && _animator->IsEnabled()) _popupCanvas->SetEnabled(false);  // until the animation shows it
    if (_popupCanvas->pixelPerfect) _popupCanvas->pixelPerfect = PIXEL_PERFECT_ENABLE();
    AddComponent<FontChanger>();
    MessageBroker::Subscribe<Screen::Resized>(*this, [this](const auto&) {
        if (_screenShot && _mainCamera) ShowScreenShot(*_mainCamera);  // the old one would be stretched
    });
}

void QorPopup::Open(ClosedCallback callback, Parameters param) {
    if (_isOpend) return;
    gameObject->SetActive(true);
    _isOpend = true;
    _canvasGroup->interactable = false;
    _callback = std::move(callback);
    _param = std::move(param);
    Guarded(*this, "PrevOpen", [this] { PrevOpen(); });
    if (_isClosed) return;
    if (IsAnimated()) PlayState(ANIM_OPEN_KEY, "Open");
    else LastOpen();
    PlaySound(_openSound);
}

void QorPopup::AwakeBackgoundAndDimmed() { _popupCanvas->SetEnabled(true); }

void QorPopup::LastOpen() {
    _canvasGroup->interactable = true;
    TurnPage();
    Guarded(*this, "PostOpen", [this] { PostOpen(); });
    TellOpened(_param);
    _animating = _isClosed;
}

void TellOpened(Parameters page) {
    const auto onOpened = page.Get<std::function<void()>>(ON_OPENED);
    page.Remove(ON_OPENED);
    if (onOpened) onOpened();
}

void QorPopup::Close(bool isCallbackEnabled, bool isAnimationEnabled, bool isCanceledNext) {
    if (_isClosed) return;
    const bool isAnimated = isAnimationEnabled && IsAnimated() && IsActiveAndEnabled();
    if (!isCallbackEnabled) _callback = nullptr;
    _canvasGroup->interactable = false;
    _isClosed = _animating = true;
    Guarded(*this, "PrevClose", [this] { PrevClose(); });
    MessageBroker::Publish(MessageClosingPopup{});
    if (isAnimated) PlayState(ANIM_CLOSE_KEY, "Close");
    else Leave(isCanceledNext);
    PlaySound(_closeSound);
}

void QorPopup::CloseWithoutClosingAnimation() { Close(true, false); }

void QorPopup::Leave(bool isCanceledNext) {
    LowerCounters();
    CallBack();
    if (popupManager) popupManager->Remove(*this, isCanceledNext);
}

void QorPopup::LastClose() {
    Guarded(*this, "PostClose", [this] { PostClose(); });
    Leave(false);
    if (popupManager) popupManager->SetWorldMapUI(popupManager->topPopup());
}

// The popup leaves, whatever goes wrong with the one who waited for it.
void QorPopup::CallBack() {
    if (const auto callback = std::exchange(_callback, nullptr))
        Guarded(*this, "the callback of a popup", [&] { callback(_param); });
}

void QorPopup::AddClosedCallback(ClosedCallback next) {
    _callback = [first = std::move(_callback), next = std::move(next)](const Parameters& param) {
        if (first) first(param);
        next(param);
    };
}

void QorPopup::TurnPage() {
    _pageSince = Time::real;
    _pageSinceFrame = Time::frame;
}

// Taps from a stall come in the first frames after it.
bool QorPopup::HasBeenThereFor(double seconds) const {
    constexpr int FRAMES_TO_CATCH_UP = 5;
    return Time::Reached(Time::real - _pageSince, seconds) && Time::frame - _pageSinceFrame >= FRAMES_TO_CATCH_UP;
}

void QorPopup::OnAndroidBackbutton() {
    if (!_isOpend) {
        if (QorBuildSettings::IsDev()) SimplePopup::Alert("팝업에 BACK버튼 설정이 안되어 있습니다.");
        return;
    }
    if (!_animating) Exit();
}

void QorPopup::PrevOpen() {
    if (popupManager) popupManager->SetWorldMapUI(popupManager->topPopup());
}

void QorPopup::PostOpen() {
    for (const auto& panel : std::vector(_panelList))
        if (panel) panel->SetState(PanelBase::AnimationState::Show);
    SetMainCameraEnable(false);
}

void QorPopup::PrevClose() {
    for (const auto& panel : std::exchange(_panelList, {}))
        if (panel) panel->SetState(PanelBase::AnimationState::Hide, true);
    SetMainCameraEnable(true);
}

void QorPopup::AddPanel(PanelBase& panel) { _panelList.push_back(&panel); }

void QorPopup::RaiseCounters(const std::vector<ECounter>& counters, int order, bool takeTouches) {
    for (const ECounter counter : counters) {
        if (std::ranges::count(_raisedCounters, counter) > 0) continue;
        _raisedCounters.push_back(counter);
        MessageBroker::Publish(CanvasDepthChanger::MessageDepth{counter, std::string(sortingLayerName()),
                                                                sortingOrder() + order, takeTouches});
    }
}

void QorPopup::LowerCounters() {
    for (const ECounter counter : std::exchange(_raisedCounters, {}))
        MessageBroker::Publish(CanvasDepthChanger::MessagePop{counter});
}

// Animation

bool QorPopup::IsAnimated() const { return _animator && _animator->IsEnabled(); }

void QorPopup::PlayState(const char* key, const char* otherwise) {
    _animating = true;
    _animator->Play(_param.Get<std::string>(key, otherwise));
}

bool QorPopup::OnAnimationCall(std::string_view operation, const std::string&) {
    if (operation == "AwakeBackgoundAndDimmed") AwakeBackgoundAndDimmed();
    else if (operation == "LastOpen") LastOpen();
    else if (operation == "LastClose") LastClose();
    else return false;
    return true;
}

std::vector<std::string> QorPopup::RequiredCalls(std::string_view) const {
    if (_isClosed) return {"LastClose"};
    if (_animating) return {"AwakeBackgoundAndDimmed", "LastOpen"};
    return {};
}

// Look and sound

std::string_view QorPopup::sortingLayerName() const { return _popupCanvas->GetSortingLayer(); }
void QorPopup::SetSortingLayerName(std::string_view name) {
    _ownLayer.reset();
    _popupCanvas->SetSortingLayer(name);
}
int QorPopup::sortingOrder() const { return _popupCanvas->sortingOrder; }
void QorPopup::SetSortingOrder(int order) { _popupCanvas->sortingOrder = order; }
Ref<Camera> QorPopup::viewCamera() const { return _popupCanvas->GetCamera(); }

void QorPopup::SetViewCamera(Ref<Camera> camera) {
    _ownCamera.reset();
    _isLifted = false;
    ShowWith(std::move(camera));
}

void QorPopup::Follow(const QorPopup& below) {
    _ownCamera = viewCamera();
    _ownLayer = sortingLayerName();
    StandOn(&below);
}

// That one may have risen above its usual place since both were made. What this one has been given itself stays.
void QorPopup::StandOn(const QorPopup* below) {
    if (_ownLayer) _popupCanvas->SetSortingLayer(below ? below->sortingLayerName() : *_ownLayer);
    if (!_ownCamera || _isLifted) return;
    const auto isInUse = [](const Ref<Camera>& camera) { return camera && camera->IsActiveAndEnabled(); };
    if (below && (!below->viewCamera() || isInUse(below->viewCamera()))) ShowWith(below->viewCamera());
    else ShowWith(isInUse(*_ownCamera) ? *_ownCamera : PopupManager::DrawingCamera());
}

void QorPopup::Lift() {
    if (!viewCamera()) return;
    if (!_ownCamera) _ownCamera = viewCamera();
    _isLifted = true;
    ShowWith(nullptr);
}

bool QorPopup::IsLiftedForOthers() const { return _ownCamera && !viewCamera(); }

void QorPopup::ShowWith(Ref<Camera> camera) {
    _popupCanvas->SetCamera(camera);
    UpdateCanvasScaler();
    MessageBroker::Unsubscribe<Screen::Resized>(*_popupCanvas);
    MessageBroker::Subscribe<Screen::Resized>(
        *_popupCanvas, WhileThere(*this, [this](const Screen::Resized&) { UpdateCanvasScaler(); }));
}

// All of the design stays on the screen.
void QorPopup::UpdateCanvasScaler() {
    const auto scaler = GetComponent<CanvasScaler>();
    if (!scaler) return;
    const float screen = float(Screen::Width()) / float(Screen::Height());
    scaler->match = screen >= scaler->reference.x / scaler->reference.y ? 1 : 0;
}

void QorPopup::ShowDimmedImage(bool show) {
    if (const auto image = _dimmed ? _dimmed->GetComponent<Image>() : nullptr) image->SetEnabled(show);
}

float QorPopup::Darkness() const {
    const auto image = _dimmed && _popupCanvas->IsActiveAndEnabled() ? _dimmed->GetComponent<Image>() : nullptr;
    return image && image->IsActiveAndEnabled() ? image->color.a : 0;
}

PopupAttribute::EBars QorPopup::Bars() const {
    const PopupAttribute* attribute = PopupAttribute::Of(typeid(*this));
    return attribute ? attribute->bars : PopupAttribute::EBars::AS_THEY_ARE;
}

void QorPopup::PlaySound(std::string_view clipNameAtGroupName) {
    if (!clipNameAtGroupName.empty()) SoundManager::Instance().PlayWithClipAtGroup(clipNameAtGroupName);
}
