#pragma once
#include <string>

/// For what a player has to type into another app: it goes to the phone's clipboard, and a notice says whether it did.
/// A desktop shows the buttons and does nothing.
namespace CopyText {
bool isPossible();  // old clients have no way to it
void copy(const std::string& text, const char* what = "号码");
}  // namespace CopyText
