/*
 * Draws small scenes into a window and checks the pixels, the corners of shapes or the bytes held
 * on the device. The fixture opens the window, sets a camera over it so that a unit is a pixel,
 * and has helpers that put sprites and controls into the scene. A test changes these objects and
 * reads the result back through At, SeenBy or the pictures of Screen. At takes a new picture at
 * each call, so a changed property needs no other step before the next check. The sheet tests
 * build on the same fixture but count frames, since uploads and the dropping of resting sheets are
 * spread over several of them.
 */
#include <SDL_video.h>
#include <gmock/gmock.h>

#include "Headless.h"
#include "engine/Time.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/DrawingDevice.h"
#include "engine/drawing/Mask.h"
#include "engine/drawing/MeshRenderer.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextureImage.h"
#include "engine/drawing/Veil.h"
#include "engine/files/Files.h"
#include "engine/files/Resources.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/GameObject.h"
#include "engine/values/Random.h"

namespace {

// At rounds to tenths, which leaves 0 and 1 exact, so these can be compared with EXPECT_EQ.
constexpr Color RED{1, 0, 0, 1}, GREEN{0, 1, 0, 1}, BLUE{0, 0, 1, 1}, WHITE, BLACK{0, 0, 0, 1};

// Where the corners of what a renderer draws lie in the world.
std::vector<Vector2> CornersOf(Renderer& renderer) {
    constexpr float SIDE = 100;
    DrawList list;
    // This view puts the world's origin in the middle of the list and turns y over, since y counts
    // from above there. The world point (2, 1) becomes (52, 49), and the loop below undoes that.
    // Rounding to hundredths removes what the sums leave behind, so corners can be compared
    // exactly.
    list.Clear({{{1, 0, 0}, {0, -1, 0}, {0, 0, 1}, {SIDE / 2, SIDE / 2, 0}}, false, {}, int(SIDE), int(SIDE)});
    renderer.Draw(list);
    std::vector<Vector2> corners;
    for (const auto& point : list.Points())
        corners.push_back({std::round((point.x - SIDE / 2) * 100) / 100, std::round((SIDE / 2 - point.y) * 100) / 100});
    return corners;
}

}  // namespace

// A small window in which a unit is a pixel.
class DrawingTest : public Headless {
protected:
    static constexpr int WIDTH = 40, HEIGHT = 20;

    // Size is half the height that the camera sees: 10 units up and 10 down make 20 units for 20
    // pixels. With the camera at (20, 10), the world's origin falls on the lower left corner of
    // the window.
    DrawingTest() {
        EXPECT_TRUE(Screen::Open({"test", WIDTH, HEIGHT, true}));
        camera = GameObject::Create("Camera")->AddComponent<Camera>();
        camera->transform->SetPosition({WIDTH / 2, HEIGHT / 2, 0});
        camera->size = HEIGHT / 2;
        // Tests share this texture through Square, so setting its pixels changes the look of each
        // sprite made from it.
        white = Texture::Create(4, 4);
        white->SetPixels(0, 0, 4, 4, std::vector<uint32_t>(16, 0xffffffff));
    }
    ~DrawingTest() override { Screen::Close(); }

    // The last argument is pixels per unit. Four pixels at 4 / side of them per unit give a width
    // of side, so Square(12) has a third of a pixel per unit and is 12 units wide.
    Ref<Sprite> Square(float side) { return Sprite::Create(white, {0, 0, 4, 4}, {0.5f, 0.5f}, 4 / side); }

    // At the default place the square covers 3 to 7 in both directions, which includes the pixel
    // that Top reads. The place is one in the world even under a parent, since it is set after the
    // object was hung there.
    Ref<SpriteRenderer> Put(Color color, Vector3 place = {5, 5}, Transform* parent = nullptr) {
        auto renderer = GameObject::Create("sprite", parent)->AddComponent<SpriteRenderer>();
        renderer->transform->SetPosition(place);
        renderer->sprite = Square(4);
        renderer->color = color;
        return renderer;
    }

    // A null camera is allowed. Such a canvas lies over everything when it stands alone, and
    // belongs to the canvas around it when it hangs inside one.
    Ref<Canvas> PutCanvas(Ref<Camera> camera, Transform* parent = nullptr) {
        auto canvas = GameObject::Create("canvas", parent)->AddComponent<Canvas>();
        canvas->SetCamera(camera);
        return canvas;
    }

    // Fills the left half of what is around it.
    static Ref<Image> PutControl(Color color, Transform* parent) {
        auto image = GameObject::Create("control", parent)->AddComponent<Image>();
        // The anchors are shares of the parent, so nesting halves the width again: a control in a
        // canvas of 40 is 20 wide, and a control within that one 10. The offsets then move the
        // edges in units.
        image->GetRect().SetAnchors({0, 0}, {0.5f, 1});
        image->GetRect().SetOffsets({}, {});
        image->color = color;
        return image;
    }

    // The colour of a pixel of the window, each part rounded to tenths.
    static Color At(int x, int y) {
        std::string file = testing::TempDir() + "window.png";
        EXPECT_TRUE(Screen::SavePicture(file));
        auto picture = Texture::Decode(Files::Read(file).value_or(""));
        // Row 0 is the lowest one. The index counts with WIDTH, so At fits only a window as wide
        // as the constructor's; tests with other windows read their pixels by other means.
        uint32_t pixel = picture->Pixels()[size_t(y * WIDTH + x)];
        // A byte of 128 gives 128 / 25.5 = 5.02, rounded 5, hence 0.5. The lowest byte of a pixel
        // is red and the highest is alpha.
        auto part = [&](int shift) { return std::round(float(pixel >> shift & 255) / 25.5f) / 10; };
        return {part(0), part(8), part(16), part(24)};
    }
    static Color Top() { return At(5, 5); }

    static std::vector<uint32_t> SeenBy(Camera& camera, int width, int height) {
        // Collect has to come before Paint and with the same size, because Paint gets no size of
        // its own and draws what was collected.
        camera.Collect(width, height);
        return DrawingDevice::Picture(width, height, [&] { camera.Paint(); });
    }

    Ref<Camera> camera;
    Ref<Texture> white;
};

// SDL keeps the screen saver off by default once video has started, so this holds only if opening
// the window turns it on again.
TEST_F(DrawingTest, AnOpenGameLetsTheScreenGoDark) { EXPECT_TRUE(SDL_IsScreenSaverEnabled()); }

