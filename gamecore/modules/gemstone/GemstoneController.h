#pragma once

/// Stones for the realm token, and the trials that win the next one. Nothing in the game leads here yet, so the loading
/// screen doesn't start it: whoever opens it calls init() first.
namespace GemstoneController {
void init();
}
