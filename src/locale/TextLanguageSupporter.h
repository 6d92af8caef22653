#pragma once

#include <string>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/Math.h"

// Gives a text another size and place in languages that need it.
//
//   TextLanguageSupporter  languages=[{language=Thai  position=0,4  size=240,60  fontSize=22}]
class TextLanguageSupporter : public QORBehaviour {
public:
    void Describe(Fields& field) override;

protected:
    void Awake() override;

private:
    struct LanguageInfo {
        std::string language;  // "Korean"
        Vector2 position, size;
        int fontSize = 0;

        void Describe(Fields& field);
    };
    std::vector<LanguageInfo> _languages;
};
