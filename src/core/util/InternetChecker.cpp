/*
 * Reports a connection only while the debug switch is on and the platform sees one.
 */
#include "core/util/InternetChecker.h"
#include "platform/net/Reachability.h"

namespace Quillmont::Core {

bool InternetChecker::IsConnectionAvailable() { return _debugInternetIsOn && Platform::Reachability::IsAvailable(); }

} // namespace Quillmont::Core
