#pragma once
#include <string>

/// The publisher's update page, with a key of its own for each run, and what can be loaded from there. `mode` is what a
/// client finds: "none", "good" (another login picture), "slow" (the same, and much more), "forged" (signed by somebody
/// else), "broken" (another archive than announced), "older", "newapp".
namespace UpdatePage {
bool isMode(const std::string& mode);
std::string publicKey();
/// The body; empty: there is no such page.
std::string page(const std::string& path, const std::string& mode, const std::string& assets);
}  // namespace UpdatePage
