/*
 * Plays popups through the manager and compares what they and their callbacks report, in order,
 * with what is expected. The popup classes write a mark into one shared string in each hook, the
 * callbacks add words to it, and the tests take it out piece by piece. Popups without an animator
 * are open after two frames; one with an animator needs time to pass. Later tests add a map camera
 * whose view is replaced by a still picture, and check that the camera comes back and the picture
 * goes with the popup.
 */
#include "ui/popup/PopupManager.h"

#include "Headless.h"
#include "core/objects/QorSingletonManager.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/Texture.h"
#include "engine/drawing/TextureImage.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Image.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/objects/Scene.h"
#include "engine/templates/Template.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupMessages.h"
#include "ui/popup/QorPopup.h"

namespace {

// Shared by the popups, the callbacks and the fixture. A popup's life without an animator reads
// "A+ A! A- closed ": before opening, after opening, before closing, then the owner's callback.
std::string heard;

// Three popups that tell what happens to them.
template <char name> class PopupHeard : public QorPopup {
public:
    using QorPopup::SetMainCameraEnable;

protected:
    void PrevOpen() override {
        Hear("+");
        QorPopup::PrevOpen();
    }
    void PostOpen() override {
        Hear("!");
        QorPopup::PostOpen();
    }
    void PrevClose() override {
        Hear("-");
        QorPopup::PrevClose();
    }
    // The expectations have this mark for PopupD alone, the one with an animator.
    void PostClose() override { Hear("~"); }

private:
    void Hear(const char* what) { heard += std::string(1, name) + what + " "; }
};
using PopupA = PopupHeard<'A'>;
using PopupB = PopupHeard<'B'>;
using PopupC = PopupHeard<'C'>;

// The name serves twice: PopupA is found under Prefabs/Popup/PopupA and is the component's name
// too. The result is returned so that entering can happen in an initialiser.
template <class T> bool EnterPopup(const char* name, bool first_state = false) {
    PopupAttribute::Add(name, {std::string("Prefabs/Popup/") + name, PopupAttribute::EBars::AS_THEY_ARE, first_state});
    return ComponentClasses::Add<T>(name);
}
using PopupD = PopupHeard<'D'>;  // with an animator
// Runs while statics are set up, before a test starts. The chain stops at the first false, so a
// class that can't be entered keeps the later ones out as well.
const bool popupsEntered = EnterPopup<PopupD>("PopupD") && EnterPopup<PopupA>("PopupA") &&
                           EnterPopup<PopupB>("PopupB") && EnterPopup<PopupC>("PopupC", true);

class PopupManagerTest : public Headless {
protected:
    PopupManagerTest() {
        heard.clear();
        for (const std::string name : {"PopupA", "PopupB", "PopupC"})  // without an animator, so they open at once
            Template::Register("Prefabs/Popup/" + name, [name](GameObject& root) { root.AddComponent(name); });
    }

