/*
 * Drives the game frame by frame with steps written as text, on copies of the saves. Begin ends
 * the last run, copies the saves, points the file folders and the server at the copy and loads the
 * title; Open goes on from there until the map is at rest. A caller then lists the controls, gives
 * an id to Take and waits with Settle, which watches the screen until it stops changing. Time
 * passes through Frames, which counts the frames of all runs and calls the hook before each.
 */
#include "tools/journey/Trial.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <set>

#include "account/agegate/AgeGateManager.h"
#include "app/LoadingManager.h"
#include "app/StartOptions.h"
#include "core/ResourceName.h"
#include "data/model/ServerModel.h"
#include "data/statics/LocaleUrl.h"
#include "engine/Application.h"
#include "engine/DrivenDate.h"
#include "engine/Engine.h"
#include "engine/Input.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Files.h"
#include "engine/interface/Button.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Label.h"
#include "engine/interface/Pointer.h"
#include "engine/objects/Collider.h"
#include "engine/objects/Scene.h"
#include "engine/platform/Device.h"
#include "engine/platform/Pictures.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "engine/values/TypeName.h"
#include "stage/InGame.h"
#include "stage/InGameController.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/InGameTurnCounter.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "tools/journey/Errands.h"
#include "tools/journey/Hand.h"
#include "tools/journey/Sight.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/FinalButton.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"
#include "world/camera/CameraUtil.h"

namespace fs = std::filesystem;

