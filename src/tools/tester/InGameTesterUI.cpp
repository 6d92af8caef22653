/*
 * Fills the controls from the places where the settings live, writes some of them back when they
 * change, and launches stages. Init chooses the stage to offer, lets the list mark it, scrolls
 * there, and with auto play on presses start itself. Every start goes through SetStage, which
 * stores the id so that a later Init can work out what to offer next. The boosters, the user id
 * and the time scale are taken from the controls when a stage starts.
 */
#include "tools/tester/InGameTesterUI.h"

#include <algorithm>

#include "app/SceneParamManager.h"
#include "core/GameConfig.h"
#include "core/files/FileIOExtension.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/interface/Button.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Toggle.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "server/ServerRequestManager.h"
#include "stage/InGameStarter.h"
#include "stage/items/InGameItemManager.h"
#include "stage/records/InGameDataManager.h"
#include "storage/KeySettings.h"
#include "storage/Stored.h"
#include "tools/AutoPlayManager.h"
#include "tools/tester/InGameTesterManager.h"
#include "tools/tester/InGameTesterTableView.h"

COMPONENT(InGameTesterUI);

namespace {

constexpr DeviceValue<std::string> LAST_PLAYED_STAGE{"last_played_stage"};
constexpr const char* TESTER_USER_ID = "INGAME_TESTER_FILE_MAP_KEY_KEY_USER_ID";
constexpr int TESTED_BOOSTERS[] = {3001, 3002, 3003};  // in the order of their switches

std::string TesterFilePath() { return Files::SaveFolder() + "/" + Crypto::Md5Hex("INGAME_TESTER_FILE_MAP"); }
std::string TesterPassPhrase() { return KeySettings::Get("STAGE_TESTER"); }

// "STAGE_13" after "STAGE_12"; none for an id that doesn't end with a number.
std::optional<std::string> StageAfter(const std::string& stageId) {
    // The last underscore counts, so "STAGE_A_9" gives "STAGE_A_10".
    const size_t cut = stageId.rfind('_');
    const auto number = cut == stageId.npos ? std::nullopt : Text::ParseInt(stageId.substr(cut + 1));
    if (!number) return std::nullopt;
    // Widened before the addition, so that the largest 32-bit number doesn't overflow.
    return Text::Format("{0}_{1}", stageId.substr(0, cut), std::int64_t(*number) + 1);
}

}  // namespace

void InGameTesterUI::Describe(Fields& field) {
    FIELDS(field, _tableView, _inputFieldStageNo, _inputFieldUserId, _inputFieldTimeScale, _autoPlayCount,
           _staticVersion);
    field("AutoPlay", _autoPlay);
    field("LoadTutoFromLocal", _loadTutoFromLocal);
    FIELDS(field, _boosters, BTN_start, BTN_top, BTN_bottom);
}

void InGameTesterUI::Init() {
    const AutoPlayManager& player = AutoPlayManager::it();
    _autoPlay->SetOn(player.IsOn(), false);
    _autoPlayCount->SetText(Text::From(player.StageTryMaxCount()));
    _loadTutoFromLocal->SetOn(LOAD_TUTO_FROM_LOCAL, false);
    LoadUserData();

    // Has to run before the list's Reset: it may move LastPlayedId, which Reset fills in when it
    // is empty and which the cells compare themselves with.
    _inputFieldStageNo->SetText(StageToOffer());
    _tableView->Reset();
    _tableView->FixScroll();
    ScrollTo(_tableView->LineOf(InGameTesterManager::it().LastPlayedId), 0);
    // Stands at the end because the start reads the stage, the user id and the time scale from the
    // fields filled above.
    if (player.IsOn()) OnClickStartButton();
}

void InGameTesterUI::SetVersionText(const std::string& text) { _staticVersion->SetText(text); }

void InGameTesterUI::LoadUserData() {
    // StartStage reads this text back, so a scale of 1.26 is shown as 1.3 and is 1.3 from the next
    // start on.
    _inputFieldTimeScale->SetText(Text::Format("{0:F1}", Time::scale));
    LoadFromFileMap();
}

void InGameTesterUI::LoadFromFileMap() {
    // When nothing can be loaded an empty map takes its place, and the panel opens all the same.
    _fileMap = FileIOExtension::LoadFromFile<FileMap>(TesterFilePath(), TesterPassPhrase()).value_or(FileMap());
    _inputFieldUserId->SetText(_fileMap.Get<std::string>(TESTER_USER_ID));
}

