#pragma once

// What the developers' scenes do of a start, without the title and its popups.
namespace QuickStart {

// By the buttons of these scenes: 0 to 3 are the kinds of server, 4 to 7 their global twins. The address follows the
// kind, but only once the stage tester has been open in this run. The settings name no global servers, so twins reach
// the same one.
void ChooseServer(int button);

void LoadSounds();

}  // namespace QuickStart