namespace {

using Trial::Frames, Trial::HasPopup, Trial::IsOnMap;

Vector2 Middle() { return Vector2(float(Screen::Width()), float(Screen::Height())) / 2; }

// While this is true, Settle doesn't count the screen as quiet. A stage that is being played but
// not yet set up counts as busy unless a popup is open, since that popup may be waiting for a
// press.
bool IsBusy() {
    if (Scene::IsLoading() || LoadingManager::Instance().IsShowing()) return true;
    if (SimpleLoading::Covers(PopupManager::Instance().topPopup())) return true;  // a question may lie above it
    if (InGame::IsGamePlaying && !InGame::isInitialized && !HasPopup()) return true;
    return std::ranges::any_of(PopupManager::Instance().opendPopupList(),
                               [](const auto& popup) { return popup && (popup->IsAnimating() || !popup->IsOpened()); });
}

// The saves

// What the game has downloaded is only linked, since it never writes into large files. Other devices stay behind.
void CopySaves(const fs::path& from, const fs::path& to) {
    constexpr size_t LARGE = 10'000;  // bytes
    fs::create_directories(to);
    for (const auto& file : fs::directory_iterator(from)) {
        const fs::path name = file.path().filename();
        if (from.filename() == "players" && name != StartOptions::Given().player) continue;
        // Files that may be written to are copied whatever their size, because a hard link shares
        // its contents with the source and a write through it would change the original saves.
        const bool mayChange = name == "preferences" || from.filename() == "server";
        if (file.is_directory()) CopySaves(file, to / name);
        else {
            std::error_code isUnlinked;  // on another disk it can't be
            if (file.file_size() > LARGE && !mayChange) fs::create_hard_link(file, to / name, isUnlinked);
            // Copies small and changeable files, and also the large ones for which linking has
            // failed.
            if (!fs::exists(to / name)) fs::copy_file(file, to / name);
        }
    }
}

// Each start has another folder, since the game remembers what it has read from a path.
std::string CopyForNextStart(bool goesOn) {
    // Kept from the first call, because Begin moves the save folder into a copy afterwards and
    // later copies would otherwise nest inside each other.
    static const std::string OWN = Files::SaveFolder();
    static int starts = 0;
    // The first start copies into folder 1, the second into folder 2. Going on copies from the
    // folder before, so it needs an earlier start.
    const std::string last = OWN + "/" + std::to_string(starts), copy = OWN + "/" + std::to_string(++starts);
    CopySaves(goesOn ? last : StartOptions::Given().saves, copy);
    // Files linked from the old folder live on in the new one, since a hard link keeps the
    // contents when the other name is removed.
    Files::RemoveFolder(last);
    return copy;
}

// Ends stories and closes all that has opened by itself.
bool ComeToRest() {
    constexpr int MOST = 40;  // presses
    for (int i = 0; i < MOST; ++i) {
        Trial::Settle();
        // Looked at before anything is pressed, so a map that is already at rest gets no back key.
        // The settings button has to be reachable, which rules out a map with something lying over
        // it.
        if (IsOnMap() && !HasPopup() && Sight::Find(Sight::Buttons(), "BTN_setting")) return true;
        const std::string before = Trial::Place();
        Trial::Take(Trial::BACK);
        Trial::Settle();
        // The back key has changed the scene or the popups, so the new place is looked at first.
        // Only where it did nothing is a button pressed.
        if (Trial::Place() != before) continue;
        const auto buttons = Sight::Buttons();
        // The names stand in order of preference: skipping and closing come before agreeing.
        auto way = Sight::Find(buttons, "FastForward BTN_close BTN_no BTN_confirm BTN_ok BTN_get");
        if (buttons.size() == 1) way = buttons[0].point;  // a lesson points at it
        // Without a known button the middle of the window is pressed. The next Settle runs the
        // frames after the release.
        Input::Press(way.value_or(Middle()), Input::MOUSE);
        Frames(1);
        Input::Release(Input::MOUSE);
    }
    return false;
}

// Controls

std::string IdOf(const GameObject& object) {
    const GameObject* parent = object.Parent();
    return (parent ? parent->name + "/" : "") + object.name;
}

// Props are offered only where a tap would reach them: inside the window, under no control of the
// interface, and not behind another collider.
std::vector<Trial::Control> PropsOfMap() {
    std::vector<Trial::Control> props;
    const auto camera = CameraUtil::Camera();
    if (!IsOnMap() || HasPopup() || !camera) return props;
    const Rect window(0, 0, float(Screen::Width()), float(Screen::Height()));
    for (const auto& prop : GameObject::FindComponents<Collider>()) {
        const Vector2 place = prop->transform->WorldPoint(prop->offset);
        const Vector2 point = camera->WorldToScreen(Vector3(place.x, place.y, 0));
        if (!window.Contains(point) || Pointers::ControlAt(point) || Collider::At(place) != prop) continue;
        props.push_back({"map:" + IdOf(*prop->gameObject), point, prop->gameObject});
    }
    return props;
}

// Lists the controls anew, so the point is that of the present frame. An id that Controls leaves
// out of a long list isn't found here either.
std::optional<Trial::Control> Find(const std::string& id) {
    const auto controls = Trial::Controls();
    const auto control = std::ranges::find(controls, id, &Trial::Control::id);
    return control == controls.end() ? std::nullopt : std::optional(*control);
}

// Steps

void Press(const Trial::Control& control) { Trial::Tap(control.point); }

// With the last turn, and with the tester's way of winning after a few more.
void EndStage(bool wins) {
    constexpr int LONGEST = 60 * 60, STEP = 6;  // frames
    const InGameController& stage = InGameController::Instance();
    // Ends with the first popup or on the map, or gives up after 3600 frames. Between looks six
    // frames pass, and nothing is done until the stage waits for a move.
    for (int i = 0; i < LONGEST && !HasPopup() && !IsOnMap(); i += STEP) {
        Frames(STEP);
        const auto move = Sight::Hint();
        if (!move) continue;
        InGameTurnCounter& turns = *stage.TurnCounter();
        // Passes the difference to one: with 12 turns left it is -11. The move played below then
        // uses up the last.
        if (turns.RemainTurn() > 0) turns.UpdateTurnByItem(1 - turns.RemainTurn());
        if (turns.RemainTime() > 0) turns.SetRemainTime(1);
        if (wins) return stage.MissionFinisher()->ClearGame();
        Hand hand;
        // The hand needs a frame after each of its steps, so that the game sees the press, the way
        // and the release one after the other.
        for (hand.Play(move->from, move->to); hand.IsBusy(); Frames(1)) hand.Step();
    }
}

const std::map<std::string, void (*)()> PLAIN_STEPS = {
    {Trial::BACK,
     [] {
         Input::PressKey(EKey::BACK);
         Frames(2);
     }},
    {Trial::BESIDE,
     [] {
         Press({.point = {6, float(Screen::Height()) * 0.45f}});
     }},
    {Trial::MIDDLE, [] { Press({.point = Middle()}); }},
    {Trial::WIN, [] { EndStage(true); }},
    {Trial::LOSE, [] { EndStage(false); }},
};

bool TakeTwo(const std::string& first, int delay, const std::string& second) {
    // Both are looked up before the first press, since that may change the screen. The second is
    // then pressed where it was, even if it has moved or gone by then.
    const auto a = Find(first), b = Find(second);
    const auto plain = PLAIN_STEPS.find(second);
    // "(back)" isn't among the controls, so b is empty for it and the plain step runs instead.
    if (!a || (!b && plain == PLAIN_STEPS.end())) return false;
    // Two fingers, 0 and 1, go down in the same frame. With a delay of 8 the first is released
    // after one frame, and the second control is pressed 8 frames later.
    const bool isTogether = b && delay == 0;
    Input::Press(a->point, 0);
    if (isTogether) Input::Press(b->point, 1);
    Frames(1);
    Input::Release(0);
    if (isTogether) Input::Release(1);
    Frames(std::max(1, delay));
    if (!b) plain->second();
    else if (!isTogether) Press(*b);
    return true;
}

void Write(const InputField& field) {
    Hand hand;
    for (Errands::FillIn(hand); hand.IsBusy(); Frames(1)) hand.Step();
    // Typed only when the errands have left the field empty.
    if (field.GetText().empty()) Input::Type("Wwwwwwwwww wwwwwwwwwwwwwwwwwwwwwwwwwwwww");
    Frames(2);
    Input::PressKey(EKey::ENTER);
    Frames(2);
}

constexpr int STEP = 20;  // frames between two looks

// For so many frames nothing new has to come: buttons follow their popup, and popups an arrival.
int QuietTime(bool hasArrived) {
    if (Sight::Controls().empty()) return 300;
    return hasArrived && !HasPopup() ? 200 : 2 * STEP;
}

}  // namespace

