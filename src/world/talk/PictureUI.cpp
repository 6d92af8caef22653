#include "world/talk/PictureUI.h"

#include <utility>

#include "assets/AssetbundleUrlExtension.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "assets/loaders/BundleAsset.h"
#include "engine/Input.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "ui/popup/PopupManager.h"
#include "ui/widgets/TouchAlert.h"
#include "world/script/MissionScriptEventManager.h"

COMPONENT(PictureUI);

static constexpr const char* STORY_PICTURES = "pictures";

void PictureUI::Describe(Fields& field) {
    field("Shade", _shade);
    field("Anchor", _prefabAnchor);
    field("Picture", _picture);
    FIELDS(field, _animator);
    field("Next", _next);
    field("TouchAlert", _touchAlert);
}

void PictureUI::ShowImage(Callback inCallback, const std::string& inPictureName,
                          const std::string& inShownAnimationName, const std::string& inHiddenAnimationName,
                          float inDelayTime, TextKeys inTouchAlerts) {
    Begin(std::move(inCallback), inShownAnimationName, inHiddenAnimationName, inDelayTime, std::move(inTouchAlerts));
    _picture->sprite = BundleAsset<Sprite>(STORY_PICTURES, inPictureName);
    _picture->SetEnabled(bool(_picture->sprite));
    if (_picture->sprite) _picture->GetRect().SetSize(_picture->sprite->Size());
}

void PictureUI::ShowPrefab(Callback inCallback, const std::string& inPrefabName,
                           const std::string& inShownAnimationName, const std::string& inHiddenAnimationName,
                           float inDelayTime, TextKeys inTouchAlerts) {
    Begin(std::move(inCallback), inShownAnimationName, inHiddenAnimationName, inDelayTime, std::move(inTouchAlerts));
    _picture->SetEnabled(false);
    if (const auto plan = BundleAsset<Template>(STORY_PICTURES, inPrefabName))
        _prefabUI = plan->Instantiate(_prefabAnchor->transform);
}

void PictureUI::Begin(Callback callback, const std::string& shownAnimation, const std::string& hiddenAnimation,
                      float delay, TextKeys touchAlerts) {
    if (_state != EState::HIDDEN) OnAfterHide();
    _state = EState::COMING;
    _callback = std::move(callback);
    _endAnimationName = hiddenAnimation.empty() ? "HidePop" : hiddenAnimation;
    _delayTime = delay;
    gameObject->SetActive(true);
    _touchAlert->SetLocales(std::move(touchAlerts));
    _touchAlert->Reset();
    _touchAlert->SetCamera(PopupManager::DrawingCamera());
    _next->SetActive(false);
    _animator->Play(shownAnimation.empty() ? "ShowPop" : shownAnimation);
}

void PictureUI::OnAfterShow() {
    _state = EState::WAITING;
    if (_delayTime > 0) Invoke(_delayTime, [this] { OnTouchEnable(); });
    else OnTouchEnable();
}

void PictureUI::OnTouchEnable() {
    _state = EState::TOUCHABLE;
    _next->SetActive(true);
    if (MissionScriptEventManager::Instance().IsFastForward()) Hide(false);
}

void PictureUI::LateUpdate() {
    if (_state == EState::WAITING && Input::PointerReleased() && _touchAlert->Play("Play"))
        _touchAlert->SetPosition(Input::PointerPosition());
}

void PictureUI::OnButtonEvent(Button&) {
    if (_state == EState::TOUCHABLE) Hide(false);
}

void PictureUI::Hide(bool inForce) {
    if (_state == EState::HIDDEN) return;
    if (_state != EState::TOUCHABLE && !inForce) return OnAfterHide();
    CancelInvokes();
    _state = EState::GOING;
    _next->SetActive(false);
    _animator->Play(_endAnimationName);
}

float PictureUI::Darkness() const { return _state == EState::HIDDEN ? 0 : _shade->color.a; }

// The callback comes last, since it may show the next picture.
void PictureUI::OnAfterHide() {
    CancelInvokes();
    _state = EState::HIDDEN;
    _picture->sprite = nullptr;
    GameObject::Destroy(_prefabUI);
    WorldMapAssetBundleManager::RemoveAssetBundle(AssetbundleUrlExtension::GetPath(STORY_PICTURES));
    _touchAlert->Stop();
    gameObject->SetActive(false);
    if (const auto callback = std::exchange(_callback, nullptr)) callback();
}

bool PictureUI::OnAnimationCall(std::string_view operation, const std::string&) {
    if (operation == "OnAfterShow") OnAfterShow();
    else if (operation == "OnAfterHide") OnAfterHide();
    else return false;
    return true;
}

std::vector<std::string> PictureUI::RequiredCalls(std::string_view) const {
    if (_state == EState::COMING) return {"OnAfterShow"};
    if (_state == EState::GOING) return {"OnAfterHide"};
    return {};
}
