#include "stage/InGamePassedTimeManager.h"

#include "Headless.h"

// Seconds after which each callback ran, counted from the start of the stage.
class IdleTimes : public Headless {
protected:
    ~IdleTimes() override { manager.Clear(); }

    int Add(float seconds, std::vector<int>& calls) {
        return manager.AddInteractedCallback(seconds, [&calls] {
            calls.push_back(int(InGamePassedTimeManager::it().GetPassedTimeFromStart() + 0.01f));
        });
    }
    void Play(double seconds) {
        for (int i = 0; i < int(seconds * 60 + 0.5); ++i) {
            Frames(1);
            manager.AdvancedTime();
        }
    }

    InGamePassedTimeManager& manager = InGamePassedTimeManager::it();
    std::vector<int> three, five;
};

TEST_F(IdleTimes, CallsComeAgainWhileThePlayerRestsAndSparserAfterEachMove) {
    Add(3, three);
    Add(5, five);
    Play(4);
    EXPECT_TRUE(three.empty()) << "the stage can't be played yet";

    manager.InitStartTime();
    Play(10.5);
    EXPECT_EQ(three, (std::vector<int>{3, 6, 9}));
    EXPECT_EQ(five, (std::vector<int>{5, 10}));

    three.clear();
    manager.ResetInteractedTime();  // at 10.5
    Play(16);
    EXPECT_EQ(three, (std::vector<int>{13, 25}));
}

TEST_F(IdleTimes, DeletedCallbacksAreSilent) {
    std::vector<int> other;
    const int number = Add(3, three);
    Add(3, other);
    manager.InitStartTime();
    manager.DeleteInteractedCallback(number);
    Play(4);
    EXPECT_TRUE(three.empty());
    EXPECT_EQ(other.size(), 1u);

    manager.Clear();
    manager.InitStartTime();
    Play(4);
    EXPECT_EQ(other.size(), 1u);
}
