#include "ui/widgets/ObjectTextHandler.h"

#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

[[maybe_unused]] static const bool isObjectTextHandlerKnown =
    ComponentClasses::Add<ObjectTextHandler>("ObjectTextHandler");

void ObjectTextHandler::SetText(std::string text) { _textMesh->SetText(std::move(text)); }
void ObjectTextHandler::Describe(Fields& field) { field("textMesh", _textMesh); }
