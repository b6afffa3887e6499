// What the leak check has to know about other people's libraries: fontconfig keeps its configuration until the program
// ends, and libvorbis loses the beginning of a header that is cut off.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\nleak:libvorbis"; }
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }

#ifdef __SANITIZE_ADDRESS__
// Drivers stay loaded: the check would take what they still hold for lost.
extern "C" int dlclose(void*) { return 0; }
#endif
