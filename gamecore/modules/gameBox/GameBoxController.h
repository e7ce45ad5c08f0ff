#pragma once

/// The maker's companion app for Android phones. No button leads to its window yet: whoever opens it finds it whole.
namespace GameBoxController {
bool isInstalled();
/// The phone loads and installs it, and tells when it is there.
void installGameBox();
}  // namespace GameBoxController
