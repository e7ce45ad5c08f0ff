#pragma once

/// Opens and closes the bag's windows on their events.
namespace BagWindows {
void init();
}