std::string InGameTesterUI::StageToOffer() {
    const auto& cameFrom = SceneParamManager::Instance().GetParam();
    // Without a parameter the mark is left alone; the list's Reset then puts it on the first row
    // if it is empty.
    if (!cameFrom) return "STAGE_1";
    std::string& marked = InGameTesterManager::it().LastPlayedId;
    const std::string played = LAST_PLAYED_STAGE.Get();
    // After "STAGE_12" was cleared the mark moves to "STAGE_13"; after any other outcome it is
    // "STAGE_12". A cleared id without a number at its end leaves the mark where it was.
    marked = cameFrom->defaultParam == SceneParam::STAGE_CLEARED ? StageAfter(played).value_or(marked) : played;
    return marked;
}

void InGameTesterUI::ScrollTo(int line, float seconds) {
    _tableView->LocateCell(std::max(line - LINES_ABOVE, 0), QORBaseTableView::ERangeAnchor::FRONT, seconds);
}

void InGameTesterUI::SetStage(std::string stageId) {
    if (_inputFieldStageNo->GetText() != stageId) return _inputFieldStageNo->SetText(std::move(stageId));
    // Stored before the start, because StageToOffer reads it once the stage has led back to this
    // scene.
    LAST_PLAYED_STAGE.Set(stageId);
    StartStage(stageId);
}

// The id comes from the very field that SetStage compares it with, so the two are equal and the
// stage starts at once.
void InGameTesterUI::OnClickStartButton() { SetStage(_inputFieldStageNo->GetText()); }

void InGameTesterUI::StartStage(const std::string& stageId) {
    // The switches are matched by place. at throws if the scene lists fewer of them than there are
    // tested boosters.
    for (size_t i = 0; i < std::size(TESTED_BOOSTERS); ++i)
        if (_boosters.at(i)->IsOn())
            InGameItemManager::it().EquipPassiveItem(TESTED_BOOSTERS[i], InGameItemManager::EEquippedBy::NORMAL);
    InGameStarter::Start(stageId, int(GameConfig::GetWorldInfo()));

    const std::string& userId = _inputFieldUserId->GetText();
    InGameDataManager::it().SetInGameTesterUserId(userId.empty() ? ServerRequestManager::Instance().userId() : userId);
    // "0.5" is taken as it is; "abc", "0" and "-2" all end as 1.
    const double scale = Text::ParseDouble(_inputFieldTimeScale->GetText()).value_or(1);
    Time::scale = scale > 0 ? scale : 1;  // frozen, the loading screen would never go
}

void InGameTesterUI::OnButtonEvent(Button& button) {
    if (BTN_start == &button) OnClickStartButton();
    if (BTN_top == &button) OnClickMoveList(true);
    if (BTN_bottom == &button) OnClickMoveList(false);
}

void InGameTesterUI::OnClickMoveList(bool toTop) { ScrollTo(toTop ? 0 : _tableView->LineOfEnd(), SCROLL_TIME); }

void InGameTesterUI::OnToggleEvent(Toggle& toggle) {
    // The value is static, so it outlasts this panel, and Init can show it again after a stage.
    if (_loadTutoFromLocal == &toggle) LOAD_TUTO_FROM_LOCAL = toggle.IsOn();
    if (_autoPlay == &toggle) OnAutoPlayValueChanged();
}

void InGameTesterUI::OnAutoPlayValueChanged() {
    if (_autoPlay->IsOn()) AutoPlayManager::it().Play();
    else AutoPlayManager::it().Stop();
}

void InGameTesterUI::OnInputFieldEnd(InputField& field) {
    // A text that isn't a number sets the count to 0.
    if (_autoPlayCount == &field)
        AutoPlayManager::it().SetStageTryMaxCount(Text::ParseInt(field.GetText()).value_or(0));
    if (_inputFieldUserId == &field) OnUserIdValueChanged();
}

void InGameTesterUI::OnUserIdValueChanged() {
    _fileMap.Set<std::string>(TESTER_USER_ID, _inputFieldUserId->GetText());
    // After a failed save the next start still uses the new id, since StartStage reads the field,
    // but LoadFromFileMap brings back what the file holds when the panel is next shown.
    if (FileIOExtension::SaveAsFile(_fileMap, TesterFilePath(), TesterPassPhrase()) !=
        FileIOExtension::EReturn::SUCCESS)
        Log::Warning("The stage tester can't save its user id");
}
