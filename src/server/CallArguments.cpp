/*
 * Writes each kind of argument as text. Even an empty list or JSON value gives a text, so its
 * parameter stays in the request.
 */
#include "server/CallArguments.h"

#include "engine/values/Text.h"

namespace CallArguments {

Number::operator MaybeText() const { return Text::From(value); }
Flag::operator MaybeText() const { return Text::From(value); }
TextList::operator MaybeText() const { return Text::Join(items, ","); }
JsonValue::operator MaybeText() const { return json ? json.Write() : ""; }

}  // namespace CallArguments
