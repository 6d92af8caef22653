/*
 * Keeps its object through changes of scene if GameConfig::EVENT_EDITOR is set, and destroys it at
 * the start otherwise.
 */
#include "tools/mapeditor/WhatProject.h"

#include "core/GameConfig.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(WhatProject);

void WhatProject::Describe(Fields& field) { FIELDS(field, ProjectName, ProjectPID, ProjectPort); }

void WhatProject::Start() {
    if (GameConfig::EVENT_EDITOR) gameObject->KeepAcrossScenes();
    else GameObject::Destroy(gameObject);
}
