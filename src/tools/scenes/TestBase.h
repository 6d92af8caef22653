#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/values/OrderedMap.h"

class ButtonBlock;
class InputFieldBlock;
class OutputText;
class ScrollView;

// A bench on which developers try things out, button by button, and read what comes of it. A row of groups stands at
// the top; the chosen one brings its buttons and the fields for their parameters. The back key ends the program.
//
//   GroupInfo storage("Storage");
//   storage.AddInputField("build/storage");
//   storage.AddButton("List", [this] { WriteOutputText(List(GetParamAsString(0, "", true))); });
//   CreateGroup(storage);
class TestBase : public QORBehaviour {
public:
    class GroupInfo {
    public:
        explicit GroupInfo(std::string groupName) : _groupName(std::move(groupName)) {}
        const std::string& groupName() const { return _groupName; }

        void AddInputField(std::string name) { inputFields.push_back(std::move(name)); }
        void AddButton(const std::string& name, std::function<void()> call) { buttons.Set(name, std::move(call)); }

        std::vector<std::string> inputFields;  // what stands in each while it is empty
        OrderedMap<std::string, std::function<void()>> buttons;

    private:
        std::string _groupName;
    };

    void Describe(Fields& field) override;

protected:
    void CreateGroup(GroupInfo groupInfo);

    void WriteOutputText(const std::string& s);  // below all that was written before
    void ClearOutputText();                      // until the next line

    // What stands in the field with this number, or else the default. With inUsePlaceText an empty field counts as what
    // stands there meanwhile. A text that is no whole number ends the action that asks.
    int GetParamAsInt(int inIndex, int inDefault, bool inUsePlaceText) const;
    std::string GetParamAsString(int inIndex, const std::string& inDefault, bool inUsePlaceText) const;

    void Update() override;

private:
    static constexpr float GROUP_WIDTH = 300, LINE_HEIGHT = 100;

    void OnClickGroupButton(const std::string& name);
    void ClearList();
    static void Stretch(const ScrollView& list, size_t lines);

    Ref<GameObject> _buttonBlockTemplate, _groupButtonBlockTemplate, _inputFieldBlockTemplate;
    Ref<ScrollView> _groupList, _inputFieldList, _buttonList;
    Ref<OutputText> _outputTextList;

    std::vector<Ref<InputFieldBlock>> _inputFields;  // of the chosen group
    std::vector<Ref<GameObject>> _buttons;
    OrderedMap<std::string, GroupInfo> _groupInfos;
    std::string histroy;
};
