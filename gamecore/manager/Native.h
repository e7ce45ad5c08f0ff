#pragma once
#include "vuzivu/MCAstar.h"
#include "vuzivu/MessageDispatcher.h"

/// The native side, one of each for the client's life.
vuzivu::MessageDispatcher& msd();  // game server, web, device
vuzivu::MCAstar& astar();          // path search on the current map
