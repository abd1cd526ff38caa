// What every test includes. Compiled once; no source includes this file.
#define GTEST_HAS_PTHREAD 1
#include <gtest/gtest.h>

#include "std.h"
