#pragma once

/// Gathering what lies about: going there, a bar that fills, and the server's word that it is ours.
namespace Collecting {
void init();
/// The nearest thing of this kind on the map.
void send_Collect(int typeId);
}  // namespace Collecting
