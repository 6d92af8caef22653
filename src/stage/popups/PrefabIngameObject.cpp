#include "stage/popups/PrefabIngameObject.h"

#include <vector>

#include "engine/interface/CanvasScaler.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "world/talk/PopupTalkBox.h"

COMPONENT(PrefabIngameObject);

void PrefabIngameObject::Describe(Fields& field) { field("spine", m_spine); }

// Portraits stand on the window's lower edge, but the page below the talk hangs from its middle. In a wide window both
// are where they were drawn.
static float RiseInTallWindow(const PopupTalkBox& talkBox) {
    return (talkBox.GetComponent<RectTransform>()->Size().y - talkBox.GetComponent<CanvasScaler>()->reference.y) / 2;
}

Routine PrefabIngameObject::Co_LineUp(Ref<PopupTalkBox> talkBox, std::function<bool()> hasSpoken) {
    std::vector<Ref<PrefabIngameObject>> presents;
    for (int skin = 1; skin <= 4 && talkBox; ++skin) {
        const auto present = Template::Load(LEVEL_UP_TUTORIAL_PREFAB_NAME)
                                 ->Instantiate<PrefabIngameObject>(talkBox->GetCharacterIndexPos(0).Get());
        present->Init(skin);
        present->transform->SetLocalPosition({100.f * float(skin), 300 + RiseInTallWindow(*talkBox), 0});
        presents.push_back(present);
        if (!hasSpoken()) co_await Seconds(0.3);
    }
    co_await Until([&] { return hasSpoken() || !talkBox; });
    if (!talkBox) co_return;
    for (const auto& present : presents) present->Hide();
    talkBox->Exit();
}

void PrefabIngameObject::Init(int skin) {
    m_spine->SetSkin(Text::From(skin));
    m_spine->Play("create");
    m_spine->Queue("idle", true);
}

void PrefabIngameObject::Hide() { m_spine->Play("remove"); }
