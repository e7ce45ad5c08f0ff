/*
 * Hands out the two shared native objects through singleton.
 */
#include "gamecore/manager/Native.h"

#include "engine/base/Singleton.h"

vuzivu::MessageDispatcher& msd() { return singleton<vuzivu::MessageDispatcher>(); }
vuzivu::MCAstar& astar() { return singleton<vuzivu::MCAstar>(); }
