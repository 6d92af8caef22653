#pragma once

// How far the story of the present world has come. That follows from the missions that are done, so the device needs no
// answer for it. The server is told when it can be reached.
namespace Chapter {

void Open(int area);
void CatchUp();  // to the first chapter with an open mission; also tells the server what it hasn't heard

}  // namespace Chapter
