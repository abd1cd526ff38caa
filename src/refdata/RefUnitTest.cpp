/*
 * Looks up a unit test config row by id through RefDataManager.
 */
#include "refdata/RefUnitTest.h"

#include "refdata/RefDataManager.h"

namespace tarnhold {

Row<RefUnitTest_Config> RefUnitTest_Config::GetConfig(int id) {
    return RefDataManager::GetRefData<RefUnitTest_Config>(id);
}

}  // namespace tarnhold
