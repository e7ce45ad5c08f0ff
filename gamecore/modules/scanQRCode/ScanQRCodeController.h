#pragma once
#include <string>

/// Who plays on the phone signs in to the web game by scanning the picture that it shows.
namespace ScanQRCodeController {
/// Asks the server for what the scan needs; its answer opens the camera.
void sendQRGetUtl();
/// Debug builds play another edition's web game. Empty: as before.
void setTestPlatform(const std::string& name);
}  // namespace ScanQRCodeController
