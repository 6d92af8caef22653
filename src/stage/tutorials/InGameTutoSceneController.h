#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/motion/Tween.h"
#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"
#include "stage/tutorials/InGameTutoSceneData.h"

class Block;

// Holds the scenes of one tutorial and plays them one after another. Boosters and falling blocks can spoil what its
// writer has laid out. So a scene follows the special blocks that it speaks of to where they lie now, and is passed
// over when its move isn't there.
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

    bool AsksFor(int cell) const;                         // some scene has a move there
    void OnSpecialBlockMade(int cell, Ref<Block> block);  // by a match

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
    void FindSpecialBlocks();
    bool MakePlayable(size_t index);
    void FollowWithLight(InGameTutoSceneData& scene) const;
    bool FollowSpecialBlocks(InGameTutoSceneData& scene) const;
    int PlaceOf(int cell) const;
    bool CanBePlayed(const InGameTutoSceneData& scene) const;
    void ShowFrom(size_t index);
    void ShowScene();
    void DisplayHintBlock();
    void SetBlockPunchScale();
    Routine Co_ShowNextSceneInDelay(float seconds);
    Routine Co_LockSceneTransition(float seconds);

    std::vector<InGameTutoSceneData> _writtenScenes, _sceneDatas;  // the second as they can be played
    std::map<int, Ref<Block>> _specialBlocks;  // that the scenes speak of, by the cells where these have them
    size_t _curSceneIndex = 0;
    bool _hasMadeSpecialBlock = false;  // the scene at hand
    int _tutorialId = 0, _beginTurn = -1;
    bool _isPlaying = false, _sceneTransitionable = true, _isSwapHeld = false;
    std::vector<Pulse> _scalePunchingBlocks;
    RoutineHandle _delay, _lock;
};
