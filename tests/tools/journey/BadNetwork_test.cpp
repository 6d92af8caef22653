/*
 * Tries a network that answers, delays, breaks or keeps silent, by the clock of the game. The
 * fixture puts the network into the server's misfortune hook: a request there asks Meet for its
 * fate, and one that is not ANSWERED loses its connection. Meanwhile the test runs frames until
 * the request is done.
 */
#include "tools/journey/BadNetwork.h"

#include "Online.h"
#include "engine/Time.h"
#include "engine/network/HttpRequest.h"

namespace {

class BadNetworks : public Online {
protected:
    BadNetworks() {
        serverOptions.misfortune = [this](const auto&) -> std::optional<Fault> {
            if (network.Meet() == BadNetwork::EFate::ANSWERED) return std::nullopt;
            return Fault{Fault::DROP};
        };
        // Started again with the hook in its options.
        RestartServer();
    }
    ~BadNetworks() override {
        network.Set("ok");  // its server may still hold a request
        gameServer.reset();
    }

    // The seconds until the server has answered, or its connection is gone.
    double SecondsToAnswer(bool& isAnswered) {
        HttpRequest request(gameServer->Address() + "content/", "GET");
        request.Send();
        const double begin = Time::real;
        // The limit is what "silent" reaches, so 100 seconds without an answer is its expected
        // result.
        while (!request.IsDone() && Time::real - begin < 100) {
            network.AwaitAnswers();
            Frames(1);
        }
        isAnswered = request.Status() == 404;  // a broken one has an empty 200
        return Time::real - begin;
    }

    BadNetwork network;
};

TEST_F(BadNetworks, TakeTheirTimeByTheGamesClock) {
    // The second "ok" shows that the network recovers after a silent spell.
    const struct {
        const char* network;
        double seconds;
        bool isAnswered;
    } CASES[] = {{"ok", 0, true}, {"late 30", 30, true}, {"broken", 0, false}, {"silent", 100, false}, {"ok", 0, true}};
    for (const auto& [name, seconds, isAnsweredAtLast] : CASES) {
        SCOPED_TRACE(name);
        ASSERT_TRUE(network.Set(name));
        bool isAnswered = false;
        EXPECT_NEAR(SecondsToAnswer(isAnswered), seconds, 0.2);
        EXPECT_EQ(isAnswered, isAnsweredAtLast);
    }
    HttpRequest next(gameServer->Address() + "content/", "GET");
    next.Send();
    Frames(1);
    EXPECT_TRUE(next.IsDone()) << "on a good network a frame waits for answers by itself";
    // "late" needs a number of seconds, while "silent" takes none.
    for (const char* nonsense : {"", "late", "late x", "silent 3", "slow"})
        EXPECT_FALSE(network.Set(nonsense)) << nonsense;

    ASSERT_TRUE(network.Set("narrow"));
    // A narrow network judges by the path that is asked for.
    EXPECT_EQ(network.Meet("offline/validate/log"), BadNetwork::EFate::BREAKS);
    EXPECT_EQ(network.Meet("message/stat"), BadNetwork::EFate::ANSWERED);
}

}  // namespace
