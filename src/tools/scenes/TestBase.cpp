/*
 * Builds the bench's controls at run time by copying template blocks into scroll lists.
 * CreateGroup stores a group under its name and adds a button that reports that name back; a click
 * on it goes to OnClickGroupButton, which clears the last group's controls and lays out the new
 * ones. Actions read their parameters by index from _inputFields, so the order in which a group
 * adds its fields is the order GetParamAsString counts in.
 */
#include "tools/scenes/TestBase.h"

#include "core/ExtensionMethod.h"
#include "engine/Application.h"
#include "engine/Input.h"
#include "engine/interface/RectTransform.h"
#include "engine/interface/ScrollView.h"
#include "engine/values/Fields.h"
#include "tools/scenes/TestBlocks.h"

// A copy within a list, so far from its upper left corner. It is named after its label.
static Ref<GameObject> AddBlock(const Ref<GameObject>& original, const ScrollView& list, Vector2 place,
                                const std::string& label) {
    const auto block = GameObject::Clone(*original, list.content->transform);
    block->name = label;
    block->GetComponent<RectTransform>()->SetAnchoredPosition(place);
    // Switched on here, so a copy shows even when its template is kept inactive.
    block->SetActive(true);
    return block;
}

void TestBase::Describe(Fields& field) {
    FIELDS(field, _buttonBlockTemplate, _groupButtonBlockTemplate, _inputFieldBlockTemplate, _groupList,
           _inputFieldList, _buttonList, _outputTextList);
}

void TestBase::Update() {
    if (Input::KeyPressed(EKey::BACK)) Application::Quit();
}

void TestBase::CreateGroup(GroupInfo groupInfo) {
    // A copy, because groupInfo is moved away below in the same call that uses the name as key.
    const std::string name = groupInfo.groupName();
    // The count is read before the group is stored, so the third group stands at 600 and widens
    // the content to 900.
    const float place = GROUP_WIDTH * float(_groupInfos.Count());
    const auto block =
        AddBlock(_groupButtonBlockTemplate, *_groupList, {place, 0}, name)->GetComponent<GroupButtonBlock>();
    block->_delegate = [this](const std::string& label) { OnClickGroupButton(label); };
    block->SetText(name);
    _groupInfos.Set(name, std::move(groupInfo));
    _groupList->content->SetSize({place + GROUP_WIDTH, _groupList->content->Size().y});
}

void TestBase::OnClickGroupButton(const std::string& name) {
    ClearList();
    const GroupInfo* group = _groupInfos.Find(name);
    if (!group) return;

    Stretch(*_inputFieldList, group->inputFields.size());
    for (const std::string& place : group->inputFields) {
        // The size before the push is the line number: the first field stands at 0, the second at
        // -100.
        const Vector2 below{0, -LINE_HEIGHT * float(_inputFields.size())};
        _inputFields.push_back(
            AddBlock(_inputFieldBlockTemplate, *_inputFieldList, below, place)->GetComponent<InputFieldBlock>());
        _inputFields.back()->SetPlaceText(place);
    }

    Stretch(*_buttonList, size_t(group->buttons.Count()));
    for (const auto& [label, call] : group->buttons) {
        const Vector2 below{0, -LINE_HEIGHT * float(_buttons.size())};
        _buttons.push_back(AddBlock(_buttonBlockTemplate, *_buttonList, below, label));
        const auto block = _buttons.back()->GetComponent<ButtonBlock>();
        block->AddListener(call);
        block->SetText(label);
    }
}

void TestBase::ClearList() {
    // The members are emptied before the objects go, so neither list still holds a destroyed block
    // afterwards.
    for (const auto& field : std::exchange(_inputFields, {})) GameObject::Destroy(Ref(field->gameObject));
    for (const auto& button : std::exchange(_buttons, {})) GameObject::Destroy(button);
    ClearOutputText();
}

void TestBase::Stretch(const ScrollView& list, size_t lines) {
    // Three lines make the content 300 high; the width stays, and the offset returns to 0 so that
    // a new group starts at its first line.
    RectTransform& content = *list.content;
    content.SetSize({content.Size().x, LINE_HEIGHT * float(lines)});
    content.SetAnchoredPosition({content.AnchoredPosition().x, 0});
}

void TestBase::WriteOutputText(const std::string& s) {
    histroy += "\n" + s;
    _outputTextList->SetText(histroy);
}

void TestBase::ClearOutputText() { _outputTextList->Clear(); }

std::string TestBase::GetParamAsString(int inIndex, const std::string& inDefault, bool inUsePlaceText) const {
    if (inIndex >= int(_inputFields.size())) return inDefault;
    const InputFieldBlock& field = *_inputFields[size_t(inIndex)];
    std::string text = field.text();
    if (text.empty() && inUsePlaceText) text = field.placeText();
    // Even where the place text may stand in, an empty result still gives way to the default.
    return text.empty() ? inDefault : text;
}

int TestBase::GetParamAsInt(int inIndex, int inDefault, bool inUsePlaceText) const {
    const std::string text = GetParamAsString(inIndex, "", inUsePlaceText);
    return text.empty() ? inDefault : ExtensionMethod::Convert<int>(text);
}
