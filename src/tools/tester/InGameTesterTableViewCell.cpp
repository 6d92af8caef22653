/*
 * Shows a stage id and hands it to the panel on a click. The label's text is what is handed on, so
 * it must stay the bare id.
 */
#include "tools/tester/InGameTesterTableViewCell.h"

#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "tools/tester/InGameTesterManager.h"
#include "tools/tester/InGameTesterUI.h"

COMPONENT(InGameTesterTableViewCell);

void InGameTesterTableViewCell::Describe(Fields& field) {
    QORVerticalTableViewCell::Describe(field);
    FIELDS(field, _stageNo, _stageButton);
}

void InGameTesterTableViewCell::Reset(const std::string& stageId) {
    static constexpr Color MARKED{1, 0.5f, 0.8f, 1}, PLAIN{1, 1, 1, 1};
    _stageNo->SetText(stageId);
    // Both colours are set, so a cell that is reset for another stage loses an earlier mark. The
    // colour follows LastPlayedId, not the stage selected in the panel.
    _stageButton->GetComponent<Image>()->color = stageId == InGameTesterManager::it().LastPlayedId ? MARKED : PLAIN;
}

void InGameTesterTableViewCell::OnStageButtonClicked() {
    GameObject::FindComponent<InGameTesterUI>()->SetStage(_stageNo->GetText());
}
