#pragma once

/// Drinks for the player when his life or magic falls below what the settings say, and flees with a stone when it
/// comes to the worst. Every use takes the ordinary road with all its refusals.
namespace AutoUseMedicalModule {
void init();  // at every entry into the game; runs once
}
