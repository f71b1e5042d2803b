/*
 * Adds up malloc's bytes in use, heap and mmap, in millions.
 */
#pragma once

#include <malloc.h>

inline double MegabytesInUse() { return static_cast<double>(mallinfo2().uordblks + mallinfo2().hblkhd) / 1e6; }
