/*
 * Writes the guide's pictures into the given folder; exits with 1 on an exception, 2 on wrong
 * usage.
 */
#include <cstdio>
#include <exception>

#include "localserver/world/guide/Guide.h"

int main(int count, char** arguments) {
  if (count != 2) {
    std::fputs("guide FOLDER\n", stderr);
    return 2;
  }
  try {
    Local::DrawGuidePictures(arguments[1]);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
