/*
 * Fills the two folders named on its command line, returning 2 on wrong usage and 1 on an
 * exception.
 */
#include <cstdio>
#include <exception>

#include "localserver/world/sideviews/SideView.h"

int main(int count, char** arguments) {
  if (count != 3) {
    std::fputs("sideviews PICTURES SHEETS\n", stderr);
    return 2;
  }
  try {
    Local::DrawMakersLiveries(arguments[1]);
    Local::DrawSheets(arguments[2]);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
