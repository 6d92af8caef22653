#pragma once

class Transform;

// The goals of the present stage side by side, each with how far the player got.
namespace GoalRow {

void Fill(Transform& row);

}
