#pragma once

/// Whom the own blows may hurt, to choose from a list under the head panel.
namespace PkModeMenu {
void openClose();
}
