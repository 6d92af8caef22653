#pragma once

#include <functional>
#include <vector>

#include "engine/Single.h"
#include "engine/objects/Object.h"
#include "stage/tutorials/EIngameTutoStatus.h"
#include "stage/tutorials/InGameTutoCharacterController.h"
#include "stage/tutorials/SpecialBubbleController.h"

class Block;
class InGameTutoSceneController;
class InGameTutoSkipButton;
class InGameTutorialLayer;
struct InGameTutoImagePopupData;
struct InGameTutoSceneData;

// Shows the player new things in the middle of a stage: it darkens all but some cells, and waits for the right move.
// The stage asks it what may be touched and tells it what the player has done; it turns that into changes of scene.
// How a tutorial is written: content/README.md.
class InGameTutoManager {
public:
    static constexpr int TUTO_ID_CLEANER_POPUP_TUTO = -1;  // the picture pages about the robot cleaner
    static constexpr int CLEANER_TUTO_TARGET_INDEX = 49;   // the cell that the first robot cleaner has to reach
    static constexpr int TUTO_STAGE_TACO = 2;              // the taco race leaves it out

    static InGameTutoManager& it() { return Single<InGameTutoManager>(); }
    InGameTutoManager();
    ~InGameTutoManager();

    // While a stage is built.
    bool HasTutorial() const;
    void PreLoadTutorialData();
    bool LoadTutorialData(int tutorialId);  // 0 for that of the stage
    bool TutoPreloaded() const { return _tutoPreloaded; }
    void SetItemTutorialMode();  // the player comes from a booster's introduction, and the stage's own is due

    // Its beginning and its end.
    bool IsTutorialBeginningAtFirst() const;
    int BeginningTurn() const;  // remaining turns at which it begins; -1 for none
    bool HasTutorialAt(int turn) const { return turn > 0 && BeginningTurn() == turn; }
    void ShowTutorial(std::function<void()> onCompleted = {});
    void ShowCleanerImageTutorial();
    void SkipTutorial();
    void CloseScene();  // ends it without completing it; LetStageGoOn has to follow while the stage lasts
    void OnCompleteTutorial();
    void Clear();

    // What it needs of the board.
    bool AsksFor(int cell) const;                         // a booster that lands there would spoil it
    void OnSpecialBlockMade(int cell, Ref<Block> block);  // by a match

    // What the player may do while it plays.
    bool IsPlaying() const;   // also the pages about the cleaner
    bool IsTeaching() const;  // a lesson of the stage, which is heard to its end; the pages are the player's own wish
    const InGameTutoSceneData* CurrentScene() const;           // null unless it plays
    bool IsWatingForIdle() const { return _isWatingForIdle; }  // the scene's move is made, and the board still moves
    bool IsWatingFor(EIngameTutoStatus status) const;
    bool SceneTransionable() const;
    bool IsLockedNow() const { return !SceneTransionable(); }
    bool CanTouchable() const;  // nothing is on its way in
    bool IsTouchableIndex(int index) const;
    bool CheckSwapTutoValid(int cell, int other) const;

    // What they have done, also while no tutorial plays.
    void SetStatus(EIngameTutoStatus status);
    void OnScreenTapped();
    void ShowPreviousScene();
    void KeepGoing();  // once a frame: gets a scene out of waiting for what can't come any more

    // For PopupInGameImageTuto.
    const InGameTutoImagePopupData* GetImagePopupData() const;
    bool IsNextScenePopup() const;
    void SetNextPopupScene();

    // For the scene controller.
    void Display(const InGameTutoSceneData& scene);
    void ClearPreviousScene();

private:
    static constexpr const char* TUTO_LAYER_PATH = "Prefabs/Ingame/UI/Tutorial/InGameTutorialLayer";
    static constexpr const char* TUTO_SKIP_BTN_PATH = "Prefabs/Ingame/UI/Tutorial/InGameTutoSkipButton";
    static constexpr float LONGEST_REST = 2;  // seconds that a board rests before its rest counts as reported

    static bool IsDuplicateTutorial();
    bool SkipButtonRequired() const;
    bool HasOpeningBubble() const;
    void ShowInfoPopup();
    void OnInfoPopupClosed(bool isByButton);
    void LetStageGoOn();
    void OnTouchScreen();
    void ReleaseHeldSwap();
    void WaitForIdle();
    void ShowNextScene();

    Owned<InGameTutoSceneController> _sceneController;
    Ref<InGameTutorialLayer> _tutoLayer;
    Ref<InGameTutoSkipButton> _skipButton;
    SpecialBubbleController _specialBubbleController;
    InGameTutoCharacterController _characterController;
    std::function<void()> _onTutoComplete;
    bool _tutoPreloaded = false, _isWatingForIdle = false;
    float _restingTime = 0;  // seconds, of the board while the scene waits for its rest
};
