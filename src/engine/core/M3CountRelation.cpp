#include "engine/core/M3CountRelation.h"
#include "base/Text.h"

namespace Quillmont::Match3Core {

std::string M3CountRelation::Text() const { return Base::Format("({0}/{1};{2})", _currentCount, _totalCount, Ratio()); }

} // namespace Quillmont::Match3Core
