#pragma once

// For developers who have the native library "ExceptionFilter". Nothing in the client uses it.
struct ExceptionFilter {
  // Calls the library's function of that name. Throws where there is none.
  static void SetUpUnhandledExceptionFilter();
};
