#include "ui/widgets/ObjectTextHandler.h"

#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(ObjectTextHandler);

void ObjectTextHandler::SetText(std::string text) { _textMesh->SetText(std::move(text)); }
void ObjectTextHandler::Describe(Fields& field) { FIELDS(field, _textMesh); }
