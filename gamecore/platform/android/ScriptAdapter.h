#pragma once
#include "gamecore/platform/ios/SdkScriptInterface.h"

/// An older SDK that some stores put into their Android edition beside the publisher's, by which players log in. It
/// speaks as an iPhone's does: it shows its picture first, and the game is told when its player leaves.
namespace ScriptAdapter {
void init();
void doLoginout();
void doPayment(const SdkOrder& order);
void notifyAttrRoleInfo(SdkScriptInterface::Report why);
}  // namespace ScriptAdapter
