#include "world/TramObject.h"

#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/IsoTransform.h"
#include "engine/values/Fields.h"
#include "engine/values/Random.h"
#include "sound/SoundManager.h"
#include "world/TilePlaces.h"
#include "world/map/WorldGrid.h"

COMPONENT(TramObject);

void TramObject::Awake() { _isoTransform = GetComponent<IsoTransform>(); }

void TramObject::MoveAuto() {
    isAnimating = false;
    isAscending = Random::Int(0, 2) == 1;
    const Track& track = isAscending ? ASCENDING : DESCENDING;
    const Vector3 start = ExtensionMethod::ConvertToIsoPosition(track.start);
    const Vector3 way = ExtensionMethod::ConvertToIsoPosition(track.end) - start;

    child_base->SetLocalPosition({0, 0, isAscending ? 0.f : 1000.f});
    animator->Play(isAscending ? "Drive2" : "Show1");
    _isoTransform->SetPosition(start);

    forceMoveTween.Kill();
    forceMoveTween = Tween::Value(*this, 0, 1, RUN_SECONDS,
                                  [this, start, way](float part) { _isoTransform->SetPosition(start + way * part); });
    forceMoveTween.Ease(EEase::LINEAR).OnComplete([this] { MoveAuto(); });
    _isPaused = false;
    if (!IsActiveAndEnabled()) Pause();
}

void TramObject::Update() {
    if (!forceMoveTween) return;
    if (isAscending && !isAnimating && Cell().y > VANISHING_ROW) {
        isAnimating = true;
        animator->Play("Hide1");
    }
    Mark(OWN_ROWS, false);
    Mark(isAscending ? ROWS_ABOVE : ROWS_BELOW, _isPaused);
    Mark(isAscending ? ROWS_BELOW : ROWS_ABOVE, true);
}

void TramObject::HideTram() {
    if (forceMoveTween) Mark({ROWS_BELOW.first, ROWS_ABOVE.last}, true);
    gameObject->SetActive(false);
}

void TramObject::Pause() {
    _isPaused = true;
    forceMoveTween.SetPaused(true);
}

void TramObject::Resume() {
    if (!IsActiveAndEnabled()) return;  // hiding it also ends its contacts
    _isPaused = false;
    forceMoveTween.SetPaused(false);
}

void TramObject::OnContactEnter(Collider& other) {
    if (other.gameObject->tag != "Player") return;
    if (++getCount == 1) SoundManager::Instance().PlaySFX("Town_Tram_Bell");
    Pause();
}

void TramObject::OnContactExit(Collider& other) {
    if (other.gameObject->tag != "Player" || --getCount > 0) return;
    getCount = 0;
    Resume();
}

TileIndexer TramObject::Cell() const { return ExtensionMethod::ConvertToIndex(_isoTransform->Position()); }

void TramObject::Mark(Rows rows, bool isWalkable) {
    if (!_grid) return;
    const TileIndexer own = Cell();
    _cells.clear();
    for (int x = FIRST_COLUMN; x <= LAST_COLUMN; ++x)
        for (int y = rows.first; y <= rows.last; ++y) _cells.push_back({float(own.x + x), float(own.y + y)});
    _grid->SetDisableGrid(_cells, isWalkable);
}

void TramObject::Describe(Fields& field) { FIELDS(field, child_base, animator); }
