// samples: build/content/statics/* content/tables/*/*.json
#include "engine/values/Json.h"
#include "Harness.h"

void Read(std::string_view bytes) {
    if (const Json json = Json::Parse(bytes)) {
        const std::string text = json.WriteCompact();
        Demand(Json::Parse(text).WriteCompact() == text, "what was written reads the same");
        for (const Json item : json.Items()) (void)item.AsInt(), (void)item.AsDouble(), (void)item.AsText();
    }
    if (const Json json = Json::FromBinary(bytes)) {
        const std::string binary = json.ToBinary();
        Demand(Json::FromBinary(binary).ToBinary() == binary, "what was written in binary reads the same");
    }
}
