#pragma once

// How an attempt at a stage ended.
enum class EMissionResult { NONE = -1, FAIL = 0, CLEAR = 1, PLAY_ON = 2, QUIT = 3 };
