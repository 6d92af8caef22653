/*
 * Builds a fresh game around each test and steps it by hand. The constructor points the game at
 * new folders before it resets the engine, then fixes the random numbers and the date. Waits and
 * touches all come down to Frames. The destructor clears shared state first and judges the
 * recorded log last, so errors logged while the game shuts down count as well.
 */
#include "Headless.h"

#include <algorithm>
#include <cstdlib>

#include "data/statics/LocaleUrl.h"
#include "engine/DrivenDate.h"
#include "engine/Input.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/TextureImage.h"
#include "engine/files/Files.h"
#include "engine/files/MissingContent.h"
#include "engine/platform/Device.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "ui/popup/FinalButton.h"

static const std::vector<std::string>& NotMadeYet() {
    static const auto names = [] {
        auto lines = Text::Split(Files::Read("tests/not_made_yet.txt").value_or(""), "\n");
        // Names are looked for as parts of a log line, and an empty one is part of every line, so
        // a blank left in would excuse all missing content.
        std::erase_if(lines, [](const std::string& line) { return line.empty() || line[0] == '#'; });
        return lines;
    }();
    return names;
}

Headless::Headless() {
    static int count = 0;  // the game remembers what it has read from a path
    const auto* test = testing::UnitTest::GetInstance()->current_test_info();
    const std::string folder = Text::Format("{0}{1}-{2}", testing::TempDir(), ++count, Files::SafeName(test->name()));
    // The count starts at 1 again in each run, so an earlier run may have left the same folder
    // behind.
    Files::RemoveFolder(folder);
    Files::UseSaveFolder(folder + "/save");
    Files::UseTemporaryFolder(folder + "/temporary");
    Engine::Reset();
    Random::Seed(1);
    DrivenDate::Start(DrivenDate::UsualStart());
}

Headless::~Headless() {
    Engine::Reset();
    Screen::Close();
    ServerStatics::LocaleUrl::s_locale = Json();
    DrivenDate::Stop();
    Device::SetNetworkStatus(std::nullopt);
    for (const Log::Line& line : _log.Lines()) {
        const auto isNamed = [&](const std::string& part) { return Text::Contains(line.text, part); };
        // One expected part excuses every line that contains it, of whatever level and however
        // often it came.
        if (std::ranges::any_of(_expected, isNamed)) continue;
        if (line.level != ELog::LOG && line.level != ELog::WARNING)
            ADD_FAILURE() << "An error that the test did not expect: " << line.text;
        else if (line.text.starts_with(MissingContent::WARNING) && std::ranges::none_of(_mayBeMissing, isNamed) &&
                 std::ranges::none_of(NotMadeYet(), isNamed))
            ADD_FAILURE() << line.text;
    }
}

void Headless::Frames(int count, double seconds) {
    for (int i = 0; i < count; ++i) Engine::Frame(seconds, true);
}

// The half rounds to the nearest frame: 0.5 seconds give 30.5, cut to 30, even if the division
// lands slightly below 30. Less than half a frame runs none.
void Headless::Wait(double seconds) { Frames(int(seconds / FRAME + 0.5)); }

bool Headless::WaitUntil(const std::function<bool()>& condition, double longestSeconds) {
    for (double waited = 0; !condition(); waited += FRAME) {
        if (waited >= longestSeconds) return false;
        Frames(1);
    }
    return true;
}

void Headless::Tap(Vector2 point) {
    while (!FinalButton::IsReadAt(point)) Frames(1);
    TapAtOnce(point);
}

void Headless::TapAtOnce(Vector2 point) {
    Input::Press(point);
    Input::Release();
    Frames(2);
}

void Headless::Drag(Vector2 from, Vector2 to, int frames) {
    Input::Press(from);
    Frames(1);
    for (int i = 1; i <= frames; ++i) {
        // With 5 frames from x 0 to x 100 the hand is at 20, 40, 60, 80 and 100. Without the casts
        // the integer division would give 0 up to the last step.
        Input::MoveTo(from + (to - from) * (float(i) / float(frames)));
        Frames(1);
    }
    Input::Release();
    Frames(1);
}

Vector2 Headless::WindowPoint(Vector3 world) { return Camera::Main()->WorldToScreen(world); }

void Headless::OpenWindow(int width, int height) {
    ASSERT_TRUE(Screen::Open({"test", width, height, true}));
    Texture::Image::PrepareNone();  // a sheet is decoded when a picture shows it
}

bool Headless::WantsPictures() { return std::getenv("PICTURES"); }

void Headless::Picture(std::string_view name) {
    if (WantsPictures()) Screen::SavePicture(Text::Format("{0}/{1}.png", std::getenv("PICTURES"), name));
}

Ref<Texture> Headless::TakePicture() {
    const auto pixels = Screen::TakePicture();
    if (pixels.empty()) return ADD_FAILURE() << "There is no window", nullptr;
    const auto picture = Texture::Create(Screen::Width(), Screen::Height());
    picture->SetPixels(0, 0, Screen::Width(), Screen::Height(), pixels);
    return picture;
}

void Headless::ExpectLog(ELog level, std::string_view part) {
    // Only lines written so far are searched, so this has to be called after the error has
    // happened.
    EXPECT_TRUE(_log.Has(level, part)) << "\"" << part << "\" is not among these lines:\n" << _log.Text();
    _expected.emplace_back(part);
}

void Headless::AllowMissing(std::string_view name) { _mayBeMissing.emplace_back(name); }

void Headless::UseTexts(std::string_view language) {
    // The locale is shared by the whole process, which is why the destructor empties it again.
    ServerStatics::LocaleUrl::s_locale =
        Json::Parse(Files::ReadContent("statics/" + std::string(language), {".json"}).value());
}
