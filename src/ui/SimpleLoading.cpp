#include "ui/SimpleLoading.h"

#include "engine/Single.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/Canvas.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "ui/popup/OpeningPopups.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"

COMPONENT(SimpleLoading);

SimpleLoading& SimpleLoading::Instance() {
    if (_instance) return *_instance;
    _instance =
        Template::LoadFor<SimpleLoading>("Prefabs/UI/SimpleLoading/SimpleLoading")->Instantiate<SimpleLoading>();
    _instance->gameObject->name = "[SIMPLE_LOADING]";
    _instance->gameObject->KeepAcrossScenes();
    return *_instance;
}

void SimpleLoading::Describe(Fields& field) { FIELDS(field, OBJ_short, OBJ_normal, Spinner); }

// It shows while either of them holds it.
struct LoadingLayerHolds {
    bool isCall = false, arePopupsOpening = false;
};
static LoadingLayerHolds& Holds() { return Single<LoadingLayerHolds>(); }

void SimpleLoading::Show(float secondsUntilShown) {
    Holds().isCall = true;
    SimpleLoading& layer = Instance();
    layer.gameObject->SetActive(true);
    layer.GetComponent<Canvas>()->SetCamera(PopupManager::DrawingCamera());  // what has no camera lies above it
    layer.StopAllRoutines();
    layer.StartRoutine(layer.Co_ShowLoading(secondsUntilShown));
}

Routine SimpleLoading::Co_ShowLoading(float secondsUntilShown) {
    OBJ_short->SetActive(true);
    OBJ_normal->SetActive(false);
    if (secondsUntilShown > 0) co_await Seconds(secondsUntilShown);
    OBJ_short->SetActive(false);
    OBJ_normal->SetActive(true);
    if (Spinner) Spinner->Play("turn");
}

void SimpleLoading::Hide() {
    Holds().isCall = false;
    if (_instance && !Holds().arePopupsOpening) _instance->gameObject->SetActive(false);
}

bool SimpleLoading::IsShowing() { return _instance && _instance->gameObject->IsActive(); }

void OpeningPopups::HoldTouches(bool areHeld) {
    const bool isCall = Holds().isCall;
    Holds().arePopupsOpening = areHeld;
    if (areHeld && !SimpleLoading::IsShowing()) SimpleLoading::Show();
    Holds().isCall = isCall;
    if (!areHeld && !isCall) SimpleLoading::Hide();
}

bool OpeningPopups::IsCovered(const Ref<QorPopup>& popup) {
    return SimpleLoading::IsShowing() && (!popup || popup->viewCamera());
}
