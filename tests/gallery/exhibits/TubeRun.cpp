/*
 * Shows the race of the tube event during a stage: its standings, the popup after a failure, and
 * the effects that announce a hidden level. ShowRace fills the model with made-up members and
 * builds the interface from its template. Its callers decide how long that lives: until the popup
 * closes, or for a fixed time. The effects are placed in the effect layer and go away by
 * themselves.
 */
#include "data/model/ServerModel.h"
#include "data/model/records/tube/TubeInfo.h"
#include "engine/templates/Template.h"
#include "gallery/Exhibit.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "stage/display/InGameUI.h"
#include "stage/tube/EveryoneTubeHiddenLevelEffect.h"
#include "stage/tube/EveryoneTubeLoading.h"
#include "stage/tube/EveryoneTubeTurnEffect.h"
#include "stage/tube/InGameEveryoneTubeUI.h"
#include "stage/tube/PopupInGameEveryoneTubeFail.h"

namespace {

// A race of twenty, in which the player has had so many likes before.
Ref<InGameEveryoneTubeUI> ShowRace(int likesBefore) {
    ServerModel& model = ServerModel::Instance();
    // Members from an earlier race would otherwise stay among the twenty.
    model.tube_info_set.Clear();
    for (int place = 1; place <= 20; ++place) {
        auto member = std::make_shared<ServerDatas::TubeInfo>();
        member->user_id = place == 12 ? model.user_id() : std::to_string(place);
        // Each place has 70 likes fewer than the one before: the first has 1410, the eleventh 710,
        // the thirteenth 570 and the last 80. With 640 the player fits exactly into the gap at
        // twelve; with 0 the player is behind everyone.
        member->cnt = std::to_string(place == 12 ? likesBefore : 1480 - place * 70);
        member->created = "2026-01-05 10:00:00";
        model.tube_info_set.Set(member->user_id, member);
    }
    const auto race =
        Template::LoadFor<InGameEveryoneTubeUI>("Prefabs/Ingame/UI/Event/EveryoneTube/InGameEveryoneTubeUI")
            ->Instantiate<InGameEveryoneTubeUI>(LayerManager::it().InGameUI()->transform);
    // Comes last, when the members are in the model and the interface hangs in the stage's own.
    race->Init();
    return race;
}

// It takes the race along when it closes.
void Fail(int likesBefore, bool isKeepPlayable) {
    const auto race = ShowRace(likesBefore);
    // Goes to the PopupManager itself, as a callback for the closing is passed along. The callback
    // holds its own reference to the race.
    PopupManager::Instance().Show<PopupInGameEveryoneTubeFail>(
        {{PopupInGameEveryoneTubeFail::EParam::B_KEY_KEEP_PLAYABLE, isKeepPlayable}},
        [race](const Parameters&) { GameObject::Destroy(race->gameObject); });
}

// They stay for their picture.
void Stand(int likesBefore) { GameObject::Destroy(ShowRace(likesBefore)->gameObject, 1.5); }

// Effect supplies both the type and the path of its prefab, so a new effect needs a PREFAB_PATH to
// be placed here. The time of 1.5 runs from the placing, not from a later Show().
template <class Effect> Ref<Effect> Place(Vector2 place) {
    const auto effect = Template::LoadFor<Effect>(Effect::PREFAB_PATH)
                            ->template Instantiate<Effect>(LayerManager::it().EffectLayer()->transform);
    effect->transform->SetLocalPosition(place);
    GameObject::Destroy(effect->gameObject, 1.5);
    return effect;
}

void Announce() { Place<EveryoneTubeLoading>({})->Show(EveryoneTubeLoading::EType::HIDDEN); }

void HangSign() {
    Place<EveryoneTubeHiddenLevelEffect>({})->Show();
    const auto label = Place<EveryoneTubeTurnEffect>({507, 180});
    // The label is placed at once but shown after 0.8, so about 0.7 of its 1.5 remain to be seen.
    // A longer delay needs a longer life in Place().
    label->Invoke(0.8, [label] { label->Show(3); });
}

// "stuck" has the same standings as the first entry and differs only in not being playable any
// further; "first" and "ladder" start from 0 likes.
const bool hasTubeRun =
    Exhibit::Add(ERoom::STAGE, {
                                   Exhibit::Popup<PopupInGameEveryoneTubeFail>([] { Fail(640, true); }),
                                   Exhibit::Popup<PopupInGameEveryoneTubeFail>("stuck", [] { Fail(640, false); }),
                                   Exhibit::Popup<PopupInGameEveryoneTubeFail>("first", [] { Fail(0, true); }),
                                   Exhibit::Panel<InGameEveryoneTubeUI>("race", [] { Stand(640); }),
                                   Exhibit::Panel<InGameEveryoneTubeUI>("ladder", [] { Stand(0); }),
                                   Exhibit::Panel<EveryoneTubeLoading>("", Announce),
                                   Exhibit::Panel<EveryoneTubeHiddenLevelEffect>("", HangSign),
                               });

}  // namespace
