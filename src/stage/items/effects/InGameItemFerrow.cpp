/*
 * Runs the scene that brings extra turns as one routine, from the first figure to the burst at the
 * counter. The turns are added when the image arrives, 2 seconds after the mate enters (0.8 + 0.9
 * + 0.3), and the object destroys itself after the burst, so an instance serves for one Play.
 */
#include "stage/items/effects/InGameItemFerrow.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/board/LayerManager.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameTurnCounter.h"
#include "stage/display/InGameUI.h"

COMPONENT(InGameItemFerrow);

void InGameItemFerrow::Describe(Fields& field) {
    FIELDS(field, _spineFerrow, _spineOmbrel, _plusTurnImage, _particles, _txtCount);
}

// 2 and 3 have skins of their own; 5 gets "plusN", while the label still says "+5".
std::string InGameItemFerrow::GetSkinName(int count) { return count == 2 ? "plus2" : count == 3 ? "plus3" : "plusN"; }

void InGameItemFerrow::Play(int count, std::function<void()> onAdded) {
    StartRoutine(Co_Play(count, std::move(onAdded)));
}

void InGameItemFerrow::Enter(Skeleton& figure, int count) {
    figure.gameObject->SetActive(true);
    figure.SetSkin(GetSkinName(count));
    figure.Play("start_1");
}

Routine InGameItemFerrow::Co_Play(int count, std::function<void()> onAdded) {
    _txtCount->SetText(Text::Format("+{0}", count));
    co_await NextFrame();
    co_await NextFrame();

    Enter(*_spineOmbrel, count);
    SoundManager::Instance().PlaySFX("ferrow_ingame");
    co_await Seconds(MATE_TIME);
    Enter(*_spineFerrow, count);
    co_await Seconds(FERROW_TIME);

    const Vector3 counter{Vector2(LayerManager::it().InGameUI()->GetTurnCountPosition()), transform->LocalPosition().z};
    _plusTurnImage->gameObject->SetActive(true);
    // It starts clear and is fully visible after 0.2 of the flight's 0.3 seconds.
    _plusTurnImage->color.a = 0;
    Tween::Fade(*_plusTurnImage, 1, FADE_TIME);
    Tween::MoveLocal(*_plusTurnImage->transform, counter, FLIGHT_TIME);
    Tween::Scale(*_plusTurnImage->transform, {0.7f, 0.7f, 0.7f}, FLIGHT_TIME);
    co_await Seconds(FLIGHT_TIME);

    _plusTurnImage->gameObject->SetActive(false);
    _particles->transform->SetLocalPosition(counter);
    _particles->SetActive(true);
    // The turns are counted before onAdded, so whoever waits for it finds them added.
    InGameController::Instance().TurnCounter()->UpdateTurnByItem(count);
    onAdded();
    co_await Seconds(BURST_TIME);
    GameObject::Destroy(gameObject);
}
