#pragma once

#include <string>

class Label;

// Breaks a text so that its lines are about equally long, no word stands alone below the others,
// and no number or word of a single letter apart from the one that it belongs to.
// The label has its size already.
void SetBalancedText(Label& label, const std::string& text);

// The same without a break in the text: the label gets narrower around its middle.
void BalanceLines(Label& label);
