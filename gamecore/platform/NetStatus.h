#pragma once

/// What a connection costs the player: 1 on Wi-Fi, 2 on his own data. A desktop's line is free.
int get_net_status();
inline bool isOnWifi() { return get_net_status() == 1; }