// Each step gives the loser of the last check an advantage of the next higher rank, so a pass
// shows that this rank outweighs those below it. A smaller z is nearer.
TEST_F(DrawingTest, LayerThenOrderThenDepthThenTree) {
    auto red = Put(RED), green = Put(GREEN);
    EXPECT_EQ(Top(), GREEN);  // the later one
    red->transform->SetAsLastSibling();
    EXPECT_EQ(Top(), RED);
    green->transform->SetPosition({5, 5, -0.001f});  // a little nearer
    EXPECT_EQ(Top(), GREEN);
    red->transform->SetPosition({5, 5, -30000});  // never too near to be seen
    EXPECT_EQ(Top(), RED);
    green->sortingOrder = 1;
    EXPECT_EQ(Top(), GREEN);
    // Green still has the higher sortingOrder here, so the layer alone decides.
    red->SetSortingLayer("Effect");
    EXPECT_EQ(Top(), RED);
    red->SetVisible(false);
    EXPECT_EQ(Top(), GREEN);
    red->SetVisible(true);
    red->gameObject->SetActive(false);
    EXPECT_EQ(Top(), GREEN);

    // Depths that are meant to be equal but went through different sums keep the order of the tree.
    auto parent = GameObject::Create("parent");
    parent->transform->SetPosition({0, 0, -10.1f});
    // Put sets a world position, so the local depth under the parent becomes about -0.6, and -10.1
    // - 0.6 need not give the very float that -10.7 is. Blue also gets green's order of 1, which
    // leaves only depth and tree to decide. An exact comparison of depths could put blue in front.
    auto blue = Put(BLUE, {5, 5, -10.7f}, parent->transform);
    blue->sortingOrder = 1;
    green->transform->SetPosition({5, 5, -10.7f});
    green->transform->SetAsLastSibling();
    EXPECT_EQ(Top(), GREEN);
}

// Controls are sorted among themselves by the tree, but against sprites the canvas counts as a
// whole, with a single sortingOrder.
TEST_F(DrawingTest, ACanvasIsOneItemOfTheOrder) {
    auto canvas = PutCanvas(camera);
    auto red = PutControl(RED, canvas->transform), green = PutControl(GREEN, canvas->transform);
    Put(BLUE);
    EXPECT_EQ(Top(), BLUE);
    canvas->sortingOrder = 1;
    EXPECT_EQ(Top(), GREEN);
    red->transform->SetAsLastSibling();
    EXPECT_EQ(Top(), RED);

    auto below = Put(BLUE, {5, 5}, green->transform);  // sorts by itself, wherever it hangs
    // The sprite has order 0 and the canvas 1, so hanging below one of the canvas's controls does
    // not lift it.
    EXPECT_EQ(Top(), RED);
    below->sortingOrder = 2;
    EXPECT_EQ(Top(), BLUE);
    below->SetVisible(false);

    auto inner = PutCanvas(nullptr, green->transform);
    PutControl(WHITE, inner->transform);
    EXPECT_EQ(Top(), RED);  // still in the order of the tree
    // Until now the inner canvas was painted at its place in the tree, below red, the last
    // sibling. With this flag its own order of 5 counts instead of the outer canvas's 1.
    inner->overridesSorting = true;
    inner->sortingOrder = 5;
    EXPECT_EQ(Top(), WHITE);

    auto over = PutCanvas(nullptr);
    PutControl(BLACK, over->transform);
    // Even a high layer does not bring the inner canvas above one that has no camera.
    inner->SetSortingLayer("LoadingLayer");
    EXPECT_EQ(Top(), BLACK);  // without a camera: over everything
    over->SetEnabled(false);
    // Switching off the outer canvas also hides the inner one, although that sorts by itself. What
    // remains is the blue sprite from the start.
    canvas->SetEnabled(false);
    EXPECT_EQ(Top(), BLUE);
}

TEST_F(DrawingTest, GroupsFadeAndMasksCut) {
    auto canvas = PutCanvas(camera);
    auto window = PutControl(BLACK, canvas->transform);
    auto row = PutControl(RED, window->transform);
    // The row is half of its parent's 20 wide; 30 more at the right edge make it reach from 0 to
    // 40, past the window control's end at 20.
    row->GetRect().SetOffsets({0, 0}, {30, 0});  // sticks out to the right
    EXPECT_EQ(At(30, 5), RED);
    window->gameObject->AddComponent<Mask>();
    // Pixel 30 lies outside the masking control and shows the background, while pixel 15 is inside
    // it and keeps the row.
    EXPECT_EQ(At(30, 5), BLACK);
    EXPECT_EQ(At(15, 5), RED);
    // The group's alpha reaches the row through its parent: red at half strength over black gives
    // 0.5.
    window->gameObject->AddComponent<CanvasGroup>()->alpha = 0.5f;
    EXPECT_EQ(At(15, 5), (Color{0.5f, 0, 0, 1}));
}

TEST_F(DrawingTest, BlendsAndCutsOut) {
    camera->background = {0.4f, 0.8f, 0.2f, 1};
    auto sprite = Put({0.6f, 0.6f, 0.6f, 0.5f});
    // Half of 0.6 plus half of the background: 0.3 + 0.2, 0.3 + 0.4 and 0.3 + 0.1.
    EXPECT_EQ(Top(), (Color{0.5f, 0.7f, 0.4f, 1}));
    sprite->material = Material::Create(Material::EBlend::ADDITIVE);
    // Adding takes 0.6 * 0.5 = 0.3 on top of the full background, and green stops at 1 instead of
    // 1.1.
    EXPECT_EQ(Top(), (Color{0.7f, 1, 0.5f, 1}));
    sprite->material = Material::Create(Material::EBlend::MULTIPLY);
    EXPECT_EQ(Top(), (Color{0.3f, 0.6f, 0.2f, 1}));  // times 0.8, since only half of it is there
    sprite->SetVisible(false);

    auto canvas = PutCanvas(camera);
    PutControl({0.2f, 0, 0, 0.5f}, canvas->transform);
    auto hole = PutControl(BLACK, canvas->transform);
    hole->GetRect().SetAnchors({0, 0}, {0.25f, 1});
    hole->GetRect().SetOffsets({}, {});
    hole->material = Material::Create(Material::EBlend::CUT_OUT);
    // Pixel 15 is covered by the control but not by the hole, which ends at 10: half of (0.2, 0,
    // 0) plus half of the background.
    EXPECT_EQ(At(15, 5), (Color{0.3f, 0.4f, 0.1f, 1}));
    // The hole takes away only what the canvas has painted, not the background behind it. A black
    // control without this material would leave black here.
    EXPECT_EQ(At(5, 5), camera->background);
    EXPECT_EQ(At(35, 5), camera->background);

    // An alpha of 0.4 leaves 0.6 of the control's 0.5, so it covers 0.3. Red is then 0.2 * 0.3 +
    // 0.4 * 0.7 = 0.34, rounded 0.3.
    hole->color = {0, 0, 0, 0.4f};  // partly open
    EXPECT_EQ(At(5, 5), (Color{0.3f, 0.6f, 0.1f, 1}));
    hole->color = BLACK;
    // Being later in the tree, this control is not cut by the hole. The expected colours for the
    // three blends are the same as for the lone sprite above, which had the same colour and alpha.
    auto later = PutControl({0.6f, 0.6f, 0.6f, 0.5f}, canvas->transform);  // blends over the hole as over no canvas
    EXPECT_EQ(At(5, 5), (Color{0.5f, 0.7f, 0.4f, 1}));
    later->material = Material::Create(Material::EBlend::ADDITIVE);
    EXPECT_EQ(At(5, 5), (Color{0.7f, 1, 0.5f, 1}));
    later->material = Material::Create(Material::EBlend::MULTIPLY);
    EXPECT_EQ(At(5, 5), (Color{0.3f, 0.6f, 0.2f, 1}));
}

