#pragma once

/// What other features ask of the dungeons. What happens inside is told by events: DungeonEvents.h.
namespace DungeonController {
void requestInfoFBEnterNum();  // entries left of every dungeon; UPDATE_COPY_REMAIN_NUM follows
void requestEnterFB(int mapId);
void requestBuyEntry(int mapId);  // one more today
void requestSweep(int mapId);     // cleared at once; M_COPY_SWEEP_TOC follows
void requestSweepReward(int mapId, bool isMultiple);
void offerSweepReward();        // asks about the oldest sweep that is not rewarded yet, if there is one
void endSweep(int mapId);       // it is, or will never be: the next one
bool isSweepInDoubt();          // the oldest one may have been rewarded before the line broke
void requestReward(int times);  // of the dungeon the player is in
void requestQuitFB();           // leaves the current map by its kind, at once
void requestGuajiNumInfo();     // players on the idle maps
void m_dabao_fb_boss_tos();     // bosses of the current maps; M_DABAO_FB_BOSS_TOC follows
}  // namespace DungeonController
