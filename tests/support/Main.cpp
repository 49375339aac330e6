#include <gmock/gmock.h>

#include "engine/core/Allocator.h"
#include "engine/core/Singletons.h"

#if __has_feature(thread_sanitizer)
// What isn't built for the thread sanitizer looks like a race: the C library reading the time zone under a
// lock of its own, the software driver, and the libraries for sound and films with threads of their own.
extern "C" const char* __tsan_default_suppressions() {
  return "race:tzset_internal\nrace:swrast_dri.so\nrace:libgallium\n"
         "race:libpulse\nrace:libavcodec.so\nrace:libavutil.so\n";
}
#endif

#if __has_feature(address_sanitizer)
// Graphics drivers keep some memory to the end, and so does the bus that SDL finds beside a display. They
// stay loaded, so that this can be told from our own.
extern "C" int dlclose(void*) {
  return 0;
}
extern "C" const char* __lsan_default_suppressions() {
  return "leak:_dri.so\nleak:libgallium\nleak:libEGL_mesa\nleak:libvulkan\nleak:libdbus-1.so\n";
}
// What the sanitizer notes about the thread variables of such libraries is wrong now and then; its search for
// leaks crashed on it.
extern "C" const char* __asan_default_options() {
  return "intercept_tls_get_addr=0";
}
#endif

// No test finds the managers of another, even when it runs without an App.
struct EndSingletons : testing::EmptyTestEventListener {
  void OnTestEnd(const testing::TestInfo&) override { engine::Singletons::EndApp(); }
};

int main(int argc, char** argv) {
  engine::ConfigureAllocator();
  testing::InitGoogleMock(&argc, argv);
  testing::UnitTest::GetInstance()->listeners().Append(new EndSingletons);
  return RUN_ALL_TESTS();
}
