#include "Headless.h"
#include "engine/drawing/Screen.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasScaler.h"
#include "engine/interface/LayoutGroup.h"
#include "engine/interface/Pointer.h"
#include "engine/interface/TouchArea.h"

namespace {

class LayoutTest : public Headless {
protected:
    static RectTransform& MakeRect(const char* name, const Component& parent, Vector2 size = {100, 100}) {
        auto rect = GameObject::Create(name, parent.transform)->AddComponent<RectTransform>();
        rect->SetSizeDelta(size);
        return *rect;
    }
    static void ExpectAt(Vector2 place, Vector2 expected) {
        EXPECT_NEAR(place.x, expected.x, 0.01);
        EXPECT_NEAR(place.y, expected.y, 0.01);
    }
};

TEST_F(LayoutTest, ACanvasFillsWhatItsCameraSeesInEveryWindow) {
    struct Case {
        int width, height;
        float match;
        Vector2 size, corner;  // of the canvas in its own units, and its upper right corner in the world
    };
    const Case cases[] = {
        {1136, 640, 1, {1136, 640}, {568 + 585.75f, 650}},
        {1280, 960, 1, {853.33f, 640}, {568 + 440, 650}},
        {1280, 960, 0, {1136, 852}, {568 + 440, 650}},
        {2400, 1000, 1, {1536, 640}, {568 + 792, 650}},
    };
    auto camera = GameObject::Create("camera")->AddComponent<Camera>();
    camera->transform->SetLocalPosition({568, 320, -100});
    camera->size = 330;
    auto canvas = GameObject::Create("canvas")->AddComponent<Canvas>();
    auto scaler = canvas->AddComponent<CanvasScaler>();
    canvas->SetCamera(camera);
    RectTransform& corner = MakeRect("corner", *canvas);
    corner.SetAnchors({1, 1});
    RectTransform& bar = MakeRect("bar", *canvas);
    bar.SetAnchors({0, 0}, {1, 0});
    bar.SetOffsets({10, 0}, {-10, 50});
    auto spark = GameObject::Create("spark", corner.transform)->transform;  // no control itself
    for (const Case& c : cases) {
        SCOPED_TRACE(testing::Message() << c.width << " x " << c.height << " match " << c.match);
        OpenWindow(c.width, c.height);
        scaler->match = c.match;
        ExpectAt(spark->Position(), c.corner);  // without a frame in between
        ExpectAt(canvas->GetComponent<RectTransform>()->Size(), c.size);
        ExpectAt(bar.Size(), {c.size.x - 20, 50});
    }
}

// It is part of what the cameras see, and doesn't lie over the window as well.
TEST_F(LayoutTest, ACanvasInTheWorldIsOnlyShownByCameras) {
    const auto camera = GameObject::Create("Camera")->AddComponent<Camera>();
    const auto sign = GameObject::Create("Sign")->AddComponent<Canvas>();
    EXPECT_TRUE(sign->IsShownBy(nullptr));
    sign->standsInWorld = true;
    EXPECT_TRUE(sign->IsShownBy(camera.Get()));
    EXPECT_FALSE(sign->IsShownBy(nullptr));
}

TEST_F(LayoutTest, WritingTheTransformMovesTheAnchoredPositionAndTheOtherWayRound) {
    auto canvas = GameObject::Create("canvas")->AddComponent<Canvas>();
    RectTransform& panel = MakeRect("panel", *canvas, {400, 200});
    panel.SetPivot({0, 0});
    panel.transform->SetPosition({100, 50, 7});
    RectTransform& item = MakeRect("item", panel, {20, 20});
    item.SetAnchors({1, 1});
    item.SetAnchoredPosition({-10, -30});
    ExpectAt(item.transform->LocalPosition(), {390, 170});
    ExpectAt(item.transform->Position(), {490, 220});
    EXPECT_EQ(item.transform->Position().z, 7);

    item.transform->SetLocalPosition({0, 0});
    ExpectAt(item.AnchoredPosition(), {-400, -200});
    panel.SetSizeDelta({500, 200});  // stays at its corner
    ExpectAt(item.transform->Position(), {200, 50});

    auto piece = GameObject::Create("piece")->transform;  // flies from the board to the item
    piece->SetPosition(item.transform->Position());
    piece->SetParent(item.transform);
    ExpectAt(piece->LocalPosition(), {0, 0});
    item.transform->SetParent(canvas->transform);
    ExpectAt(item.transform->Position(), {200, 50});
    EXPECT_TRUE(item.Contains({209, 59}));
    EXPECT_FALSE(item.Contains({211, 50}));
    item.transform->SetLocalScale(0);
    EXPECT_FALSE(item.Contains({200, 50}));
}

TEST_F(LayoutTest, GroupsLayTheirActiveChildrenOutWithinTheCallThatAsks) {
    auto canvas = GameObject::Create("canvas")->AddComponent<Canvas>();
    RectTransform& list = MakeRect("list", *canvas, {300, 10});
    auto column = list.gameObject->AddComponent<LayoutGroup>();
    column->spacing = {0, 10};
    column->top = column->bottom = 5;
    column->fitsItself = true;
    RectTransform& row = MakeRect("row", list, {0, 40});
    auto cells = row.gameObject->AddComponent<LayoutGroup>();
    cells->kind = LayoutGroup::EKind::HORIZONTAL;
    cells->fitsItself = true;
    cells->spacing = {4, 0};
    RectTransform& first = MakeRect("first", row, {30, 30});
    RectTransform& second = MakeRect("second", row, {50, 30});
    RectTransform& line = MakeRect("line", list, {100, 20});

    ExpectAt(list.Size(), {300, 80});
    ExpectAt(row.Size(), {84, 40});
    ExpectAt(row.transform->LocalPosition(), {0, 15});  // around the middle of the list
    ExpectAt(line.transform->LocalPosition(), {0, -25});
    ExpectAt(second.transform->LocalPosition(), {17, 5});

    first.gameObject->SetActive(false);
    ExpectAt(row.Size(), {50, 40});
    ExpectAt(second.transform->LocalPosition(), {0, 5});

    // What hops stays where it is until its place in the layout changes.
    line.transform->SetLocalPosition({0, 100});
    Frames(2);
    ExpectAt(line.transform->LocalPosition(), {0, 100});
    row.gameObject->SetActive(false);
    ExpectAt(line.transform->LocalPosition(), {0, 0});
}

TEST_F(LayoutTest, AGridFillsItsWidthAndStretchedChildrenTheirGroup) {
    auto canvas = GameObject::Create("canvas")->AddComponent<Canvas>();
    RectTransform& box = MakeRect("box", *canvas, {250, 200});
    auto group = box.gameObject->AddComponent<LayoutGroup>();
    group->kind = LayoutGroup::EKind::GRID;
    group->cell = {100, 50};
    group->spacing = {10, 10};
    group->align = {0, 1};
    RectTransform* cells[3];
    for (auto& cell : cells) cell = &MakeRect("cell", box);
    ExpectAt(cells[1]->transform->LocalPosition(), {35, 75});
    ExpectAt(cells[2]->transform->LocalPosition(), {-75, 15});
    ExpectAt(group->PreferredSize(), {210, 110});

    group->kind = LayoutGroup::EKind::HORIZONTAL;
    group->stretchesChildren = true;
    ExpectAt(cells[2]->Size(), {(250 - 20) / 3.0f, 200});
    ExpectAt(cells[1]->transform->LocalPosition(), {0, 0});
}

// Not a second time over everything, where its units would be pixels.
TEST_F(LayoutTest, ACanvasOrAGroupMayEndBeforeItsObject) {
    const auto kept = GameObject::Create("kept")->AddComponent<Canvas>();
    const auto control = MakeRect("control", *kept).gameObject->AddComponent<TouchArea>();
    const std::vector<Ref<Component>> ending = {GameObject::Create("canvas")->AddComponent<Canvas>(),
                                                GameObject::Create("group")->AddComponent<LayoutGroup>(),
                                                kept->gameObject->AddComponent<LayoutGroup>()};
    for (const auto& component : ending) GameObject::Destroy(component);
    Frames(2);
    for (const char* name : {"canvas", "group"}) GameObject::Destroy(GameObject::Find(name));
    Frames(2);
    EXPECT_EQ(Pointers::ControlAt({Screen::Width() / 2.f, Screen::Height() / 2.f}).Get(), control->gameObject);
}

}  // namespace
