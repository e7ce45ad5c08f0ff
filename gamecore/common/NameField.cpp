/*
 * Checks the trimmed text against the name filter, shows every fault and empties the field if
 * there was one.
 */
#include "gamecore/common/NameField.h"

#include "engine/node/EditBox.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/WordFilterManager.h"
#include "gamecore/util/Text.h"

bool isNameGood(EditBox& field) {
    const auto faults = WordFilterManager::faultsOfName(trimmed(field.getString()));
    for (const std::string& fault : faults) NotifyOnScreen::add(fault);
    if (!faults.empty()) field.setString("");
    return faults.empty();
}
