/*
 * Publishes the text of a field as a MissionSearcher message once its editing ends; the scroll
 * view subscribes to that message.
 */
#include "tools/mapeditor/MissionEditor.h"

#include "engine/interface/InputField.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "tools/mapeditor/MissionEditorScrollView.h"

COMPONENT(MissionEditor);

void MissionEditor::OnInputFieldEnd(InputField& field) {
    MessageBroker::Publish(MissionEditorScrollView::MissionSearcher{field.GetText()});
}
