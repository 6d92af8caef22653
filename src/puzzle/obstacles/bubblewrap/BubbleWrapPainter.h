#pragma once

class BubbleWrap;
struct BubbleWrapData;

// Chooses the four quarters of foil under the bubbles of a cell, so that those of a sheet join into one outline.
namespace BubbleWrapPainter {

void Draw(BubbleWrap& wrap, const BubbleWrapData& sheet);

}
