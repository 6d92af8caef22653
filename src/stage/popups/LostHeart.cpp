#include "stage/popups/LostHeart.h"

#include <utility>

#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "puzzle/board/LayerManager.h"
#include "sound/SoundManager.h"
#include "stage/display/InGameUI.h"

COMPONENT(LostHeart);

void LostHeart::Describe(Fields& field) { FIELDS(field, TXT_line); }

void LostHeart::Show(std::function<void()> onDone) {
    const auto place = LayerManager::it().InGameUI()->CanvasTransform();
    Template::LoadFor<LostHeart>("Prefabs/Ingame/UI/LostHeart")->Instantiate<LostHeart>(place.Get())->_onDone =
        std::move(onDone);
}

void LostHeart::Start() {
    TXT_line->SetText(ProjectExtensions::Locale(Text::Format("LOST_HEART_{0}", Random::Int(1, LINES + 1))));
    GetComponent<Animator>()->Play("Break");
    SoundManager::Instance().PlaySFX("Stage_Heart_Breaks");
    Invoke(SECONDS, [this] {
        const auto onDone = std::exchange(_onDone, nullptr);
        GameObject::Destroy(gameObject);
        if (onDone) onDone();
    });
}