// White on white has to stay white wherever the picture is smoothed. If the black of the clear
// pixels were mixed in without regard to their alpha, a grey rim would appear around the square.
TEST_F(DrawingTest, EdgesAreNotDark) {
    auto picture = Texture::Create(8, 8);  // a white square on clear black
    picture->SetPixels(2, 2, 4, 4, std::vector<uint32_t>(16, 0xffffffff));
    auto sprite = Put(WHITE, {10.3f, 10.4f});
    // At 0.7 pixels per unit the picture is about 11.4 units wide and reaches from 4.6 to 16, so
    // the loop crosses both rims of the white part. The uneven place keeps texture pixels and
    // window pixels from lining up.
    sprite->sprite = Sprite::Create(picture, {0, 0, 8, 8}, {0.5f, 0.5f}, 0.7f);
    camera->background = WHITE;
    for (int x = 4; x < 17; ++x) EXPECT_EQ(At(x, 10), WHITE) << x;
}

TEST_F(DrawingTest, AtHalfItsSizeAPictureShowsTheMeansOfItsPixels) {
    constexpr int WIDE = 112, HIGH = 40;
    std::vector<uint32_t> pixels;
    for (int y = 0; y < HIGH; ++y)
        for (int x = 0; x < WIDE; ++x) {
            // The fields begin at multiples of 32 and 10, both even, so no block of two by two
            // pixels belongs to two fields. Colour that leaks in from a neighbouring field would
            // show as a difference.
            const uint32_t alphas[] = {0, 255, uint32_t(Random::Int(0, 256))};  // of fields that lie side by side
            pixels.push_back(uint32_t(Random::Int(0, 1 << 24)) | alphas[(x / 32 + y / 10) % 3] << 24);
        }
    const auto picture = Texture::Create(WIDE, HIGH);
    picture->SetPixels(0, 0, WIDE, HIGH, pixels);
    // Two pixels per unit make the sprite 56 by 20 units, which is just what the camera sees in a
    // picture of 56 by 20. Each pixel seen therefore stands for one block of four.
    Put(WHITE, {WIDTH / 2, HEIGHT / 2})->sprite = Sprite::Create(picture, {0, 0, WIDE, HIGH}, {0.5f, 0.5f}, 2);
    camera->background = BLACK;

    const auto seen = SeenBy(*camera, WIDE / 2, HIGH / 2);
    for (int y = 0; y < HIGH; y += 2)
        for (int x = 0; x < WIDE; x += 2)
            for (const int shift : {0, 8, 16}) {
                uint32_t sum = 0;
                // Each colour counts by its alpha. Dividing by 4 gives the mean and by 255 turns
                // the alpha into a share, which is what must appear over black.
                for (const int at : {y * WIDE + x, y * WIDE + x + 1, (y + 1) * WIDE + x, (y + 1) * WIDE + x + 1})
                    sum += (pixels[size_t(at)] >> shift & 255) * (pixels[size_t(at)] >> 24);
                // The multiplication comes first: for x = 4 and y = 2 the index is 1 * 112 / 2 + 2
                // = 58, the third pixel of the second row. A tolerance of 2 leaves room for
                // rounding.
                ASSERT_NEAR(seen[size_t(y / 2 * WIDE / 2 + x / 2)] >> shift & 255, float(sum) / 4 / 255, 2)
                    << x << " " << y;
            }
}

TEST_F(DrawingTest, LargePicturesAreWhole) {
    constexpr int WIDE = 1024, HIGH = 768;
    auto picture = Texture::Create(WIDE, HIGH);  // a quarter each of four colours
    // Bit 0 of the index chooses the right half and bit 1 the upper one; the expected colour below
    // is found by the same rule.
    const uint32_t quarters[] = {0xff0000ff, 0xff00ff00, 0xffff0000, 0xffffffff};
    for (int i = 0; i < 4; ++i)
        picture->SetPixels(i % 2 * WIDE / 2, i / 2 * HIGH / 2, WIDE / 2, HIGH / 2,
                           std::vector<uint32_t>(WIDE * HIGH / 4, quarters[i]));
    auto sprite = Put(WHITE, {WIDTH / 2, HEIGHT / 2});
    // The integer division gives 38 pixels per unit, so the picture is 20.2 units high, and 20.6
    // with the scale. That is a little more than the 20 units seen, so no background shows at the
    // border.
    sprite->sprite = Sprite::Create(picture, {0, 0, WIDE, HIGH}, {0.5f, 0.5f}, HIGH / HEIGHT);
    sprite->transform->SetLocalScale({1.02f, 1.02f, 1});
    auto seen = SeenBy(*camera, WIDE, HIGH);
    // The places lie in the middle of the quarters and close to the seams and borders, where a
    // missing strip would be seen first. For (514, 576) the index is 1 * 2 + 1 = 3, white.
    for (int y : {2, HIGH / 4, HIGH / 2 - 3, HIGH / 2 + 2, HIGH * 3 / 4, HIGH - 3})
        for (int x : {2, WIDE / 4, WIDE / 2 - 3, WIDE / 2 + 2, WIDE * 3 / 4, WIDE - 3})
            EXPECT_EQ(seen[size_t(y * WIDE + x)], quarters[y * 2 / HIGH * 2 + x * 2 / WIDE]) << x << " " << y;
}

