/*
 * Looks up the set-up row with this id; an unknown id gives none.
 */
#include "refdata/store/RefUnitTest.h"

#include "refdata/store/RefDataManager.h"

namespace tarnhold {

Row<RefUnitTest_Config> RefUnitTest_Config::GetConfig(int id) {
    return RefDataManager::GetRefData<RefUnitTest_Config>(id);
}

}  // namespace tarnhold
