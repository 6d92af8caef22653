#pragma once

#include <string>
#include <string_view>

#include "engine/Log.h"

// A file of this folder tries one reader of bytes from outside, which has to bear anything:
//
//   // samples: build/content/art/*.png
//   void Read(std::string_view bytes) { (void)Texture::Decode(bytes); }
//
// Good inputs to begin with are found by the patterns after "samples:". `tools/fuzz NAME` runs it.
void Read(std::string_view bytes);

void Demand(bool isTrue, std::string_view what);  // else the input counts as one that crashes
