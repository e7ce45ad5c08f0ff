#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "vuzivu/Http.h"

/// The web pages of this edition.
namespace Endpoint {
using Values = std::vector<std::pair<std::string_view, std::string>>;

/// Where all pages lie: the address that the app was built with, until an update page answered elsewhere.
void setDomain(std::string address);
/// The address of a page ("/notice.php") with its values escaped.
std::string address(std::string_view page, const Values& values);
/// Which edition and store the pages answer for; developers see their own servers.
Values edition();
/// "android", "ios" or "all".
std::string deviceKind();
/// Whether this edition is a developer's: it enters servers that are closed to players.
bool isDeveloper();
/// Looks this device up among the developers'; the setting "nodevice" = "nodevice" hides it.
void detectDevelopDevice();

/// The answer comes on the game thread.
void fetch(const std::string& url, vuzivu::Http::Done done);

/// The pages write some signs as &lt; and the like.
std::string unescapedHtml(std::string text);
/// Numbers joined by dots and nothing else: safe inside an address.
bool isVersion(std::string_view text);
}  // namespace Endpoint

/// What this device tells about itself when it logs in.
namespace Device {
const std::string& facNo();  // 32 hexadecimal digits, drawn once for this device
std::string model();
std::string system();
}  // namespace Device
