#include "engine/drive/Drive.h"
#include "gamecore/modules/mission/MainUIMissionView.h"

// A step of driven runs: `track WORDS` follows the tracker's row that holds them, wherever the list has scrolled to.

using Drive::Answer;

static Answer track(Drive::Step& step) {
    step.why = "no such row";
    auto* tracker = dynamic_cast<MainUIMissionView*>(Drive::find("MainUIMissionView"));
    for (int i = 1; const TrackerRow* row = tracker ? tracker->getRow(i) : nullptr; ++i) {
        if (row->title.find(step.word(1)) == std::string::npos) continue;
        tracker->choose(i);
        return Answer::Done;
    }
    return step.waitFor(5);
}

[[maybe_unused]] static const bool known = [] {
    Drive::add("track", track);
    return true;
}();
