#pragma once
#include <string_view>

/// What the guide knows of some quests: which control of which window its arrow points at while the quest is under way,
/// and what opens by itself when the quest is accepted or handed in.
struct GuideRow {
    int id;
    std::string_view viewname = {};   // the window's class
    std::string_view objecttag = {};  // the control's node name in it; kTarget: the quest's own target, as a number
    const char* text = "点击这里";
    int guide_type = 0;              // where its bubble stands (GuideTip::Dir); 0: by the place on the screen
    std::string_view onAccept = {};  // a window's event, opened with `param`; kDominate: an arrow at that button
    std::string_view onCommit = {};  // the same; kNothing: the player chooses his next way himself
    int param = 0;                   // the tab or entry to show

    static constexpr std::string_view kTarget = "taskTarget", kDominate = "domiante", kNothing = "-";
};

namespace GuideConfig {
const GuideRow* find(int missionId);
/// The entry that the quests of a townsperson's function ask for ("177" daily, "244" material instances); 0: none.
int paramOfNpc(std::string_view npcFunction);
/// The same for a window, while its quest is under way.
int getMissionParam(std::string_view viewName);
/// A quest that the guide knows is under way.
bool isInGuideMission();
/// The main quest is a stage of the war god.
bool isMissionInZhuShenZhan();
}  // namespace GuideConfig
