// No leaks of ours: fontconfig keeps its configuration until the program ends, and libvorbis loses the beginning of a
// header that is cut off.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\nleak:libvorbis"; }
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }
