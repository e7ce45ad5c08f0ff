#include "engine/drive/Monkey.h"

#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstring>
#include <random>

#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/base/Singleton.h"
#include "engine/drive/Look.h"
#include "engine/input/Keys.h"
#include "engine/input/Touch.h"
#include "engine/node/Node.h"

extern "C" void __sanitizer_set_death_callback(void (*)()) __attribute__((weak));

namespace {

constexpr int kFinger = 91, kThumb = 92;

struct Gesture {
    const char* name;
    int share;   // of a hundred
    int finger;  // 0: a key
    int times;
    double held;
    float way;
};
constexpr Gesture kGestures[] = {{"tap", 54, kFinger, 1, 0.05, 0},
                                 {"double tap", 12, kFinger, 2, 0.05, 0},
                                 {"drag", 16, kFinger, 1, 0.3, 300},
                                 {"long press", 9, kFinger, 1, 0.8, 0},
                                 {"other thumb", 6, kThumb, 1, 0, 0},  // rests there until it comes down elsewhere
                                 {"Back", 3, 0, 1, 0, 0}};

/// What was done last, where it can be read while the process dies.
char done[10][160];
unsigned doneCount = 0;

void tellDone() {
    const auto say = [](const char* text) { return write(STDERR_FILENO, text, std::strlen(text)); };
    say("the monkey's last actions:\n");
    for (unsigned i = doneCount < std::size(done) ? 0 : doneCount - std::size(done); i < doneCount; ++i)
        say(done[i % std::size(done)]);
}

void tellWhenDying() {
    if (__sanitizer_set_death_callback) __sanitizer_set_death_callback(tellDone);
    for (const int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT}) {
        struct sigaction now {};
        sigaction(signal, nullptr, &now);
        if (now.sa_handler != SIG_DFL) continue;  // a sanitizer's
        now.sa_handler = [](int which) { tellDone(), std::raise(which); };
        now.sa_flags = int(SA_RESETHAND);
        sigaction(signal, &now, nullptr);
    }
}

/// What it does at the moment, in Clock seconds.
struct Hand {
    ~Hand() {
        if (busy) tellDone();  // the game was left
    }
    std::mt19937 dice;
    double until = 0, next = 0, pressed = 0;
    const Gesture* gesture = nullptr;
    int times = 0;  // still to do
    bool busy = false;
    Vec2 from, way;

    float fraction() { return float(dice()) / float(std::mt19937::max()); }
    void choose();
};

void collect(const Node& from, std::vector<const Node*>& out) {
    if (!from.isVisible()) return;
    if (from.getTouch()) out.push_back(&from);
    for (const Node* child : from.getDrawingOrder()) collect(*child, out);
}

void Hand::choose() {
    // always as many dice, whatever is on the screen
    int share = int(dice() % 100);
    const bool aims = dice() % 8 != 0;
    const float which = fraction(), x = fraction(), y = fraction(), angle = fraction() * 6.2832f, length = fraction();
    gesture = kGestures;
    while (share >= gesture->share) share -= gesture++->share;
    times = gesture->times;

    Rect box{0, 0, Screen::size().width, Screen::size().height};
    std::vector<const Node*> takers;
    if (aims) collect(Screen::root(), takers);
    std::erase_if(takers, [](const Node* n) {
        const Rect seen = Drive::visibleBox(*n);
        return seen.width <= 0 || seen.height <= 0 || Drive::coverOf(*n, Touches::topAt(seen.center()));
    });
    if (!takers.empty())
        box = Drive::visibleBox(*takers[std::min(size_t(which * float(takers.size())), takers.size() - 1)]);
    from = {box.x + box.width * x, box.y + box.height * y};
    way = Vec2{std::cos(angle), std::sin(angle)} * (gesture->way * length);
}

}  // namespace

Drive::Answer Drive::monkey(Step& s) {
    Hand& hand = singleton<Hand>();
    const double now = Clock::seconds();
    if (s.stage == 0) {
        hand.dice.seed(uint32_t(s.number(2, 1)));
        hand.until = now + s.number(1, 10);
        hand.busy = true;
        tellWhenDying();
        s.stage = 1;
    }
    if (hand.pressed > 0) {
        const double moved = (now - hand.pressed) / hand.gesture->held;
        const Vec2 at = hand.from + hand.way * float(std::min(moved, 1.0));
        Touches::move(kFinger, at);
        if (moved < 1) return Answer::NotYet;
        Touches::up(kFinger, at);
        hand.pressed = 0;
        static constexpr const char* kKeys[] = {"1", "0", "-", "x", "好", " ", "<", "#"};
        if (TextInput::isActive()) TextInput::insert(kKeys[hand.dice() % std::size(kKeys)]);
        hand.next = now + (hand.times > 0 ? 0.08 : 0.4 * hand.fraction());
    }
    if (now < hand.next) return Answer::NotYet;
    if (hand.times == 0) {
        if (now >= hand.until) {
            Touches::up(kThumb, hand.from);
            hand.busy = false;
            return Answer::Done;
        }
        hand.choose();
        const Node* hit = Touches::topAt(hand.from);
        std::snprintf(done[doneCount++ % std::size(done)], sizeof *done, "%7.2f %s %.0f %.0f %s\n", now,
                      hand.gesture->name, hand.from.x, hand.from.y, hit ? nameOf(*hit).c_str() : "");
    }
    --hand.times;
    const int finger = hand.gesture->finger;
    if (!finger) return Keys::release(kKeyBack), Answer::NotYet;
    if (!Touches::isTooSoon(hand.from)) Touches::down(finger, hand.from);
    if (finger == kFinger) hand.pressed = now;
    // who takes a press is known only now
    const Node* taker = Touches::holder(finger);
    for (size_t i = 3; taker && i < s.words.size(); ++i)
        if (const Node* left = find(s.words[i]); left && taker->isInside(*left)) {
            Touches::cancelAll();
            hand.pressed = hand.times = 0;
            break;
        }
    return Answer::NotYet;
}