    template <class T> void Show() {
        PopupManager::Instance().Show<T>(nullptr, Closed());
        Frames(2);
    }
    template <class T> void Reserve() {
        PopupManager::Instance().Reserve<T>(nullptr, Closed());
        Frames(2);
    }
    static PopupManager::ClosedCallback Closed() {
        return [](const Parameters&) { heard += "closed "; };
    }
    static std::string Heard() { return std::exchange(heard, ""); }
    static PopupManager& Manager() { return PopupManager::Instance(); }
};

TEST_F(PopupManagerTest, PopupsStackAndTheTopOneCloses) {
    std::string counts;
    const auto listener = GameObject::Create("listener");
    MessageBroker::Subscribe<MessageOpenedPopup>(*listener,
                                                 [&](auto& m) { counts += "+" + std::to_string(m.CurrentPopupCount); });
    MessageBroker::Subscribe<MessageClosedPopup>(*listener,
                                                 [&](auto& m) { counts += "-" + std::to_string(m.CurrentPopupCount); });

    Manager().Show<PopupA>(
        {{"answer", 1}},
        [](const Parameters& param) { heard += "answer" + std::to_string(param.Get<int>("answer")) + " "; },
        [](QorPopup&) { heard += "made "; });
    EXPECT_TRUE(SimpleLoading::IsShowing());  // no second tap meanwhile
    EXPECT_EQ(Heard(), "");
    Frames(2);
    EXPECT_FALSE(SimpleLoading::IsShowing());
    EXPECT_EQ(Heard(), "made A+ A! ");

    Show<PopupB>();
    Show<PopupA>();  // is there already, below
    Show<PopupC>();  // opens only by itself
    EXPECT_EQ(Heard(), "B+ B! ");
    ASSERT_EQ(Manager().displayedPopupCount(), 2);
    const Ref<QorPopup> a = Manager().GetPopup<PopupA>(), b = Manager().GetPopup<PopupB>();
    EXPECT_TRUE(Manager().topPopup() == b && Manager().secondPopup() == a);
    EXPECT_EQ(a->sortingOrder(), 0);
    EXPECT_EQ(b->sortingOrder(), 50);
    EXPECT_EQ(b->sortingLayerName(), "Popup");

    b->OnAndroidBackbutton();
    EXPECT_EQ(Heard(), "B- closed ");
    // The callback gets the parameters as they are at closing: 1 was given at opening, 2 is what
    // it reports.
    a->SetParam("answer", 2);
    Manager().RemoveTopPopup();
    EXPECT_EQ(Heard(), "A- answer2 ");
    EXPECT_TRUE(Manager().hasNoPopup());
    // Only A and B have opened and closed so far. The second A and C were turned away without a
    // message.
    EXPECT_EQ(counts, "+1+2-1-0");
    Show<PopupC>();
    EXPECT_EQ(Heard(), "C+ C! ");
}

TEST_F(PopupManagerTest, WhatOpensOverOneLiesAsHighAlsoInTheSameFrame) {
    GameObject::Create("camera")->AddComponent<Camera>();
    // Two ways to lift a popup out of its usual place: without a camera, or on another sorting
    // layer.
    const PopupManager::CreationCallback ways[] = {[](QorPopup& popup) { popup.SetViewCamera(nullptr); },
                                                   [](QorPopup& popup) { popup.SetSortingLayerName("UpperPopup"); }};
    for (const auto& lift : ways)
        for (const int framesBetween : {0, 2}) {
            // With 0 frames between, A doesn't exist yet when B is asked for, so B can take its
            // height from A only when it opens, not when it is requested.
            Manager().Show<PopupA>(nullptr, {}, lift);
            Frames(framesBetween);
            Manager().Show<PopupB>();
            Frames(2);
            const Ref<QorPopup> below = Manager().GetPopup<PopupA>(), above = Manager().GetPopup<PopupB>();
            EXPECT_EQ(above->viewCamera(), below->viewCamera());
            EXPECT_EQ(above->sortingLayerName(), below->sortingLayerName());
            EXPECT_GT(above->sortingOrder(), below->sortingOrder());
            Manager().CloseAll();
        }
    Show<PopupB>();
    EXPECT_TRUE(Manager().topPopup()->viewCamera());
    EXPECT_EQ(Manager().topPopup()->sortingLayerName(), "Popup");
}

// Else it would lie above the loading layer for good, where two quick taps pay twice.
TEST_F(PopupManagerTest, WhatOpensOverAServersQuestionComesDownOnceThatIsAnswered) {
    GameObject::Create("camera")->AddComponent<Camera>();
    const PopupManager::CreationCallback lift = [](QorPopup& popup) { popup.SetViewCamera(nullptr); };
    for (const bool isRaisedAgain : {false, true}) {
        Manager().Show<PopupA>(nullptr, {}, lift);
        Frames(2);
        Show<PopupB>();
        Frames(2);
        const Ref<QorPopup> question = Manager().GetPopup<PopupA>(), above = Manager().GetPopup<PopupB>();
        EXPECT_FALSE(above->viewCamera());
        EXPECT_TRUE(above->IsLiftedForOthers());
        if (isRaisedAgain) Manager().Raise(*question);
        else question->Close();
        Frames(2);
        EXPECT_EQ(above->viewCamera(), PopupManager::DrawingCamera());
        EXPECT_FALSE(above->IsLiftedForOthers());
        // The reference turns false once the question has closed, and && then keeps its camera
        // from being asked for. After Raise it still stands, without a camera.
        EXPECT_EQ(isRaisedAgain, question && !question->viewCamera());
        Manager().CloseAll();
        Frames(2);
    }
}

TEST_F(PopupManagerTest, OneThatOpensLeavesTheLoadingLayerOfACall) {
    // The call holds the layer, and so does a popup that is on its way. A's arrival may give up
    // only its own hold, and the call's release must leave B's.
    const auto waiting = SimpleLoading::Show();
    Show<PopupA>();
    Frames(2);
    EXPECT_TRUE(SimpleLoading::IsShowing());
    Manager().Show<PopupB>();
    waiting.Release();
    EXPECT_TRUE(SimpleLoading::IsShowing()) << "no touch slips in before B is there";
    Frames(2);
    EXPECT_FALSE(SimpleLoading::IsShowing());
}

TEST_F(PopupManagerTest, ReservedPopupsOpenOneAfterTheOther) {
    Manager().Reserve<PopupA>();  // nothing to wait for
    Manager().Reserve<PopupB>();  // A isn't open yet
    Frames(2);
    Reserve<PopupB>();
    Reserve<PopupA>();  // its own class: it will have gone by then
    EXPECT_EQ(Heard(), "A+ A! ");
    // B, B and A wait. The first B was reserved without a callback and the second through the
    // helper, so of these two just the second says "closed" when it goes.
    EXPECT_EQ(Manager().reservedPopupCount(), 3);
    for (const char* expected : {"A- B+ B! ", "B- B+ B! ", "B- closed A+ A! ", "A- closed "}) {
        Manager().RemoveTopPopup();
        Frames(2);
        EXPECT_EQ(Heard(), expected);
    }

    // What waits for a popup waits for that one, wherever it has come to lie.
    Show<PopupA>();
    Show<PopupB>();
    Reserve<PopupA>();
    // The reservation was made with B on top, so it waits for B. A leaving from below opens
    // nothing, and one popup remains.
    Manager().GetPopup<PopupA>()->Exit();
    Frames(2);
    EXPECT_EQ(Manager().displayedPopupCount(), 1);
    Manager().GetPopup<PopupB>()->Exit();
    Frames(2);
    EXPECT_TRUE(Manager().GetPopup<PopupA>());

    // Its own class may still lie below then.
    Show<PopupB>();
    Reserve<PopupA>();
    // B goes, but an A is still open and a second one can't join it. The reservation stays at 1
    // until that A goes too.
    Manager().RemoveTopPopup();
    Frames(2);
    EXPECT_EQ(Manager().reservedPopupCount(), 1);
    Heard();
    Manager().RemoveTopPopup();
    Frames(2);
    EXPECT_EQ(Heard(), "A- closed A+ A! ");

    Reserve<PopupB>();
    Manager().Remove(*Manager().topPopup(), true);  // and nothing comes after it
    Frames(2);
    EXPECT_TRUE(Manager().hasNoPopup());
    EXPECT_EQ(Manager().reservedPopupCount(), 0);
}

TEST_F(PopupManagerTest, EndingEverythingLeavesNothingBehind) {
    Show<PopupA>();
    Manager().Show<PopupB>(nullptr, Closed());
    Manager().CloseAll();  // B is on its way
    // The one "closed" comes from A. B was called off before it was made, so neither its hooks nor
    // its callback are heard.
    EXPECT_EQ(Heard(), "A+ A! A- closed ");
    EXPECT_FALSE(SimpleLoading::IsShowing());
    EXPECT_TRUE(Manager().hasNoPopup());

    Show<PopupA>();
    Reserve<PopupB>();
    Manager().Show<PopupB>();
    const Ref<QorPopup> open = Manager().GetPopup<PopupA>();
    Heard();
    // Unlike CloseAll, Clear tells nobody: no closing hook and no callback runs, while the popup,
    // the reservation and the one on its way are gone.
    Manager().Clear();
    Frames(3);
    EXPECT_EQ(Heard(), "");
    EXPECT_FALSE(open);
    EXPECT_FALSE(SimpleLoading::IsShowing());
    EXPECT_EQ(Manager().displayedPopupCount() + Manager().reservedPopupCount(), 0);

    Manager().Show<PopupA>();
    QorSingletonManager::RemoveAll();  // back to the title
    Frames(2);
    EXPECT_FALSE(SimpleLoading::IsShowing());

    // One that its owner removes without closing it: once, and its object stays for the moment.
    Show<PopupA>();
    Reserve<PopupB>();
    const auto kept = Manager().topPopup();
    // With the last argument false the object stays until the waiting list is emptied. The second
    // Remove must not report the popup again, so "A- closed" comes once.
    Manager().Remove(*kept, false, false);
    Manager().Remove(*kept);
    Frames(2);
    EXPECT_EQ(Heard(), "A+ A! A- closed B+ B! ");
    EXPECT_TRUE(kept);
    Manager().RemoveWatingRemovalList();
    EXPECT_FALSE(kept);
}

TEST_F(PopupManagerTest, ItsCountersGoBackHoweverItEnds) {
    using ECounter = QorPopup::ECounter;
    std::vector<ECounter> raised;
    const auto display = GameObject::Create("display");
    MessageBroker::Subscribe<CanvasDepthChanger::MessageDepth>(*display, [&](auto& m) { raised.push_back(m.Id); });
    MessageBroker::Subscribe<CanvasDepthChanger::MessagePop>(*display, [&](auto& m) { std::erase(raised, m.Id); });
    // Clear belongs here as well: it runs no closing hooks, so lowering the counters can't depend
    // on them.
    const std::function<void()> ends[] = {[] { Manager().RemoveTopPopup(); },
                                          [] { Manager().topPopup()->CloseWithoutClosingAnimation(); },
                                          [] { Manager().CloseAll(); }, [] { Manager().Clear(); }};
    for (const auto& end : ends) {
        Show<PopupA>();
        // The second call repeats what is raised already and must not send it again: 2 entries,
        // not 4.
        for (int calls = 0; calls < 2; ++calls) Manager().topPopup()->RaiseCounters({ECounter::Heart, ECounter::Cash});
        EXPECT_EQ(raised.size(), 2u);
        end();
        // The difference of the addresses is the index in the array, so a failure tells which end
        // it was.
        EXPECT_TRUE(raised.empty()) << "end " << &end - ends;
        Frames(2);
    }
}

TEST_F(PopupManagerTest, ACounterSinksSoftlyBelowThePopupThatIsStillOpen) {
    using ECounter = QorPopup::ECounter;
    // Takes the place of the fixture's plain template. Black at 0.6 lets 0.4 of the light through,
    // which lies inside the bounds of 0.3 and 1 used below.
    Template::Register("Prefabs/Popup/PopupA", [](GameObject& root) {
        root.AddComponent("PopupA");
        GameObject::Create("Dimmed", root.transform)->AddComponent<Image>()->color = {0, 0, 0, 0.6f};
    });
    const auto display = GameObject::Create("Display");
    display->AddComponent<Canvas>();
    const auto counter = GameObject::Create("Hearts", display->transform);
    counter->AddComponent<CanvasDepthChanger>();
    const auto canvas = counter->GetComponent<Canvas>();
    canvas->SetSortingLayer("UI");
    const auto light = [&] { return counter->GetOrAddComponent<CanvasGroup>()->alpha; };
    const auto isLifted = [&] { return canvas->GetSortingLayer() != "UI"; };

    Show<PopupB>();  // with nothing dark below it
    Manager().topPopup()->RaiseCounters({ECounter::Heart});
    EXPECT_TRUE(isLifted() && light() == 1);
    Manager().RemoveTopPopup();
    EXPECT_TRUE(!isLifted() && light() == 1);

    Show<PopupA>();
    // The second round starts while the counter is still sinking from the first, and it has to
    // come up again from there.
    for (int times = 0; times < 2; ++times) {
        Show<PopupB>();
        Manager().topPopup()->RaiseCounters({ECounter::Heart}, 1, true);
        EXPECT_TRUE(light() > 0.3f && light() < 1) << "it comes out of the dark: " << light();
        Wait(0.5);
        EXPECT_EQ(light(), 1);
        Manager().RemoveTopPopup();
        Wait(0.1);
        EXPECT_TRUE(isLifted() && light() < 1 && light() > 0.3f && !canvas->takesTouches) << light();
    }
    Wait(0.5);
    EXPECT_TRUE(!isLifted() && light() == 1 && canvas->takesTouches);
}

// Each state is missing here, and takes half a second all the same.
TEST_F(PopupManagerTest, AnAnimatedPopupTakesInputOnlyWhileItRests) {
    Template::Register("Prefabs/Popup/PopupD", [](GameObject& root) {
        root.AddComponent<Canvas>();
        root.AddComponent<Animator>();
        root.AddComponent<PopupD>();
        GameObject::Create("Background", root.transform)->AddComponent<CanvasGroup>();
    });
    Manager().Show<PopupD>({{QorPopup::ANIM_OPEN_KEY, "leap in"}}, Closed());
    // 0.3 falls within the opening half second, and the 0.4 further down brings it to 0.7, when
    // the popup rests.
    Wait(0.3);
    const auto popup = Manager().topPopup();
    const auto state = [&] {
        return popup->GetComponent<Animator>()->StateName() +
               (popup->Bg()->GetComponent<CanvasGroup>()->interactable ? " open" : " shut") +
               (popup->GetComponent<Canvas>()->IsEnabled() ? " seen " : " unseen ") + Heard();
    };
    EXPECT_EQ(state(), "leap in shut unseen D+ ");
    // Comes too early and must be ignored: no "D-" shows up in the next state.
    popup->OnAndroidBackbutton();
    Wait(0.4);
    EXPECT_EQ(state(), "leap in open seen D! ");

    popup->Exit();
    // Exit came first and counts, so the owner is still told, though false alone would leave the
    // callback out, as the second half shows.
    popup->Close(false);  // it closes once, and tells its owner
    EXPECT_EQ(state(), "Close shut seen D- ");
    Wait(0.6);
    EXPECT_EQ(Heard(), "D~ closed ");

    Manager().Show<PopupD>(nullptr, Closed());
    Wait(0.6);
    Manager().topPopup()->Close(false);
    Wait(0.6);
    EXPECT_EQ(Heard(), "D+ D! D- D~ ");
    EXPECT_TRUE(Manager().hasNoPopup());
}

TEST_F(PopupManagerTest, AFailingCallbackDoesNotKeepThePopup) {
    Manager().Show<PopupA>(nullptr, [](const Parameters&) { throw std::runtime_error("no such reward"); });
    Frames(2);
    Manager().RemoveTopPopup();
    EXPECT_TRUE(Manager().hasNoPopup());
    ExpectLog(ELog::EXCEPTION, "no such reward");
}

// The map behind a popup is a still picture.
class MapBehindPopupTest : public PopupManagerTest {
protected:
    Ref<GameObject> map;
    Ref<Camera> camera;