TEST_F(DrawingTest, ScaledAndTurnedPicturesAreSmooth) {
    auto picture = Texture::Create(2, 1);  // black beside white
    picture->SetPixels(0, 0, 2, 1, {0xff000000, 0xffffffff});
    auto sprite = Put(WHITE, {10, 10});
    // At a tenth of a pixel per unit the picture becomes 20 by 10 units, wide enough for the
    // change from black to white to be seen across its middle.
    sprite->sprite = Sprite::Create(picture, {0, 0, 2, 1}, {0.5f, 0.5f}, 0.1f);
    for (float turned : {0.0f, 30.0f}) {
        sprite->transform->SetLocalRotation(turned);
        EXPECT_EQ(At(2, 8).r, 0);
        // At returns tenths, so the tolerance admits 0.4 to 0.6. A hard edge would give 0 or 1
        // here.
        EXPECT_NEAR(At(10, 10).r, 0.5f, 0.11f);
        EXPECT_EQ(At(17, 11).r, 1);
    }

    // No pixel between its two triangles is left out or painted twice.
    sprite->sprite = Square(12);
    // The sprite is still turned by 30 degrees. At half alpha over black a pixel that was left out
    // is 0 and one that was painted twice is 0.75, so both differ from 0.5.
    sprite->color = {1, 1, 1, 0.5f};
    for (int i = 6; i < 14; ++i) {
        EXPECT_EQ(At(i, i).r, 0.5f) << i;
        EXPECT_EQ(At(i, 19 - i).r, 0.5f) << i;
    }
}

TEST_F(DrawingTest, TurnedWithinASquashedParent) {
    auto parent = GameObject::Create("parent");
    parent->transform->SetLocalScale({2, 1, 0});  // a depth of 0 still draws
    auto sprite = Put(RED, {}, parent->transform);
    sprite->transform->SetLocalRotation(45);
    // The half diagonal of this square is 1, so after the turn its corners lie on the axes at a
    // distance of 1. The parent then doubles x only. Scaling before turning would give other
    // corners.
    sprite->sprite = Square(std::sqrt(2.0f));
    EXPECT_THAT(CornersOf(*sprite),
                testing::UnorderedElementsAre(Vector2{-2, 0}, Vector2{2, 0}, Vector2{0, 1}, Vector2{0, -1}));
}

TEST_F(DrawingTest, SlicedTiledAndFilledPictures) {
    auto sprite = Put(WHITE, {});
    sprite->sprite->border = {1, 1, 1, 0};
    sprite->sprite->pixelsPerUnit = 1;
    sprite->mode = SpriteRenderer::EMode::SLICED;
    sprite->size = {10, 6};
    // Neighbouring pieces share their edges, so the set keeps one value for each column. It relies
    // on the rounding in CornersOf.
    auto columns = [&] {
        std::set<float> found;
        for (Vector2 corner : CornersOf(*sprite)) found.insert(corner.x);
        return found;
    };
    // The side borders keep their width of 1 and only the middle is stretched, from -4 to 4.
    EXPECT_THAT(columns(), testing::ElementsAre(-5, -4, 4, 5));
    sprite->size = {1, 6};  // no room for both borders
    // Borders of 1 and 1 don't fit into a width of 1, so each shrinks to 0.5 and the middle
    // vanishes.
    EXPECT_THAT(columns(), testing::ElementsAre(-0.5f, 0, 0.5f));
    sprite->mode = SpriteRenderer::EMode::TILED;
    sprite->size = {10, 4};
    // A tile is 4 units wide and they are laid from the left: two whole ones end at 3, and the
    // third is cut at 5.
    EXPECT_THAT(columns(), testing::ElementsAre(-5, -1, 3, 5));
    sprite->flipX = true;
    // Flipping mirrors the finished columns, so the cut tile is now at the left.
    EXPECT_THAT(columns(), testing::ElementsAre(-5, -3, 1, 5));

    auto image = PutControl(RED, PutCanvas(camera)->transform);
    image->GetRect().SetOffsets({}, {20, 0});  // the whole window
    image->mode = Image::EMode::FILLED;
    camera->background = BLACK;
    struct Case {
        Image::EFill by;
        bool fromEnd;
        float fill;
        const char* shown;  // lower left, lower right, upper left, upper right
    };
    using enum Image::EFill;
    // One point is read in the middle of each quarter. The radial filling starts at the top and
    // goes clockwise, so 0.25 shows the upper right quarter; from the end it goes the other way
    // and shows the upper left.
    for (auto [by, fromEnd, fill, shown] :
         {Case{HORIZONTAL, false, 0.5f, "#-#-"}, Case{HORIZONTAL, true, 0.5f, "-#-#"},
          Case{VERTICAL, false, 0.5f, "##--"}, Case{VERTICAL, true, 0.5f, "--##"}, Case{RADIAL, false, 0.25f, "---#"},
          Case{RADIAL, false, 0.75f, "##-#"}, Case{RADIAL, true, 0.25f, "--#-"}, Case{RADIAL, false, 1, "####"},
          Case{VERTICAL, false, 0, "----"}}) {
        image->fillBy = by, image->fillFromEnd = fromEnd, image->fill = fill;
        std::string found;
        for (int y : {HEIGHT / 4, HEIGHT * 3 / 4})
            for (int x : {WIDTH / 4, WIDTH * 3 / 4}) found += At(x, y) == RED ? '#' : '-';
        EXPECT_EQ(found, shown) << int(by) << fromEnd << fill;
    }
}

// ScreenToWorld and WorldToScreen have to be inverse to each other in wide, narrow and tiny
// windows, with a turned camera as well as with perspective.
TEST_F(DrawingTest, PointsOfTheWindowAndTheWorld) {
    for (auto [width, height] : {std::pair{40, 20}, {1136, 640}, {640, 480}, {480, 800}}) {
        Screen::Open({"test", width, height, true});
        for (bool perspective : {false, true}) {
            camera->perspective = perspective;
            camera->size = 330;
            // A perspective camera has to stand back from the plane of the scene, and the middle
            // of the window must still meet the point it looks at.
            camera->transform->SetPosition({568, 320, perspective ? -500.0f : 0});
            camera->transform->SetLocalRotation(perspective ? 0 : 30);
            Vector3 middle = camera->ScreenToWorld({float(width) / 2, float(height) / 2});
            EXPECT_NEAR(middle.x, 568, 0.01f);
            EXPECT_NEAR(middle.y, 320, 0.01f);
            // Points on the borders are used because an error in the scale is zero in the middle
            // and largest there.
            for (Vector2 pixel : {Vector2{0, 0}, Vector2{float(width), 3}, Vector2{7, float(height)}}) {
                Vector2 back = camera->WorldToScreen(camera->ScreenToWorld(pixel));
                EXPECT_NEAR(back.x, pixel.x, 0.01f) << width << perspective;
                EXPECT_NEAR(back.y, pixel.y, 0.01f) << width << perspective;
            }
        }
        // The visible area is checked upright and without perspective: twice the size of 330 is
        // its height, and the width follows the window's shape, 1320 for 40 by 20.
        camera->perspective = false;
        camera->transform->SetLocalRotation(0);
        EXPECT_NEAR(camera->View().height, 660, 0.01f);
        EXPECT_NEAR(camera->View().width, 660.0f * float(width) / float(height), 0.01f);
    }
}

