/*
 * Registers a component whose one field, a label reference, is listed for the engine.
 */
#include "tools/mapeditor/CurrentQuestIDViewer.h"

#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(CurrentQuestIDViewer);

void CurrentQuestIDViewer::Describe(Fields& field) { FIELDS(field, text); }
