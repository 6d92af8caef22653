#include "stage/display/grid/UIGridButtonBase.h"

#include "engine/templates/Template.h"
#include "locale/FontChanger.h"
#include "stage/display/grid/UIGridButtonParent.h"

Ref<UIGridButtonBase> UIGridButtonBase::GetUIGridButton(EGridButtonID id) {
    const auto plan = Template::Load("Prefabs/Ingame/UI/GridButton/GridButton_" + std::to_string(int(id)));
    if (!plan) return nullptr;
    const auto button = plan->Instantiate()->GetComponent<UIGridButtonBase>();
    button->gridButtonID = id;
    button->AddComponent<FontChanger>();
    return button;
}

void UIGridButtonBase::StartGridButton(UIGridButtonParent& row) { parent = &row; }