bool Trial::IsOnMap() { return Scene::Active().Name() == ResourceName::SCENE_WORLDMAP; }
bool Trial::HasPopup() { return !PopupManager::Instance().hasNoPopup(); }

// Stops early once the application is quitting, so fewer frames than asked for may have run.
void Trial::Frames(int count) {
    for (int i = 0; i < count && !Application::IsQuitting(); ++i, ++frames) {
        if (beforeFrame) beforeFrame();
        Engine::Frame(Engine::FRAME, true);
    }
}

bool Trial::Open(const StartServer& startServer) {
    constexpr int LONGEST = 60 * 60;  // frames
    Device::SetNetworkStatus("WIFI");
    Begin(startServer);
    // Waits until the title is left and nothing loads, for 3600 frames at most. ComeToRest decides
    // whether the map was reached.
    for (int i = 0; i < LONGEST && (Scene::Active().Name() == ResourceName::SCENE_TITLE || IsBusy()); ++i) Frames(1);
    return ComeToRest();
}

void Trial::Begin(const StartServer& startServer, bool goesOn) {
    const StartOptions& options = StartOptions::Given();
    // Has to come before the copy: it finishes the saving and ends the old server, so the files
    // that are copied are complete.
    Close(startServer);
    const std::string saves = CopyForNextStart(goesOn),
                      device = options.player.empty() ? saves : saves + "/players/" + options.player;
    // When going on, the date runs on from the last start and isn't set back.
    if (options.date && !goesOn) DrivenDate::Start(*options.date);
    Files::UseSaveFolder(device);
    Files::UseTemporaryFolder(device + "/temporary");
    Pictures::Use(saves + "/pictures", [] {});
    // The same seed at each start, 1 if none is given, lets the same steps lead to the same place.
    Random::Seed(options.seed.value_or(1));
    startServer(saves);
    ServerStatics::LocaleUrl::s_locale = Json();
    Scene::Load(ResourceName::SCENE_TITLE);
    Frames(1);
}

void Trial::Close(const StartServer& startServer) {
    // Saving is finished while the model still stands; only then is the engine reset and the
    // server ended.
    ServerModel::FinishSaving();
    Engine::Reset();
    startServer("");
}

