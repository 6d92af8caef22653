/*
 * Keeps a short buffer of log lines, which outlasts being switched off, and joins it anew into the
 * label for each line heard.
 */
#include "tools/tester/InGameTesterLogView.h"

#include "engine/Log.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"

COMPONENT(InGameTesterLogView);

void InGameTesterLogView::OnEnable() {
    _listener = Log::Listen(WhileThere(*this, [this](const Log::Line& line) { Add(line.text); }));
}

void InGameTesterLogView::OnDisable() { Log::StopListening(_listener); }

void InGameTesterLogView::Add(const std::string& line) {
    // Cut at the first line break; without one, find gives npos and the whole text stays.
    _lines.push_back(line.substr(0, line.find('\n')));
    // The 15th line pushes out the oldest.
    if (_lines.size() > LINE_COUNT) _lines.erase(_lines.begin());
    std::string text;
    for (const std::string& shown : _lines) text += shown + "\n";
    GetComponent<Label>()->SetText(text);
}
