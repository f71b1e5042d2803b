/*
 * Draws all news pictures into the folder given as the one argument; exits with 2 without it, 1 on
 * exceptions.
 */
#include <cstdio>
#include <exception>

#include "localserver/news/pictures/NewsPictures.h"

int main(int count, char** arguments) {
  if (count != 2) {
    std::fputs("newspictures PICTURES\n", stderr);
    return 2;
  }
  try {
    Local::DrawNewsPictures(arguments[1]);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
