#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include "cmake/pch/game.h"
#include "tests/support/GameTest.h"
