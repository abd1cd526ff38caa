#pragma once

#include <gtest/gtest.h>

#include <optional>

#include "balance/HeadlessMatch.h"
#include "core/base/Log.h"
#include "refdata/store/RefDataManager.h"
#include "support/SourceFolder.h"

namespace tarnhold::support {

// The game's own design tables, as long as it lives. A logged error fails the test.
class ShippedTables {
public:
    ShippedTables() {
        setLogSink([](LogLevel level, std::string_view text) {
            if (level == LogLevel::error) ADD_FAILURE() << text;
        });
        balance::loadTables(sourceFile("data"));
    }
    ShippedTables(const ShippedTables&) = delete;
    ~ShippedTables() {
        RefDataManager::InstallRefDatas({});
        setLogSink(nullptr);
    }
};

// For suites that only read them: they are loaded once.
class ShippedTablesTest : public testing::Test {
protected:
    static void SetUpTestSuite() { _tables.emplace(); }
    static void TearDownTestSuite() { _tables.reset(); }

private:
    static inline std::optional<ShippedTables> _tables;
};

}  // namespace tarnhold::support
