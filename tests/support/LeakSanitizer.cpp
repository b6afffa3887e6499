// Leaks in other people's libraries, which the check ignores: fontconfig keeps its configuration until the program ends, and
// libvorbis does not free the beginning of a header that is cut off.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\nleak:libvorbis"; }
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }

// Keeps the check from guessing where loaded libraries have their thread-local memory: with some lengths of paths the guess is
// wrong, and the check crashes after the last test. It finds that memory without guessing, too.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }

#ifdef __SANITIZE_ADDRESS__
// Keeps drivers loaded, because the check would report the memory of unloaded ones as lost.
extern "C" int dlclose(void*) { return 0; }
#endif
