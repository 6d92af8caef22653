/*
 * Checks the bridge to the device's native side against a plugin that can be told to answer,
 * refuse or stay silent. A call goes out as a flat text that names its action, and the answer
 * reaches the callbacks in a later frame. The callbacks append what they get to one string, which
 * Heard returns and empties after two frames, so a test sees both what was answered and in which
 * order.
 */
#include "device/VellicorNativeExtension.h"

#include "Headless.h"
#include "core/platform/NetworkHelper.h"
#include "engine/platform/Device.h"
#include "engine/platform/NativePlugin.h"
#include "engine/values/Text.h"

namespace {

class NativeBridgeTest : public Headless, public Object {
public:
    void OnNetwork(const std::string& status) { heard += status + " "; }

protected:
    ~NativeBridgeTest() override { Device::SetNetworkStatus(std::nullopt); }

    // The callback keeps the key as a bare pointer, so it has to be a literal or something else
    // that outlives the answer.
    auto Complete(const char* key) {
        return [this, key](int status, const Json& result) {
            heard += Text::Format("{0}:{1} ", status, result[key].AsText());
        };
    }
    std::string Heard() {
        Frames(2);
        return std::exchange(heard, "");
    }

    VellicorNativeExtension& native = VellicorNativeExtension::Instance();
    std::string heard;
};

// The first GetLanguage is dropped, not queued: after Initialize two answers arrive, not three.
TEST_F(NativeBridgeTest, NothingWorksBeforeTheStart) {
    native.GetLanguage(Complete("language"));
    EXPECT_FALSE(NetworkHelper::IsOnline());
    EXPECT_EQ(native.CheckPermission("storage"), EPermissionGrantType::NONE);

    native.Initialize("game.MainActivity", Complete("country"));
    native.GetLanguage(Complete("language"));
    EXPECT_EQ(heard, "");
    // Answers come in the order of the calls, and the language has the country attached, as in
    // "0:KR 0:ko_KR ".
    EXPECT_EQ(Heard(), Text::Format("0:{0} 0:{1}_{0} ", Device::Country(), Device::Language()));
    EXPECT_EQ(native.CheckPermission("storage"), EPermissionGrantType::ALREADY_GRANTED);
}

// The silent request "a" still waits when "b" is refused for the same action, and the refusal ends
// both. Request "c" is made inside b's error callback and must get its own answer; if "a" were
// still waiting, it would be heard a second time alongside "c".
TEST_F(NativeBridgeTest, OneAnswerEndsAllWhoWaitForItsAction) {
    native.Initialize("", {});
    NativePlugin::StaySilent("REQUEST_PERMISSION");
    native.RequestPermission("a", Complete("a"), {});
    EXPECT_EQ(Heard(), "");

    NativePlugin::Refuse("REQUEST_PERMISSION", 7, "no");
    native.RequestPermission("b", Complete("b"), [this](int, const std::string& message) {
        heard += message + " ";
        NativePlugin::AnswerWith("REQUEST_PERMISSION", Json::Object().Set("status", -1).Set("c", "again"));
        native.RequestPermission("c", Complete("c"), {});
    });
    EXPECT_EQ(Heard(), "no -1:again ");
}

// Values travel as texts, so true becomes "True". An empty label for okay is replaced with a
// default, and an empty one for cancel is left out.
TEST_F(NativeBridgeTest, CallsAreFlatTexts) {
    native.Initialize("", {});
    native.EnableSecure(true);
    EXPECT_EQ(NativePlugin::LastCall("ENABLE_SECURE_DISPLAY"),
              R"({"action":"ENABLE_SECURE_DISPLAY", "is_enable":"True", "image_file_name":"secure_display.png"})");

    // Button 1 of the answer has to run the cancel callback and not the okay one.
    NativePlugin::AnswerWith("SHOW_ALERT", Json::Object().Set("status", 0).Set("button", 1));
    native.ShowAlert(
        "t", "m", "", "", [this] { heard += "okay"; }, [this] { heard += "cancel"; });
    EXPECT_EQ(NativePlugin::LastCall("SHOW_ALERT"),
              R"({"action":"SHOW_ALERT", "title":"t", "message":"m", "okay":"확인"})");
    EXPECT_EQ(Heard(), "cancel");
}

// Starting twice must not make a change heard twice, and the status that was already there at the
// start is not told as a change.
TEST_F(NativeBridgeTest, EachChangeOfTheNetworkIsToldOnce) {
    Device::SetNetworkStatus("WIFI");
    native.Initialize("", {});
    native.Initialize("", {});
    native.OnChangedNetworkStatus.Add(*this, &NativeBridgeTest::OnNetwork);
    EXPECT_EQ(Heard(), "");
    for (const std::string status : {"NOT_CONNECTED", "WIFI"}) {
        Device::SetNetworkStatus(status);
        EXPECT_EQ(Heard(), status + " ");
    }
}

}  // namespace
