#include "gamecore/GameGlobal.h"

#include "engine/base/Singleton.h"

GameGlobalState& GameGlobal() { return singleton<GameGlobalState>(); }
