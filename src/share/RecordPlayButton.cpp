#include "share/RecordPlayButton.h"

#include "engine/interface/Image.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"

COMPONENT(RecordPlayButton);

void RecordPlayButton::Describe(Fields& field) { FIELDS(field, _playButton); }

void RecordPlayButton::Awake() {
    _playButton->SetEnabled(false);
    MessageBroker::Subscribe<MessageEnable>(*this,
                                            [this](const auto& message) { _playButton->SetEnabled(message.Enable); });
}
