#pragma once
#include "base/Json.h"
#include <functional>

namespace Quillmont::Bake {

/// Called for each value that the game does not know or reads as something else, with the place in its record.
using TellMisread = std::function<void(const std::string& library, std::size_t index, const std::string& text)>;

/// The document as the game writes it: every field, in its order.
Base::Json ToGameDocument(const Base::Json& written, const TellMisread& tell);

/// Whether the game would take the document from its server; the log says why not. What it could not load throws.
bool IsGoodForGame(const Base::Json& document);

} // namespace Quillmont::Bake