    MapBehindPopupTest() {
        // An empty builder makes this a scene in name only. The old one is put back, as it is
        // shared by whatever runs later.
        const auto build = std::exchange(Scene::build, [](const std::string&) {});
        Scene::Load("WorldMap");
        Frames(1);
        Scene::build = build;
        map = GameObject::Create("map");
        camera = map->AddComponent<Camera>();
        MessageBroker::Subscribe<MessageFindBackdrop>(*map, [this](auto& question) {
            question.answer = {camera, Color()};
        });
    }
};

TEST_F(MapBehindPopupTest, ThePictureGoesWithItsPopup) {
    const std::function<void()> ends[] = {[] { Manager().RemoveTopPopup(); }, [] { Manager().Clear(); }};
    for (const auto& end : ends) {
        Show<PopupA>();
        const Ref<Sprite> picture = Manager().topPopup()->GetComponent<Image>()->sprite;
        ASSERT_TRUE(picture);
        EXPECT_TRUE(camera->IsEnabled()) << "until the picture has faded in over the bars";
        Wait(0.2);
        EXPECT_FALSE(camera->IsEnabled());
        end();
        Frames(2);
        EXPECT_FALSE(picture) << "end " << &end - ends;
        EXPECT_TRUE(camera->IsEnabled());
    }
}

TEST_F(MapBehindPopupTest, AWindowOfAnotherShapeGetsAnotherPicture) {
    Show<PopupA>();
    const auto picture = [] { return Manager().topPopup()->GetComponent<Image>()->sprite; };
    const Ref<Sprite> first = picture();
    Wait(0.2);
    // No frame passes after this, so the new picture is taken while the message is handled, and
    // the map's camera is off when that is done.
    MessageBroker::Publish(Screen::Resized{});
    EXPECT_FALSE(first);
    EXPECT_TRUE(picture());
    EXPECT_FALSE(camera->IsEnabled());
}

TEST_F(MapBehindPopupTest, APictureThatWaitsForSheetsIsNotTakenOnceTheMapIsWanted) {
    constexpr int SIDE = 2048;
    // Large, so that reading the sheet outlasts the two frames below. The source gets its own copy
    // of the bytes.
    const std::string png = Texture::Create(SIDE, SIDE)->EncodePng();
    ASSERT_TRUE(Screen::Open({"test", int(Screen::DESIGN_WIDTH), int(Screen::DESIGN_HEIGHT), true}));
    for (const bool isMapWanted : {false, true}) {
        const auto sheet = Texture::Image::FromSource("sheet", [png] { return png; });
        sheet->Prepare();
        const auto frame = [] {
            Screen::Draw();
            Frames(1);
        };
        Screen::Draw();
        Manager().Show<PopupA>();
        for (int i = 0; i < 2; ++i) frame();
        ASSERT_TRUE(sheet->IsBeingRead());
        EXPECT_TRUE(camera->IsEnabled());
        // The method is reachable since PopupHeard makes it public, and the cast holds because the
        // top popup is a PopupA.
        if (isMapWanted) static_cast<PopupA&>(*Manager().topPopup()).SetMainCameraEnable(true);
        // Gives the sheet time to be read. After that the picture is taken and the camera goes
        // off, unless the map was asked for in the meantime.
        for (int i = 0; i < 60; ++i) frame();
        EXPECT_FALSE(sheet->IsBeingRead());
        EXPECT_EQ(camera->IsEnabled(), isMapWanted);
        Manager().RemoveTopPopup();
        Frames(2);
        EXPECT_TRUE(camera->IsEnabled());
    }
    Screen::Close();
}

}  // namespace
