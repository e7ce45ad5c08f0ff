/*
 * Hands out the one shared PlatformAbilities, created through singleton().
 */
#include "gamecore/platform/Abilities.h"

#include "engine/base/Singleton.h"

PlatformAbilities& platformAbilities() { return singleton<PlatformAbilities>(); }
