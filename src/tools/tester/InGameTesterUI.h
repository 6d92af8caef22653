#pragma once

#include <string>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/SingleValue.h"
#include "storage/FileMap.h"

class InGameTesterTableView;
class Label;

// The stage tester's panel: all stages, and how to play them. After a clear it offers the next stage, otherwise the
// same one; with auto play on it starts that at once.
class InGameTesterUI : public QORBehaviour {
public:
    static inline SingleValue<bool> LOAD_TUTO_FROM_LOCAL{false};  // the built-in tutorials, not the server's

    void Init();
    void SetVersionText(const std::string& text);
    void SetStage(std::string stageId);  // selects it; starts it when it is selected already

    void OnButtonEvent(Button& button) override;
    void OnToggleEvent(Toggle& toggle) override;
    void OnInputFieldEnd(InputField& field) override;
    void Describe(Fields& field) override;

private:
    static constexpr int LINES_ABOVE = 3;       // the line that the list scrolls to
    static constexpr float SCROLL_TIME = 0.5f;  // seconds

    void LoadUserData();
    void LoadFromFileMap();
    static std::string StageToOffer();
    void ScrollTo(int line, float seconds);

    void OnClickStartButton();
    void StartStage(const std::string& stageId);
    void OnClickMoveList(bool toTop);
    void OnAutoPlayValueChanged();
    void OnUserIdValueChanged();

    Ref<InGameTesterTableView> _tableView;
    Ref<InputField> _inputFieldStageNo, _inputFieldUserId, _inputFieldTimeScale, _autoPlayCount;
    Ref<Label> _staticVersion;
    Ref<Toggle> _autoPlay, _loadTutoFromLocal;
    std::vector<Ref<Toggle>> _boosters;
    Ref<Button> BTN_start, BTN_top, BTN_bottom;
    FileMap _fileMap;  // what outlasts the program
};
