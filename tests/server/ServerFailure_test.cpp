#include "server/ServerFailure.h"

#include "data/Tables.h"
#include "locale/ProjectExtensions.h"

namespace {

using Failures = Tables;

TEST_F(Failures, PlayersReadNoneOfTheServersOwnWords) {
    UseTexts("en");
    Table("error_msgs", R"([{"code": 9004, "msg": "E_SERVER_NOT_ALLOWED", "type": 9}])");
    const std::pair<const char*, const char*> cases[] = {
        {R"({"code": "9004", "msg": "no cash in calls/Tube.cpp"})", "E_SERVER_NOT_ALLOWED"},
        {R"({"code": "9004", "msg": "E_USER_BANNED"})", "E_USER_BANNED"},
        {R"({"code": "77", "msg": "duplicate key"})", "E_NETWORK_ERROR"},
        {R"({"code": "77"})", "E_NETWORK_ERROR"},
    };
    for (const auto& [error, text] : cases) {
        State(std::string(R"({"error": )") + error + "}");
        EXPECT_EQ(ServerFailure::Text(), ProjectExtensions::Locale(text)) << error;
        EXPECT_FALSE(ServerFailure::IsAnswerLost()) << error;
    }
    State(R"({"error": {"code": "-9999", "msg": "could not connect"}})");
    EXPECT_TRUE(ServerFailure::IsAnswerLost());
}

}  // namespace
