#include "puzzle/cycle/MaxBlockController.h"

void MaxBlockController::Init() {}
void MaxBlockController::Clear() {}
int MaxBlockController::GetBlockType(int /*plantIndex*/) { return 0; }
