#pragma once

#include <functional>

// Adverts that reward the player. Here none is ever there to be shown.
namespace Adverts {

enum class EKind { VIDEO, PAGE };

void Load(EKind kind, std::function<void(bool loaded)> done);
bool IsLoaded(EKind kind);
void Show(EKind kind, std::function<void(bool rewarded)> done);

}  // namespace Adverts
