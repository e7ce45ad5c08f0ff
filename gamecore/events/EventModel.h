#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/base/Scope.h"
#include "engine/base/Signal.h"
#include "gamecore/events/Goal.h"

/// A place in a ranking.
struct Ranked {
    int place = 0;  // from 1
    int64_t role = 0;
    std::string name;
    int64_t value = 0;
};

/// What the server said of one page. Times in server seconds; 0: it says nothing about them.
struct EventRecord {
    std::vector<Goal> goals;
    int64_t start = 0, end = 0;
    int64_t total = 0;              // what he has recharged, spent … since the event began
    std::vector<Ranked> ranking{};  // where the page has one; stays when a later answer is without
    bool isKnown = false;
};

/// The end of what goes on for so many seconds more: without any left it is over, not unknown.
int64_t endIn(int64_t secondsLeft);

/// What the server said last, for all pages of an event. Its room says how to ask and how to claim, and translates the
/// answers; odd numbers of states end there. Another role finds it empty.
class EventModel {
public:
    virtual ~EventModel() = default;
    virtual void ask(int type) = 0;
    virtual void claim(int type, int id) = 0;
    /// At every login and midnight these are asked: for the red dots, where the server doesn't send a list of them.
    virtual std::vector<int> asksAtLogin() const { return {}; }

    /// Whether there is anything to see today: else it has no button, whatever the server switches on.
    virtual bool isOn() const { return true; }

    /// Where the feature starts: its button of the main screen gets the red dot and the time that is left.
    void start(std::string button);

    void told(int type, EventRecord record);
    void ranked(int type, std::vector<Ranked> ranking);  // where that comes by itself
    void claimed(int type) { ask(type); }          // it was granted: the row and the dots follow the server's answer
    void setReady(const std::vector<int>& types);  // the server lists where something waits: there, and nowhere else
    void setReady(int type, bool is);              // a dot with a reason of its own
    void tabsMayChange() { tabs(); }               // the server opened or closed some

    const EventRecord& get(int type) const;  // an empty one before the first answer
    bool isReady(int type) const;
    bool hasReady() const;
    virtual int64_t getEnd() const;  // until when its button counts down

    Signal<int> changed;  // the answer about a type
    Signal<> dots, tabs;

private:
    void belongTo(int64_t role);
    void readyChanged();

    std::string button_;
    std::map<int, EventRecord> records_;
    std::map<int, bool> ready_;
    int64_t whose_ = 0;
    bool wasOn_ = false;
    Scope scope_;
};
