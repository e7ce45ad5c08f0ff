#pragma once

/// What stands over the heads of the townspeople around may be another one now: they ask `ElementsManager::rules().npcSign`.
void checkNpcSigns();