TEST_F(DrawingTest, TextsStandInTheMiddleOfTheirPlace) {
    Screen::Open({"test", 200, 100, true});
    camera->size = 50;
    camera->transform->SetPosition({100, 50});
    auto label = GameObject::Create("label", PutCanvas(camera)->transform)->AddComponent<Label>();
    label->GetRect().SetAnchors({0, 0}, {0, 0});
    // With both anchors in the lower left corner the position counts from there, so the middle of
    // the text is expected at pixel (60, 30).
    label->GetRect().SetAnchoredPosition({60, 30});
    label->fontSize = 40;
    label->SetText("HH");
    auto pixels = SeenBy(*camera, 200, 100);
    // The bounds start turned around, so the first bright pixel sets all four. If nothing is
    // drawn, they stay at 200 and 0, and the checks below fail.
    int left = 200, right = 0, bottom = 100, top = 0;
    for (int i = 0; i < int(pixels.size()); ++i) {
        if ((pixels[size_t(i)] & 255) < 128) continue;
        // Right and top are one past the last bright pixel, which makes top - bottom the height
        // and the halved sum the true middle.
        left = std::min(left, i % 200), right = std::max(right, i % 200 + 1);
        bottom = std::min(bottom, i / 200), top = std::max(top, i / 200 + 1);
    }
    EXPECT_NEAR((left + right) / 2.0, 60, 1);
    EXPECT_NEAR((bottom + top) / 2.0, 30, 1);
    EXPECT_NEAR(top - bottom, 28, 3);
}

TEST_F(DrawingTest, CamerasDrawByDepthAndIntoTextures) {
    camera->background = RED;
    auto second = GameObject::Create("second")->AddComponent<Camera>();
    second->background = GREEN;
    // Each camera fills the whole window with its background, so the colour seen tells which one
    // painted last.
    EXPECT_EQ(Top(), GREEN);
    camera->depth = 1;
    EXPECT_EQ(Top(), RED);
    second->SetEnabled(false);
    second->transform->SetPosition({100, 0, 0});
    second->size = 5;
    // At x = 100 the sprite is outside the first camera's view, which ends at 40. In the second it
    // lies 3 above the middle, in row 8 of 10.
    Put(BLUE, {100, 3});
    const auto picture = second->Render(10, 10);  // also while it is off
    // Rendering into a texture must leave the window as it was.
    EXPECT_EQ(Top(), RED);
    Put(WHITE)->sprite = Sprite::Create(picture, {0, 0, 10, 10}, {0.5f, 0.5f}, 1);
    EXPECT_EQ(At(5, 8), BLUE);
    EXPECT_EQ(At(5, 2), GREEN);
}

TEST_F(DrawingTest, MeshesArePaintedInTheOrderOfTheirIndices) {
    auto mesh = GameObject::Create("mesh")->AddComponent<MeshRenderer>();
    // The sprite covers only a part of the texture, but GetTexture gives the whole one, as the
    // comparison below confirms.
    mesh->texture = Sprite::Create(white, {0, 0, 2, 2})->GetTexture();
    auto square = [&](Color color, float side, float z) {
        // Indices count over the whole mesh, so each square adds the number of corners that were
        // there before it.
        int first = int(mesh->corners.size());
        for (Vector2 corner : {Vector2{0, 0}, {side, 0}, {side, side}, {0, side}})
            mesh->corners.push_back({{corner, z}, corner / 10, color});
        for (int index : {0, 1, 2, 0, 2, 3}) mesh->triangles.push_back(first + index);
    };
    square(BLACK, 0, 0);  // collapsed
    square(RED, 10, -5);
    // Green is farther away than red and still wins, because within one mesh the order of the
    // indices decides and not the depth.
    square(GREEN, 10, 5);
    // The mesh has 12 corners. A triangle with an index beyond them must not keep the others from
    // being drawn.
    mesh->triangles.insert(mesh->triangles.end(), {0, 1, 99});  // no such corner
    EXPECT_EQ(mesh->texture, white);
    EXPECT_EQ(Top(), GREEN);
    // The triangles stay while their corners are gone, so now all the indices point nowhere and
    // the mesh has to draw nothing.
    mesh->corners.clear();
    Put(BLUE);
    EXPECT_EQ(Top(), BLUE);
}

TEST_F(DrawingTest, MaterialsGreyAndSwitchLights) {
    // From here on the shared texture is green, whatever its name says.
    white->SetPixels(0, 0, 4, 4, std::vector<uint32_t>(16, 0xff00ff00));
    const auto lamp = Put(WHITE);
    Put(WHITE, {15, 5});
    lamp->material = Material::Gray();
    // The grey is weighted by colour: pure green gives 0.6, where a plain mean of the three parts
    // would give 0.3.
    EXPECT_EQ(Top(), (Color{0.6f, 0.6f, 0.6f, 1}));
    EXPECT_EQ(At(15, 5), GREEN) << "the same texture without the material";

    lamp->material = Material::Create(Material::EBlend::ADDITIVE);
    EXPECT_EQ(Top(), GREEN);
    // With its light off an additive sprite adds nothing, so the black background remains.
    lamp->material->lightOn = 0;
    EXPECT_EQ(Top(), BLACK);
}

