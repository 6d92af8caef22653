#include "app/intro/LogoController.h"

#include "engine/interface/Image.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(LogoController);

void LogoController::Describe(Fields& field) { FIELDS(field, _logos); }

void LogoController::Start() { StartRoutine(Co_Update()); }

Routine LogoController::Co_Update() {
    for (const auto& logo : _logos) {
        logo->gameObject->SetActive(true);
        if (const auto motion = logo->GetComponent<Animator>()) motion->Play("show");
        co_await Seconds(SECONDS_A_LOGO);
        logo->gameObject->SetActive(false);
    }
    GameObject::Destroy(gameObject);
}
