// Part of every test program built with sanitizers. What the graphics driver leaves behind is not ours. The leak check
// knows it by its libraries, which must stay loaded.
extern "C" int dlclose(void*) noexcept { return 0; }

extern "C" const char* __lsan_default_suppressions() {
    return "leak:libEGL\nleak:libGLdispatch\nleak:_dri.so\nleak:libLLVM\n";
}