TEST_F(DrawingTest, ThePartsOfAMeshShowTheTexturesOfTheirMaterials) {
    const auto sheet = Texture::Create(16, 4);  // red, then blue
    sheet->SetPixels(0, 0, 8, 4, std::vector<uint32_t>(32, 0xff0000ff));
    sheet->SetPixels(8, 0, 8, 4, std::vector<uint32_t>(32, 0xffff0000));
    const auto red = Sprite::Create(sheet, {0, 0, 8, 4}), blue = Sprite::Create(sheet, {8, 0, 8, 4});
    const auto mesh = GameObject::Create("ground")->AddComponent<MeshRenderer>();
    mesh->material = Material::Create(Material::EBlend::NORMAL);
    // Both sprites lie on one sheet, so a single texture serves the two pieces added below, each
    // with its own section of it.
    mesh->material->texture = blue->GetTexture();
    mesh->AddSprite(*blue, {5, 5});
    mesh->AddSprite(*red, {15, 5});

    const auto edge = Material::Create(Material::EBlend::NORMAL);
    // This material names a sprite and not a texture, so texture coordinates count within the
    // sprite's section: 0.75 of 8 columns is column 6, red. Of the sheet's 16 it would be column
    // 12, blue.
    edge->sprite = red;
    for (const Vector3 corner : {Vector3(20, 0, 0), Vector3(40, 0, 0), Vector3(20, 20, 0)})
        mesh->corners.push_back({corner, {0.75f, 0.5f}, {}});  // of the whole sheet this would be blue
    // The two sprites took the corners 0 to 7, so the triangle's own corners are 8 to 10.
    mesh->moreParts.push_back({{8, 9, 10}, edge});
    EXPECT_EQ(Top(), BLUE);
    EXPECT_EQ(At(15, 5), RED);
    EXPECT_EQ(At(25, 5), RED);

    // A new texture on the main material changes the pieces that use it, but not the part with a
    // material of its own.
    mesh->material->texture = white;
    EXPECT_EQ(Top(), WHITE);
    EXPECT_EQ(At(25, 5), RED);
}

TEST_F(DrawingTest, ACameraDrawsIntoItsTargetInEveryFrame) {
    for (const char* driver : {"software", ""}) {
        SCOPED_TRACE(driver);
        // SDL looks at this variable when a renderer is made, so it has to be set before Open. It
        // is removed right after, so that later windows don't inherit it.
        setenv("SDL_RENDER_DRIVER", driver, 1);
        ASSERT_TRUE(Screen::Open({"test", WIDTH, HEIGHT, true}));
        unsetenv("SDL_RENDER_DRIVER");
        const auto lights = GameObject::Create("Lights")->AddComponent<Camera>();
        lights->transform->SetPosition(camera->transform->Position());
        lights->size = camera->size;
        lights->background = BLUE;
        lights->SeeOnly("Light");
        // The target is made only when the camera is about to draw for the first time, so the hook
        // has to run before the camera looks at its target.
        lights->beforeDrawing = [lights] {
            if (!lights->target) lights->target = Texture::CreateTarget(WIDTH / 2, HEIGHT / 2);
        };
        const auto lamp = Put(RED, {6, 6}, lights->transform);
        lamp->SetSortingLayer("Light");
        // This check is also a needed step: its drawing runs the hook, and without it the target
        // used for the sprite below would still be null.
        EXPECT_EQ(Top(), BLACK) << "only its own camera sees the lamp";

        const auto layer = Put(WHITE, {WIDTH / 2, HEIGHT / 2}, lights->transform);
        // Half a pixel per unit spreads the 20 by 10 target over the whole window. The lamp's
        // edges at 4 and 8 fall on whole target pixels, so its colour isn't mixed at the rim.
        layer->sprite = Sprite::Create(lights->target, {0, 0, WIDTH / 2, HEIGHT / 2}, {0.5f, 0.5f}, 0.5f);
        EXPECT_EQ(Top(), RED);
        EXPECT_EQ(At(5, 15), BLUE);
        // The main camera must show the lamp's new place in the same picture, so the target has to
        // be drawn anew before it is used.
        lamp->transform->SetPosition({6, 16});
        EXPECT_EQ(Top(), BLUE);
        EXPECT_EQ(At(5, 15), RED);
        // The lamp and the layer hang below this object and go with it, so the next driver starts
        // with an empty scene.
        GameObject::Destroy(lights->gameObject);
    }
}

TEST_F(DrawingTest, AStillPictureIsPaintedOnce) {
    const auto square = Put(RED);
    const auto hole = PutControl(BLACK, PutCanvas(camera)->transform);
    hole->material = Material::Create(Material::EBlend::CUT_OUT);
    // The first entry changes nothing and covers the first drawing of the window. The others each
    // touch something that a picture depends on, down to one pixel of a texture.
    const std::function<void()> changes[] = {
        [] {},
        [&] {
            square->transform->SetPosition({5.5f, 5});
        },
        [&] { square->color = GREEN; },
        [&] { square->material = Material::Create(Material::EBlend::ADDITIVE); },
        [&] { white->SetPixels(0, 0, 1, 1, {0xff0000ff}); },
        [&] { camera->background = BLUE; },
        [] { Screen::Invalidate(); },
        [&] { square->SetVisible(false); },
    };
    for (const auto& change : changes) {
        change();
        // Draw tells whether it painted. After a change it has to do so once, and the second call
        // has to notice that nothing is new.
        EXPECT_TRUE(Screen::Draw()) << &change - changes;
        EXPECT_FALSE(Screen::Draw()) << &change - changes;
    }
}

