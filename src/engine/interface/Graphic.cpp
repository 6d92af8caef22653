#include "engine/interface/Graphic.h"

#include "engine/values/Fields.h"

Graphic::Graphic() : _rect(gameObject->GetOrAddComponent<RectTransform>().Get()) {}

Vector2 Graphic::PreferredSize() const { return _rect->Size(); }

void Graphic::Describe(Fields& field) { FIELDS(field, color, material, takesTouches); }
