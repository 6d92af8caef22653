#pragma once

// Lives while a template is read. Its objects are only patterns then: a canvas among them must not fit itself to the
// window, since its copies may come to lie inside another canvas.
class TemplateReading {
public:
    TemplateReading() { ++_depth; }
    ~TemplateReading() { --_depth; }
    TemplateReading(const TemplateReading&) = delete;

    static bool IsGoingOn() { return _depth > 0; }

private:
    static inline int _depth = 0;
};
