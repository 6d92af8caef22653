/*
 * Names the controls, folder paths and parent objects that belong to the component's described
 * fields; isClickable isn't among them.
 */
#include "tools/files/TextureChangeEditor.h"

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(TextureChangeEditor);

void TextureChangeEditor::Describe(Fields& field) {
    FIELDS(field, IMG_gage, TXT_gage, TXT_content, Prefab_path, Resource_path, Delete_path, animPath, parentObjs);
}
