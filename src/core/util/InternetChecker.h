#pragma once

namespace Quillmont::Core {

/// The one answer to whether the game may use the network now.
class InternetChecker {
public:
    static bool IsConnectionAvailable();

    /// Off simulates being offline everywhere, until the program ends.
    static bool DebugInternetIsOn() { return _debugInternetIsOn; }
    static void SetDebugInternetIsOn(bool on) { _debugInternetIsOn = on; }
    static void ToggleDebugInternetConnection() { _debugInternetIsOn = !_debugInternetIsOn; }

private:
    inline static bool _debugInternetIsOn = true;
};

} // namespace Quillmont::Core
