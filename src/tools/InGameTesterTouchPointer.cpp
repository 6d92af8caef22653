#include "tools/InGameTesterTouchPointer.h"

#include "engine/ComponentClasses.h"
#include "engine/Fields.h"
#include "engine/SpriteRenderer.h"
#include "engine/Tween.h"

static const bool knowsTouchPointer = ComponentClasses::Add<InGameTesterTouchPointer>("InGameTesterTouchPointer");

void InGameTesterTouchPointer::Describe(Fields& field) { field("renderer", _renderer); }

void InGameTesterTouchPointer::MoveTo(Vector2 position, Pool& pool) {
    gameObject->SetActive(true);
    _renderer->SetAlpha(1);
    Tween::Fade(*_renderer, 0, TWEEN_TIME);
    Tween::MoveLocal(*transform, position, TWEEN_TIME).OnComplete([this, &pool] {
        gameObject->SetActive(false);
        pool.push_back(this);
    });
}
