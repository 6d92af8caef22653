#pragma once

#include <functional>

// Runs just before the model takes an answer of the server, as long as this lives: the last moment at which the model
// has what it knew before. A refusal is none.
//
//   const BeforeAnswer look([&] { before = ServerModel::Instance().royale_race_info; });
class BeforeAnswer {
public:
    explicit BeforeAnswer(std::function<void()> look);
    ~BeforeAnswer();
    BeforeAnswer(const BeforeAnswer&) = delete;

    static void Look();  // for the model

private:
    std::function<void()> _look;
};
