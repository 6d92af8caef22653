#pragma once

#include <string>
#include <vector>

#include "engine/motion/Tween.h"
#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"
#include "stage/tutorials/InGameTutoSceneData.h"

class Block;

// Holds the scenes of one tutorial and plays them one after another. It passes over a scene that asks for a move which
// the board doesn't allow: boosters and falling blocks can spoil what the tutorial's writer has laid out.
class InGameTutoSceneController : public Object {
public:
    static std::string DataOfStage();  // the packed tutorial of the stage at hand; "" without one

    bool Load(int tutorialId);  // false when it has no scenes
    const std::vector<InGameTutoSceneData>& SceneDatas() const { return _sceneDatas; }
    int TutorialId() const { return _tutorialId; }
    int BeginTurn() const { return _beginTurn; }

    void Show();
    bool IsPlaying() const { return _isPlaying; }
    const InGameTutoSceneData& CurrentSceneData() const { return _sceneDatas[_curSceneIndex]; }
    bool SceneTransitionable() const { return _sceneTransitionable; }  // the scene's locking time is over

    void ShowNextScene();  // unless this one is locked; after the last one it closes
    void ShowPreviousScene();
    bool IsNextScenePopup() const;
    void SetNextPopupScene();  // the popup that is open shows it

    // A swap whose match waits for the player's tap.
    void HoldSwap() { _isSwapHeld = true; }
    bool IsSwapHeld() const { return _isSwapHeld; }
    void KeepSwapping();

    void Close();  // completes the tutorial, and the manager lets go of this
    void Clear();

private:
    static constexpr float PULSE_TIME = 0.5f;  // seconds each way

    struct Pulse {
        Ref<Block> block;
        Tween tween;  // over when the block has gone to its pool
    };

    static bool CheckLoadFromLocal(int tutorialId);
    bool CanBePlayed(const InGameTutoSceneData& scene) const;
    bool MakePlayable(InGameTutoSceneData& scene) const;
    void ShowFrom(size_t index);
    void ShowScene();
    void DisplayHintBlock();
    void SetBlockPunchScale();
    Routine Co_ShowNextSceneInDelay(float seconds);
    Routine Co_LockSceneTransition(float seconds);

    std::vector<InGameTutoSceneData> _sceneDatas;
    size_t _curSceneIndex = 0;
    int _tutorialId = 0, _beginTurn = -1;
    bool _isPlaying = false, _sceneTransitionable = true, _isSwapHeld = false;
    std::vector<Pulse> _scalePunchingBlocks;
    RoutineHandle _delay, _lock;
};
