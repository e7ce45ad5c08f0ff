#pragma once

namespace gameconfig {
/// All tables are read by a thread of its own from here on, so that few are still to read where somebody would notice.
void readAhead();
}  // namespace gameconfig
