#ifdef __SANITIZE_ADDRESS__

// The leak search of a checked build guesses where libraries keep the data of a thread, and on an unlucky
// address it guesses wrong and ends the program.
//
// Freed memory is kept from new use until 64 MB more are free, and not 256: that takes a quarter more time,
// and what is used too late is used soon. A report names the last 12 callers. What is free stays with the
// program: giving it back to the system every few seconds means asking for it again.
extern "C" const char* __asan_default_options() {
  return "intercept_tls_get_addr=0:quarantine_size_mb=64:malloc_context_size=12:allocator_release_to_os_"
         "interval_ms=-1";
}

// Once in many runs the graphics driver keeps something of its own to the end.
extern "C" const char* __lsan_default_suppressions() { return "leak:swrast_dri.so"; }

#endif
