#pragma once

#include <functional>
#include <string>

// Why the last call to the game server has failed, and how the player reads of it.
namespace ServerFailure {

// It was not refused: it was never sent, or nobody knows whether it was carried out.
bool IsAnswerLost();
inline constexpr const char* WIPED = "0";  // the code that an error gets when the next upload is prepared

// The server's own words are for developers, unless they are the key of a text that the game has.
std::string Text();
void Alert(std::function<void()> onRead = {}, const std::string& title = {});
void AlertOfRefusal();  // above the loading layer; of a lost answer the player has read already

}  // namespace ServerFailure
