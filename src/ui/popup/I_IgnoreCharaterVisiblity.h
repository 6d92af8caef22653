#pragma once

// Marks a popup behind which the characters and decorations of the world map stay in view.
class I_IgnoreCharaterVisiblity {};
