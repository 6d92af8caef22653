#include "ui/SimpleLoading.h"

#include "engine/Single.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/Canvas.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "ui/Fading.h"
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

struct SimpleLoading::Wait {
    explicit Wait(SimpleLoading& layer) : _layer(&layer) { layer._waits.push_back(this); }
    Wait(const Wait&) = delete;
    ~Wait() { End(); }

    void End() const {
        if (!_layer || std::erase(_layer->_waits, this) == 0) return;
        if (_layer->_waits.empty()) Hide();
    }

private:
    Ref<SimpleLoading> _layer;
};

void SimpleLoading::Hold::Release() const {
    if (_wait) _wait->End();
}

SimpleLoading::Hold SimpleLoading::Show(float secondsUntilShown) {
    SimpleLoading& layer = Instance();
    Hold hold;
    hold._wait = std::make_shared<Wait>(layer);
    layer.gameObject->SetActive(true);
    layer.GetComponent<Canvas>()->SetCamera(PopupManager::DrawingCamera());  // what has no camera lies above it
    layer.StopAllRoutines();
    layer.StartRoutine(layer.Co_ShowLoading(secondsUntilShown));
    return hold;
}

Routine SimpleLoading::Co_ShowLoading(float secondsUntilShown) {
    OBJ_short->SetActive(true);
    if (secondsUntilShown > 0) {
        OBJ_normal->SetActive(false);
        co_await Seconds(secondsUntilShown);
    }
    OBJ_short->SetActive(false);
    Fading::Show(*OBJ_normal);  // a quick answer makes no flash
    if (Spinner) Spinner->Play("turn");
}

void SimpleLoading::Hide() {
    if (!_instance) return;
    _instance->_waits.clear();
    Fading::Hide(*_instance->OBJ_normal);  // unseen; a request that follows at once goes on with the same sign
    _instance->gameObject->SetActive(false);
}

bool SimpleLoading::IsShowing() { return _instance && _instance->gameObject->IsActive(); }

bool SimpleLoading::Covers(const Ref<QorPopup>& popup) { return IsShowing() && (!popup || popup->viewCamera()); }