std::vector<Trial::Control> Trial::Controls() {
    constexpr float ROW = 8;  // pixels in which they count as side by side
    // Controls of one parent and name share an id, so they are gathered first and numbered
    // afterwards.
    std::map<std::string, std::vector<Control>> alike;
    for (const Sight::Control& control : Sight::Controls()) {
        const std::string id = IdOf(*control.object);
        alike[id].push_back({id, control.point, control.object, bool(control.object->GetComponent<Button>())});
    }
    for (const Control& prop : PropsOfMap()) alike[prop.id].push_back(prop);

    std::vector<Control> all;
    if (HasPopup()) all.push_back({MIDDLE, Middle()});
    if (!HasPopup() && InGame::IsGamePlaying) {
        all.push_back({LOSE});
        if (!EveryoneTubeManager::it().IsPlaying()) all.push_back({WIN});
    }
    for (auto& [id, controls] : alike) {
        std::ranges::stable_sort(controls, {}, [](const Control& control) {
            // Rows go from top to bottom and from left to right within a row. Heights of 97 and
            // 103 both fall into row 12, so x decides between them.
            return std::pair(-int(control.point.y / ROW), control.point.x);
        });
        for (size_t i = 0; i < controls.size(); ++i) {
            // Of five alike the first, second and last stay, with the ids "A", "A#1" and "A#4".
            // The number is the place in the full list, so it also tells how long that was.
            if (i >= 2 && i + 1 < controls.size()) continue;
            if (i > 0) controls[i].id += "#" + std::to_string(i);
            all.push_back(controls[i]);
        }
    }
    return all;
}

// One class asks many things: "PopupSimple<Leave_the_team?>".
static std::string NameOf(const QorPopup& popup) {
    const std::string name = ShortTypeName(typeid(popup));
    if (name != "PopupSimple") return name;
    std::string longest;
    for (const auto& label : popup.gameObject->GetComponentsInChildren<Label>())
        if (label->GetText().size() > longest.size()) longest = label->GetText();
    return name + "<" + Text::Replace(Text::Replace(longest, "\n", "_"), " ", "_").substr(0, 60) + ">";
}

std::string Trial::Place() {
    std::string place = Scene::Active().Name();
    for (const auto& popup : PopupManager::Instance().opendPopupList())
        if (popup) place += " " + NameOf(*popup);
    return AgeGateManager::Instance().IsShownPopup() ? place + " (age gate)" : place;
}

// Names are gathered in a set, without points, so controls that only move or change their order
// leave the face as it was.
std::string Trial::Face() {
    std::set<std::string> names;
    for (const Sight::Control& control : Sight::Controls()) names.insert(IdOf(*control.object));
    return Place() + " | " + Text::Join(std::vector(names.begin(), names.end()), " ");
}

bool Trial::Take(const std::string& step) {
    if (const auto plain = PLAIN_STEPS.find(step); plain != PLAIN_STEPS.end()) {
        plain->second();
        return true;
    }
    if (const size_t plus = step.find(" +"); plus != step.npos) {
        // For "A +8 B" the number is read right after the plus, and B begins after the next blank.
        // For "A + B" no digits follow, so the delay is 0.
        const size_t second = step.find(' ', plus + 1) + 1;
        return TakeTwo(step.substr(0, plus), std::atoi(step.c_str() + plus + 2), step.substr(second));
    }
    const bool isTwice = step.ends_with(" x2");
    const auto control = Find(isTwice ? step.substr(0, step.size() - 3) : step);
    if (!control) return false;
    const Ref<InputField> field = control->object->GetComponent<InputField>();
    while (!FinalButton::IsReadAt(control->point)) Frames(1);
    Press(*control);
    if (isTwice) Press(*control);
    if (field) Write(*field);
    return true;
}

void Trial::Tap(Vector2 point) {
    Input::Press(point, Input::MOUSE);
    Frames(1);
    Input::Release(Input::MOUSE);
    Frames(1);
}

bool Trial::Settle() {
    constexpr int LONGEST = 30 * 60, MOST_LINES = 60;  // frames; of a talk
    std::string last;
    bool hasArrived = false;
    for (int waited = 0, quiet = 0, lines = 0; waited < LONGEST; waited += STEP) {
        Frames(STEP);
        if (Application::IsQuitting()) return true;
        // Each tapped line starts the wait afresh, so a long talk doesn't use up the time. From
        // the 60th on the talk is treated like any other popup, which keeps an endless one from
        // holding the loop.
        if (Sight::TopPopup() == "PopupTalkBox" && ++lines < MOST_LINES) {
            Press({.point = Middle()});
            waited = quiet = 0;
            continue;
        }
        hasArrived |= LoadingManager::Instance().IsShowing();
        // Busy frames give an empty face, so the quiet time starts from zero and the screen has to
        // be seen anew.
        const std::string now = IsBusy() ? "" : Face();
        // The first look at a face counts 0 and each equal one adds 20, so 40 quiet frames take
        // three equal looks.
        quiet = now.empty() || now != last ? 0 : quiet + STEP;
        last = now;
        if (quiet >= 2 * STEP && quiet >= QuietTime(hasArrived)) return true;
    }
    return !IsBusy();
}
