#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Math.h"
#include "engine/objects/GameObject.h"

// A game on a copy of somebody's saves. Whatever is done in it, opened anew it is where they were, and the same steps
// lead to the same place. What is done is a step:
//
//     Right1/CashShopBanner    a press on that control, "PARENT/NAME"
//     Right1/CashShopBanner#1  the next one of that name, from the upper left
//     A x2                     two quick presses
//     A + B                    two controls in the same frame
//     A +8 B                   with eight frames between
//     (back)                   the back key; it may also be the second of two
//     (beside)                 a press beside the popup; likewise
//     (middle)                 a press on the middle of the window: some popups take it without a button
//     (win)  (lose)            the end of the stage at hand
namespace Trial {

// Starts the server of the saves in that folder in the place of the last one. "" only ends that.
using StartServer = std::function<void(const std::string& saves)>;

// From the saves that the command line names, to the map with all that opened by itself closed. False when it doesn't
// get there.
bool Open(const StartServer& startServer);
void Close(const StartServer& startServer);
// Only to the title. With `goesOn` from the files, and at the date, where the last start has ended.
void Begin(const StartServer& startServer, bool goesOn = false);

inline long frames = 0;  // in all starts
inline std::function<void()> beforeFrame;
void Frames(int count);

inline constexpr const char *BACK = "(back)", *BESIDE = "(beside)", *MIDDLE = "(middle)", *WIN = "(win)",
                            *LOSE = "(lose)";

struct Control {
    std::string id;      // the step that presses it
    Vector2 point = {};  // of the window
    Ref<GameObject> object = {};
    bool isButton = false;  // and no field, switch, prop of the map or mere place
};
std::vector<Control> Controls();  // of a long list two cells and the last

bool IsOnMap();  // the scene, whatever lies over it
bool HasPopup();
std::string Place();  // the scene and its popups, the uppermost last
std::string Face();   // with what can be pressed there

// False when there is no such control. The game is at work then.
bool Take(const std::string& step);
void Tap(Vector2 point);
// Until nothing new comes; talks are tapped through. False when the game is still busy after half a minute.
bool Settle();

}  // namespace Trial
