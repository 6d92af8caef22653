#pragma once

class Fields;

namespace ServerStatics {

enum class EBookmarkID { NONE = 0, TARO = 1, PIZZA = 2, QUILLON = 4, BURRITO = 5 };

// Where an event's bookmark stands beside the popup that starts a stage.
struct Bookmark {
    int id = 0;     // an EBookmarkID
    int side = 0;   // 1: on the right; else on the left
    int order = 0;  // in its column

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
