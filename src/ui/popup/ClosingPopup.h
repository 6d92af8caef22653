#pragma once

// Published when a popup has begun to close: the scene below it shows again. That it has gone is another message
// (PopupMessages.h).
struct MessageClosingPopup {};
