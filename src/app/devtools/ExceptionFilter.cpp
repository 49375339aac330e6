#include "app/devtools/ExceptionFilter.h"

#include <dlfcn.h>

#include <stdexcept>

void ExceptionFilter::SetUpUnhandledExceptionFilter() {
  void* library = dlopen("libExceptionFilter.so", RTLD_NOW);
  void* function = library ? dlsym(library, "SetUpUnhandledExceptionFilter") : nullptr;
  if (!function) throw std::runtime_error(dlerror());
  reinterpret_cast<void (*)()>(function)();
}
