#pragma once

#include <vector>

#include "engine/Math.h"
#include "engine/Single.h"
#include "engine/objects/Object.h"

class InGameTesterTouchPointer;
enum class ETouchResult : int;

// Plays stages in the player's place: gestures all over the board, and every tenth time the move of the hint. It also
// counts how often it has cleared a stage, for testers who want that several times.
class AutoPlayManager {
public:
    static constexpr int LAST_FRAME = 5;           // a gesture's frames
    static constexpr int MATCH_BY_HINT_TIME = 10;  // a hint after so many gestures

    static AutoPlayManager& it() { return Single<AutoPlayManager>(); }

    void Play();
    void PlayByHint();  // each gesture follows the hint, on a board that rests
    void Stop();
    void Clear() { Stop(); }
    void Pause() { _pause = true; }
    void Resume() { _pause = false; }
    bool IsOn() const { return _isOn; }
    bool IsPaused() const { return _pause; }

    void Init();                        // for the stage at hand
    ETouchResult GetAutoTouchResult();  // a gesture's next frame, in place of the touch detector

    static bool IsBoardAtRest();
    static Vector2 CellInWindow(int cell);

    int StageTryMaxCount() const { return _stageTryMaxCount; }
    void SetStageTryMaxCount(int count) { _stageTryMaxCount = count; }
    void UpdateAutoPlayCount() { ++_stageTryCount; }  // one more clear
    void ResetAutoPlayCount() { _stageTryCount = 0; }
    bool PlayAgainRequired() const { return _stageTryMaxCount >= 2 && _stageTryCount < _stageTryMaxCount; }

private:
    static constexpr int TOUCH_OUTSIDE_DELTA = 50;  // units beyond the outer cells' centres

    static Vector2 GetTouchPosition();
    static Ref<InGameTesterTouchPointer> CreatePointer();
    void InitTouchPosition();
    bool InitTouchByHint();
    void AddStraightMove(Vector2 from, int length);
    void DisplayPointer();

    bool _isOn = false, _pause = false, _followsHints = false;
    int _stageTryMaxCount = 0, _stageTryCount = 0;
    int _frame = 0;                                        // of the gesture, 0 between two of them
    int _tryCount = 0;                                     // gestures so far
    std::vector<Vector2> _touches;                         // the gesture's points in the window, one a frame
    std::vector<Ref<InGameTesterTouchPointer>> _pointers;  // idle ones
};