// Everything that can lie over each other, moving at random.
TEST_F(DrawingTest, PaintingOnlyWhatChangedLooksLikePaintingAll) {
    constexpr int WIDE = 400, HIGH = 260;
    const auto lights = GameObject::Create("Lights")->AddComponent<Camera>();
    lights->SeeOnly("Light");
    lights->size = 20;
    lights->target = Texture::CreateTarget(40, 40);
    const auto lamp = Put(RED, {}, lights->transform);
    lamp->SetSortingLayer("Light");

    std::vector<Ref<Transform>> moving{lamp->transform};
    // Each sprite made here joins the moving ones. The colour is neither opaque nor white, so a
    // spot that is painted twice or left out changes visibly under any of the blends.
    const auto put = [&](Material::EBlend blend, float side) {
        const auto sprite = Put({0.9f, 0.6f, 0.3f, 0.7f});
        sprite->sprite = Square(side);
        sprite->material = Material::Create(blend);
        moving.push_back(sprite->transform);
        return sprite;
    };
    for (const auto blend : {Material::EBlend::NORMAL, Material::EBlend::ADDITIVE, Material::EBlend::MULTIPLY})
        for (const float side : {9.0f, 30.0f, 70.0f}) put(blend, side);
    // This sprite shows the lights' target, so a move of the lamp changes the window although no
    // sprite of the main camera has moved.
    put(Material::EBlend::NORMAL, 40)->sprite = Sprite::Create(lights->target, {0, 0, 40, 40});
    const auto snow = put(Material::EBlend::NORMAL, 12);
    const auto veil = snow->gameObject->AddComponent<Veil>();

    const auto canvas = PutCanvas(camera);
    const auto window = PutControl({0.1f, 0.1f, 0.3f, 0.6f}, canvas->transform);
    window->gameObject->AddComponent<Mask>();
    const auto place = [&](Transform* parent, Color color) {
        const auto control = PutControl(color, parent);
        // Anchors in the middle of the parent give the control a fixed size and let it move
        // freely; the stretched ones of PutControl would tie it to the left half.
        control->GetRect().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        control->GetRect().SetSize({50, 40});
        moving.push_back(control->transform);
        return control;
    };
    place(window->transform, GREEN);
    place(canvas->transform, {1, 1, 1, 0.4f})->material = Material::Create(Material::EBlend::MULTIPLY);
    const auto hole = place(canvas->transform, {0, 0, 0, 0.8f});
    hole->material = Material::Create(Material::EBlend::CUT_OUT);
    place(canvas->transform, BLUE);
    const auto label = GameObject::Create("label", PutCanvas(nullptr)->transform)->AddComponent<Label>();

    for (const char* driver : {"software", ""}) {
        SCOPED_TRACE(driver);
        setenv("SDL_RENDER_DRIVER", driver, 1);
        OpenWindow(WIDE, HIGH);
        unsetenv("SDL_RENDER_DRIVER");
        // Half the height as size makes a unit a pixel again, and the view reaches from -200 to
        // 200 and from -130 to 130 around the origin.
        camera->size = HIGH / 2;
        camera->transform->SetPosition({});
        for (int frame = 0; frame < 60; ++frame) {
            Time::scene = frame < 20 ? 0 : 10;  // a settled scene is painted in smaller parts
            // One to four objects move in a frame. The same one can be chosen more than once.
            for (int moves = 0; moves <= frame % 4; ++moves) {
                const auto& moved = moving[size_t(Random::Int(0, int(moving.size())))];
                // The lamp's camera sees only 20 units in each direction, while the others may go
                // 150 and so partly leave the window at the top and bottom.
                const float reach = moved == lamp->transform ? 20 : 150;
                moved->SetLocalPosition({Random::Float(-reach, reach), Random::Float(-reach, reach)});
            }
            if (frame % 7 == 0) label->SetText(std::to_string(frame));
            if (frame % 10 == 0) hole->SetEnabled(!hole->IsEnabled());
            if (frame % 15 == 0) veil->SetEnabled(!veil->IsEnabled());
            // Snow and veil change together between the orders 0 and 1, so the two stay equal
            // while their place among the other sprites changes.
            if (frame % 20 == 0) veil->sortingOrder = snow->sortingOrder = 1 - snow->sortingOrder;
            if (frame == 30) camera->background = {0.2f, 0.4f, 0.1f, 1};
            if (frame == 40) white->SetPixels(1, 1, 1, 1, {0xff00ff00});
            Screen::Draw();
            // The picture built up from partial paintings over the frames is compared with a newly
            // taken one. An area that was missed stays in the window, so the comparison is made
            // after each frame and stops at the first difference.
            ASSERT_TRUE(Screen::ShownPicture() == Screen::TakePicture()) << frame;
        }
    }
}

TEST_F(DrawingTest, AWindowOfAnotherShapeGetsBars) {
    struct Case {
        Vector2 window, picture;
    };
    // The picture's shape is kept between 4:3 and 12:5. A window of 960 by 1080 is too tall and
    // gets 960 * 3 / 4 = 720 rows; one of 2000 by 500 is too wide and gets 500 * 2.4 = 1200
    // columns.
    for (const Case& c : {Case{{960, 1080}, {960, 720}},
                          {{1024, 768}, {1024, 768}},
                          {{1136, 640}, {1136, 640}},
                          {{2000, 500}, {1200, 500}}}) {
        ASSERT_TRUE(Screen::Open({"test", int(c.window.x), int(c.window.y), true, true}));
        camera->background = GREEN;
        const auto picture = TakePicture();
        EXPECT_EQ(Vector2(float(picture->Width()), float(picture->Height())), c.picture);
        // The first and last pixels are opposite corners. Both have to show the camera's
        // background, so the bars are not part of the picture.
        EXPECT_EQ(picture->Pixels().front(), 0xff00ff00);
        EXPECT_EQ(picture->Pixels().back(), 0xff00ff00);
    }
}

TEST_F(DrawingTest, ASheetThatWasReadAsideLooksLikeOneThatIsReadWhenItIsShown) {
    const auto shown = Put(WHITE, {WIDTH / 2, HEIGHT / 2});
    shown->transform->SetLocalScale({0.2f, 0.2f, 1});
    // Without a sprite nothing is drawn, which gives a picture to compare with. Otherwise two
    // equally empty pictures would pass the last check.
    shown->sprite = nullptr;
    const auto empty = Screen::TakePicture();
    shown->sprite = Resources::Load<Sprite>("ring");
    // Drawing before the reading has finished would test the other way of loading, the one that
    // follows below.
    ASSERT_TRUE(WaitUntil(Texture::Image::AreAllPrepared));
    Screen::Draw();
    const auto readAside = Screen::TakePicture();
    EXPECT_NE(readAside, empty);

    Screen::Close();
    // The new window has the same size, so the pictures can be compared pixel by pixel. This time
    // nothing waits for the sheet before the picture is taken.
    OpenWindow(WIDTH, HEIGHT);
    EXPECT_EQ(Screen::TakePicture(), readAside);
}

// Large sheets in a window of the design size, which shows each at the size that it was drawn for.
class SheetMemoryTest : public DrawingTest {
protected:
    static constexpr int SIDE = 2048;
    static constexpr size_t MB = 1 << 20;

    SheetMemoryTest() {
        OpenWindow(int(Screen::DESIGN_WIDTH), int(Screen::DESIGN_HEIGHT));
        // Half the window's height as size makes a unit a pixel here too.
        camera->size = Screen::DESIGN_HEIGHT / 2;
    }

    Ref<SpriteRenderer> ShowSheet(float enlarged = 1, bool isSoft = false) {
        // The sheet is encoded once for all calls. Being static, it needs no capture and is still
        // there whenever an image reads its source later.
        static const std::string png = [] {
            const auto sheet = Texture::Create(SIDE, SIDE);
            sheet->SetPixels(0, 0, 64, 64, std::vector<uint32_t>(64 * 64, 0xffffffff));
            return sheet->EncodePng();
        }();
        // Each call makes an image of its own, so the sheets count separately in memory although
        // they share their content.
        const auto image = Texture::Image::FromSource("sheet", [] { return png; });
        image->density = 2;
        image->isSoft = isSoft;
        const auto shown = Put(WHITE);
        // A section of 64 pixels at 2 per unit is 32 units wide, so half the sheet's size is
        // enough. Enlarged twice it fills 64 pixels of the window and needs the full size.
        shown->sprite =
            Resources::Keep(MakeOwned<Sprite>(::Picture{image, {0, 0, 64, 64}, {0.5f, 0.5f}, 2 / enlarged, {}}));
        return shown;
    }

