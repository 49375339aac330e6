#include <gmock/gmock.h>

#ifdef __SANITIZE_THREAD__
// oneTBB isn't built for the thread sanitizer: giving it a task looks like a race.
extern "C" const char* __tsan_default_suppressions() { return "race:enqueue_impl\n"; }
#endif

int main(int argc, char** argv) {
  testing::InitGoogleMock(&argc, argv);
  return RUN_ALL_TESTS();
}
