#pragma once

// How large the board of the current stage is. There is one at a time; the stage reader sets all three together.
struct BoardSize {
    static inline int rows = 9;
    static inline int columns = 11;
    static inline int cells = 99;

    static void Set(int rowCount, int columnCount);  // until Engine::Reset
};
