#include "puzzle/board/BoardSize.h"

#include "engine/Single.h"

namespace {

void Resize(int rows, int columns) {
    BoardSize::rows = rows;
    BoardSize::columns = columns;
    BoardSize::cells = rows * columns;
}

// The sizes are plain numbers, since every loop over the board reads them.
struct FirstBoardSize {
    const int rows = BoardSize::rows, columns = BoardSize::columns;
    ~FirstBoardSize() { Resize(rows, columns); }
};

}  // namespace

void BoardSize::Set(int rowCount, int columnCount) {
    Single<FirstBoardSize>();
    Resize(rowCount, columnCount);
}
