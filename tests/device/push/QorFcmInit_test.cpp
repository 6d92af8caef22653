#include "device/push/QorFcmInit.h"

#include <gmock/gmock.h>

#include <algorithm>

#include "FromTitle.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "device/Heard.h"
#include "device/push/VellicorFcmExtension.h"
#include "engine/Application.h"
#include "engine/platform/Notifications.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using PushService = Headless;

TEST_F(PushService, TheTopicReachesOnlyADeviceThatCanAndWantsToHearIt) {
    using enum QorFcmInit::ESubscribed;
    Heard messages("QorFcmInit::OnReceived a new message from: ");
    const auto hears = [&] {
        QorFcmInit::SubscribeAllUser();
        Notifications::Push("all_aos_dev");
        Frames(1);
        return !messages.Take().empty();
    };
    Notifications::GivePushToken("first");
    QorFcmInit::ConnectFirebaseAction(Analytics::EStatus::UnavailableMissing);
    ExpectLog(ELog::ERROR, "dependencies: UnavailableMissing");
    EXPECT_FALSE(hears());
    EXPECT_EQ(QorFcmInit::Regist(), "");

    QorFcmInit::Prepare();
    Frames(2);
    EXPECT_EQ(QorFcmInit::Regist(), "first");
    EXPECT_TRUE(hears());
    QorFcmInit::SetSubscribedStatus(UNSUBSCRIBED);
    EXPECT_FALSE(hears());
    QorFcmInit::SetSubscribedStatus(SUBSCRIBED);
    EXPECT_TRUE(hears());
}

TEST_F(PushService, ThePluginAnswersTheLastQuestionOnce) {
    auto& plugin = QorFcm::VellicorFcmExtension::Instance();
    std::vector<std::string> answers;
    const auto note = [&](std::string name) {
        return [&, name](const std::string& status, const Json& result) {
            answers.push_back(name + status + result["registration_id"].AsText());
        };
    };
    plugin.GetFcmToken(note("too early"));
    plugin.Initialize(note("init"));
    plugin.GetFcmToken(note("refused"));
    Frames(1);
    Notifications::GivePushToken("T");
    plugin.GetFcmToken(note("replaced"));
    plugin.GetFcmToken(note("token"));
    Frames(1);
    EXPECT_THAT(answers, ElementsAre("init0", "token0T"));
}

using PushFromTitle = FromTitle;

TEST_F(PushFromTitle, ATokenIsSentWhenItIsNewAndRemindersLastWhileThePlayerIsAway) {
    Heard log("");
    for (const auto& [token, sent] : {std::pair("hush-1", 1), {"hush-1", 1}, {"hush-2", 2}}) {
        Launch();
        Notifications::GivePushToken(token);
        ASSERT_TRUE(ComesThrough());
        EXPECT_EQ(std::ranges::count(Paths(), "register/pushtoken"), sent);
    }
    EXPECT_THAT(log.Take(), testing::Not(testing::Contains(testing::HasSubstr("hush"))));
    EXPECT_EQ(QorFcmInit::SubscribedStatus(), QorFcmInit::ESubscribed::SUBSCRIBED);

    ServerModel& model = ServerModel::Instance();
    model.user_attr->heart = 3;
    model.user_attr->heart_last_changed = Text::From(model.serverTime().UnixMilliseconds());
    model.Dispatch(ServerModel::EEventListenerKey::user_attr);
    EXPECT_THAT(Notifications::Planned(), IsEmpty());
    Application::SetFocused(false);
    std::vector<int> ids;
    for (const auto& planned : Notifications::Planned())
        if (planned.id < 1000) ids.push_back(planned.id);  // the others are of events
    EXPECT_THAT(ids, ElementsAre(1, 4, 5, 6, 7, 8, 9, 10, 2));
    Application::SetFocused(true);
    EXPECT_THAT(Notifications::Planned(), IsEmpty());
}

}  // namespace
