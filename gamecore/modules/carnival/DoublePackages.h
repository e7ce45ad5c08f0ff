#pragma once

/// Packages that bring twice their gold: once each in the carnival, and on a merged server. The gold page marks them.
namespace DoublePackages {
void start();
void ask();
}  // namespace DoublePackages
