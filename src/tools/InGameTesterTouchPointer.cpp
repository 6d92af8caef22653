#include "tools/InGameTesterTouchPointer.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(InGameTesterTouchPointer);

void InGameTesterTouchPointer::Describe(Fields& field) { FIELDS(field, _renderer); }

void InGameTesterTouchPointer::MoveTo(Vector2 position, Pool& pool) {
    gameObject->SetActive(true);
    _renderer->SetAlpha(1);
    Tween::Fade(*_renderer, 0, TWEEN_TIME);
    Tween::MoveLocal(*transform, position, TWEEN_TIME).OnComplete([this, &pool] {
        gameObject->SetActive(false);
        pool.push_back(this);
    });
}