    void DrawFrames(int count) {
        for (int i = 0; i < count; ++i) {
            Frames(1);
            // An upload can take several drawings, so this repeats them within one frame until all
            // images are on the device. Counting frames then doesn't depend on how quickly a sheet
            // is read.
            do Screen::Draw();
            while (!Texture::Image::AreAllOnDevice());
        }
    }
};

TEST_F(SheetMemoryTest, OverTheBudgetRestingSheetsGoAndShownOnesStay) {
    std::vector<Ref<SpriteRenderer>> shown;
    for (int i = 0; i < 7; ++i) shown.push_back(ShowSheet());
    DrawFrames(25);
    const size_t all = Texture::Image::BytesOnDevice();
    // Half of a sheet is 1024 by 1024 pixels of 4 bytes, 4 MB, and smaller copies by halves bring
    // it to about 5.3. Seven sheets make 37, all of them shown and therefore kept although they
    // exceed the budget.
    EXPECT_GT(all, 35 * MB);
    const auto picture = Screen::TakePicture();

    for (const auto& one : shown) one->SetVisible(false);
    DrawFrames(25);
    // Dropping two of the seven leaves about 27 MB. The lower bound makes sure that sheets which
    // still fit are not thrown away as well.
    EXPECT_LE(Texture::Image::BytesOnDevice(), 30 * MB);
    EXPECT_GT(Texture::Image::BytesOnDevice(), 20 * MB);  // no more than needed

    for (const auto& one : shown) one->SetVisible(true);
    DrawFrames(10);
    // The dropped sheets have to come back by themselves, to the same number of bytes and the same
    // picture.
    EXPECT_EQ(Texture::Image::BytesOnDevice(), all);
    EXPECT_EQ(Screen::TakePicture(), picture);
}

TEST_F(SheetMemoryTest, OverTheBudgetASheetThatALoadingHasReadWaitsForItsScene) {
    for (int i = 0; i < 6; ++i) ShowSheet();
    DrawFrames(15);
    const size_t shown = Texture::Image::BytesOnDevice();
    // The shown sheets alone must exceed the budget. Otherwise the next one would have room, and
    // its staying would prove nothing.
    ASSERT_GT(shown, 30 * MB);

    const auto coming = ShowSheet();
    DrawFrames(3);
    coming->SetVisible(false);
    // Prepare marks the difference from the test before: a hidden sheet that was asked for in this
    // way stays for these 20 frames, even over the budget.
    coming->sprite->image->Prepare();
    DrawFrames(20);
    EXPECT_GT(Texture::Image::BytesOnDevice(), shown + 5 * MB);

    Frames(180);  // it was not needed after all
    // The frames before pass without a drawing, so this one is needed for the sheet to be dropped.
    DrawFrames(1);
    EXPECT_LT(Texture::Image::BytesOnDevice(), shown + MB);
}

TEST_F(SheetMemoryTest, AnEnlargedSpriteBringsItsSheetsFullSizeUnlessThatIsSoft) {
    ShowSheet(2, true);
    DrawFrames(30);
    // Being soft, the sheet stays at half size, about 5.3 MB, although it is shown enlarged.
    EXPECT_LT(Texture::Image::BytesOnDevice(), 6 * MB);
    ShowSheet(2, false);
    DrawFrames(30);
    // The full size adds 16 MB to the smaller copies, about 21.3 for this sheet alone.
    EXPECT_GT(Texture::Image::BytesOnDevice(), 21 * MB);
}

TEST_F(SheetMemoryTest, ASmallCopyStandsInUntilALargeOneIsUploaded) {
    // Unlike DrawFrames this draws once and doesn't wait for the uploads, so the states in between
    // can be seen.
    const auto drawFrame = [] {
        Frames(1);
        Screen::Draw();
    };
    drawFrame();
    const auto empty = Screen::ShownPicture();
    ShowSheet();
    drawFrame();  // asks for the sheet
    ASSERT_TRUE(WaitUntil(Texture::Image::AreAllPrepared));
    drawFrame();  // uploads the first slice
    // Less than 1 MB can't be the copy at half size, which takes 4, so the next picture has to
    // come from a smaller one.
    EXPECT_LT(Texture::Image::BytesOnDevice(), MB);
    drawFrame();
    EXPECT_NE(Screen::ShownPicture(), empty);

    DrawFrames(2);
    EXPECT_GT(Texture::Image::BytesOnDevice(), 5 * MB);
    const auto shown = Screen::ShownPicture();
    EXPECT_EQ(shown, Screen::TakePicture());
}

TEST_F(SheetMemoryTest, ASheetWhoseSmallCopiesAreDroppedDuringItsUploadComesAgain) {
    for (int i = 0; i < 6; ++i) ShowSheet();  // more than the budget
    const auto enlarged = ShowSheet(2);
    DrawFrames(19);
    for (int frame = 0; frame < 12; ++frame) {
        Frames(1);
        Screen::Draw();
        // Waiting for the reading, but not for the uploads, makes the frames run alike on slow and
        // fast machines while the upload stays unfinished.
        while (!Texture::Image::AreAllPrepared()) {
        }
        // This acts on the next drawing: the frames 0 to 4 still show the sprite, and from frame 5
        // on its sheet rests while the others keep the budget exceeded.
        enlarged->SetVisible(frame < 4);  // until its full size has begun to come
    }
    enlarged->SetVisible(true);
    DrawFrames(22);
    const auto shown = Screen::ShownPicture();
    EXPECT_EQ(shown, Screen::TakePicture());
}

TEST_F(SheetMemoryTest, OldGlyphsAreFreedAndTextsLookTheSame) {
    const auto label = GameObject::Create("text", PutCanvas(camera)->transform)->AddComponent<Label>();
    label->SetText("Sweet Kitchen");
    const auto showAt = [&](float size) {
        label->fontSize = size;
        // Taking the picture is what makes the glyphs of this size, so the order of the calls
        // decides which glyphs exist when the bytes are counted.
        return Screen::TakePicture();
    };
    const auto first = showAt(30);
    // Ten large sizes fill the memory with glyphs that the label no longer uses once it has moved
    // on to the next size.
    for (int size = 200; size < 210; ++size) showAt(float(size));
    const size_t filled = Texture::Image::BytesOnDevice();
    Resources::UnloadUnused();
    EXPECT_EQ(showAt(30), first);
    // Another size has to look different, which shows that the equality above is not that of two
    // empty pictures.
    EXPECT_NE(showAt(31), first);
    EXPECT_LT(Texture::Image::BytesOnDevice(), filled);
}
