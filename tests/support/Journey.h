#pragma once

#include <gtest/gtest.h>

#include "robot/Robot.h"

namespace tarnhold::support {

using robot::Account;

// A test that plays the whole game. It must end with nothing logged, no complaint of a server, no lock up, and the
// server's balances.
struct Journey : testing::Test, robot::Robot {
    void TearDown() override {
        if (!HasFailure()) checkAtRest();
        EXPECT_EQ(faults(), std::vector<std::string>());
    }
};

}  // namespace tarnhold::support
