/*
 * Plays one stage unattended and reports how it went through one printed line and the exit code.
 * Begin starts the stage, hands it to the automatic player and leaves behind an object that
 * survives scene changes. Its Update then refreshes the score, follows the tutorial and looks for
 * an ending in each frame. A cleared and a lost stage both exit with 0, a stage that runs too long
 * with NOT_ENDED, and an unknown id with 2.
 */
#include "tools/StageRun.h"

#include <iostream>

#include "engine/Application.h"
#include "engine/Time.h"
#include "engine/values/Text.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/stage/StageDataManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameStarter.h"
#include "stage/InGameTurnCounter.h"
#include "stage/records/InGameDataManager.h"
#include "tools/AutoPlayManager.h"
#include "tools/journey/Sight.h"

void StageRun::Begin(const std::string& stageId) {
    // Update takes a last result of 1 as cleared, so a 1 left from before would end the run in its
    // first frame.
    InGameDataManager::it().SetLastGameResult(-1);
    InGameStarter::Start(stageId, 1);
    if (InGameDataManager::it().CurrentStageId() != stageId) {
        std::cerr << "There is no " << stageId << "\n";
        return Application::Quit(2);
    }
    AutoPlayManager::it().PlayByHint();
    const auto run = GameObject::Create("StageRun");
    run->KeepAcrossScenes();
    run->AddComponent<StageRun>();
}

// What the stage was worth is known for as long as it is there; its end may take it away at once.
void StageRun::Update() {
    const Ref<InGameFlowController>& flow = InGameController::Instance().Flow();
    _seconds += Time::delta;
    if (flow) _score = Score();
    FollowTutorial();
    if (InGameDataManager::it().LastGameResult() == 1) End("cleared", 0);
    else if (flow && flow->CurrentStatus() == EInGameFlowState::FAIL) End("lost", 0);
    else if (_seconds >= LONGEST_TIME) End("not ended", NOT_ENDED);
}

void StageRun::FollowTutorial() {
    _hand.Step();
    const auto move = _hand.IsBusy() ? std::nullopt : Sight::Lesson();
    // The count falls back to 0 while the hand moves or no move is taught, so each lesson stands
    // for more than READING_TIME before it is played.
    _secondsRead = move ? _secondsRead + Time::delta : 0;
    if (_secondsRead > READING_TIME) _hand.Play(move->from, move->to);
}

std::string StageRun::Score() {
    std::string score = Text::Format("{0} moves, goals", InGameController::Instance().TurnCounter()->UsedTurn());
    const MissionData& goals = StageDataManager::it().stageData.missionData;
    for (const int goal : goals.MissionTypes()) {
        const int count = goals.GetCount(goal);
        // The manager knows what is still missing: with 20 asked for and 5 remaining this adds "
        // 15/20".
        score += Text::Format(" {0}/{1}", count - MissionManager::it().GetRemainItemCount(goal), count);
    }
    return score;
}

void StageRun::End(const char* result, int exitCode) const {
    const std::string& stage = MissionManager::it().StageId();
    std::cout << Text::Format("{0} {1}, {2}, {3:F1} seconds", stage, result, _score, _seconds) << std::endl;
    AutoPlayManager::it().Stop();
    GameObject::Destroy(gameObject);
    Application::Quit(exitCode);
}
