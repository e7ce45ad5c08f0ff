#include "engine/drive/Drive.h"

#include <poll.h>
#include <unistd.h>

#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <map>
#include <sstream>

#include "engine/app/App.h"
#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/base/Singleton.h"
#include "engine/draw/Renderer.h"
#include "engine/input/Keys.h"
#include "engine/input/Touch.h"
#include "engine/node/Node.h"

namespace Drive {

namespace {

constexpr int kFinger = 90;
constexpr double kPatience = 8;  // seconds for an element to appear

struct Player {
    std::map<std::string, Play, std::less<>> steps;
    std::vector<std::string> lines;  // still to play, the next one last
    bool fromTerminal = false, atEnd = false;
    std::string partial;             // a line that is being typed
    Step step;
    std::string text;
    Scope scope;
};
Player& player() { return singleton<Player>(); }

std::vector<std::string> split(const std::string& line) {
    std::vector<std::string> words;
    bool quoted = false, open = false;
    for (const char c : line) {
        if (c == '"') {
            quoted = !quoted;
            if (!open) words.emplace_back(), open = true;
        } else if (!quoted && (c == ' ' || c == '\t' || c == '\r')) {
            open = false;
        } else {
            if (!open) words.emplace_back(), open = true;
            words.back() += c;
        }
    }
    return words;
}

bool visible(const Node& n) { return n.isVisible() && n.getOpacity() > 0; }

bool isCalled(const Node& n, std::string_view name) {
    return n.getName() == name || n.getText() == name || n.getClassName() == name;
}

/// The count-th node of that name below one, the topmost first: what a player sees is found before what lies behind.
Node* search(const Node& from, std::string_view name, int& count) {
    const auto& children = from.getChildren();
    for (size_t i = children.size(); i > 0; --i) {
        Node& child = *children[i - 1];
        if (!visible(child)) continue;
        if (isCalled(child, name) && --count == 0) return &child;
        if (Node* found = search(child, name, count)) return found;
    }
    return nullptr;
}

void fail(const std::string& why) {
    std::fprintf(stderr, "step failed: %s: %s; on the screen: %s\n", player().text.c_str(), why.c_str(), summary().c_str());
    App::quit(1);
    player().lines.clear();
    player().scope.end();
}

/// An element, once it is there and the finger can reach it.
Answer reach(Step& step, Node*& node) {
    node = find(step.word(1));
    if (node) return Answer::Done;
    step.why = "no " + step.word(1);
    return step.age() < kPatience ? Answer::NotYet : Answer::Failed;
}

void addUsualSteps() {
    add("tap", [](Step& s) {
        Node* node = nullptr;
        if (const Answer a = reach(s, node); a != Answer::Done) return a;
        if (Drive::tap(*node, s.why)) return Answer::Done;
        return s.age() < kPatience ? Answer::NotYet : Answer::Failed;
    });
    add("press", [](Step& s) {
        Node* node = nullptr;
        if (s.words.size() < 4) {
            if (const Answer a = reach(s, node); a != Answer::Done) return a;
            Touches::down(kFinger, node->toScreen()(node->getBox().center()));
            s.words.push_back(std::to_string(Clock::seconds() + s.number(2, 0.5f)));
            return Answer::NotYet;
        }
        if (Clock::seconds() < std::atof(s.words[3].c_str())) return Answer::NotYet;
        node = find(s.word(1));
        Touches::up(kFinger, node ? node->toScreen()(node->getBox().center()) : Vec2{-1, -1});
        return Answer::Done;
    });
    add("drag", [](Step& s) {
        // half a second of moving, as a finger does
        constexpr float kSteps = 20;
        Node* node = nullptr;
        if (s.words.size() < 7) {
            if (const Answer a = reach(s, node); a != Answer::Done) return a;
            const Vec2 at = node->toScreen()(node->getBox().center());
            Touches::down(kFinger, at);
            s.words.resize(4, "0");
            s.words.insert(s.words.end(), {std::to_string(at.x), std::to_string(at.y), "0"});
            return Answer::NotYet;
        }
        const float done = s.number(6) + 1;
        const Vec2 at = Vec2{s.number(4), s.number(5)} + Vec2{s.number(2), s.number(3)} * (std::min(done, kSteps) / kSteps);
        s.words[6] = std::to_string(done);
        Touches::move(kFinger, at);
        // resting at the end: no list is thrown on
        if (done < kSteps + 8) return Answer::NotYet;
        Touches::up(kFinger, at);
        return Answer::Done;
    });
    add("type", [](Step& s) {
        Node* node = nullptr;
        if (const Answer a = reach(s, node); a != Answer::Done) return a;
        if (!TextInput::isActive() && !Drive::tap(*node, s.why)) return s.age() < kPatience ? Answer::NotYet : Answer::Failed;
        if (!TextInput::isActive()) return s.why = "takes no text", Answer::Failed;
        for (int i = 0; i < 64; ++i) TextInput::backspace();
        TextInput::insert(s.word(2));
        TextInput::stop();
        return Answer::Done;
    });
    add("key", [](Step& s) {
        static const std::map<std::string, int> kNames = {{"back", kKeyBack}, {"left", kKeyLeft},   {"right", kKeyRight}, {"up", kKeyUp},
                                                          {"down", kKeyDown}, {"enter", kKeyEnter}, {"c", kKeyC}};
        const auto it = kNames.find(s.word(1));
        if (it == kNames.end()) return s.why = "no such key", Answer::Failed;
        Keys::release(it->second);
        return Answer::Done;
    });
    add("wait", [](Step& s) {
        if (find(s.word(1))) return Answer::Done;
        s.why = "did not appear";
        return s.age() < s.number(2, kPatience) ? Answer::NotYet : Answer::Failed;
    });
    add("gone", [](Step& s) {
        if (!find(s.word(1))) return Answer::Done;
        s.why = "is still there";
        return s.age() < s.number(2, kPatience) ? Answer::NotYet : Answer::Failed;
    });
    add("sleep", [](Step& s) { return s.age() < s.number(1, 1) ? Answer::NotYet : Answer::Done; });
    add("tree", [](Step& s) {
        const Node* from = s.words.size() > 1 ? find(s.word(1)) : &Screen::root();
        if (!from) return s.why = "no " + s.word(1), Answer::Failed;
        std::fputs(tree(*from).c_str(), stdout);
        std::fflush(stdout);
        return Answer::Done;
    });
    add("shot", [](Step& s) {
        if (Renderer::shot(Screen::root(), s.word(1))) return Answer::Done;
        return s.why = "cannot write the picture", Answer::Failed;
    });
    add("quit", [](Step&) {
        App::quit(0);
        return Answer::Done;
    });
}

bool nextLine(std::string& line) {
    Player& p = player();
    if (p.fromTerminal) {
        for (pollfd in{0, POLLIN, 0}; !p.atEnd && p.partial.find('\n') == std::string::npos && poll(&in, 1, 0) > 0;) {
            char buffer[512];
            const ssize_t n = read(0, buffer, sizeof buffer);
            if (n <= 0) p.atEnd = true;
            else p.partial.append(buffer, size_t(n));
        }
        const size_t end = p.partial.find('\n');
        if (end == std::string::npos) {
            if (p.atEnd) App::quit(0);
            return false;
        }
        line = p.partial.substr(0, end);
        p.partial.erase(0, end + 1);
        return true;
    }
    if (p.lines.empty()) return false;
    line = std::move(p.lines.back());
    p.lines.pop_back();
    return true;
}

void playOn() {
    Player& p = player();
    for (int done = 0; done < 20; ++done) {
        if (p.step.words.empty()) {
            if (!nextLine(p.text)) return;
            p.step = {split(p.text), Clock::seconds(), {}};
            if (p.step.words.empty() || p.step.words[0][0] == '#') {
                p.step = {};
                continue;
            }
        }
        const auto it = p.steps.find(p.step.words[0]);
        if (it == p.steps.end()) return fail("no such step");
        const Answer answer = it->second(p.step);
        if (answer == Answer::NotYet) return;
        if (answer == Answer::Failed) return fail(p.step.why);
        p.step = {};
        return;  // what it caused is there in the next frame
    }
}

}  // namespace

double Step::age() const { return Clock::seconds() - started; }
const std::string& Step::word(size_t i) const {
    static const std::string none;
    return i < words.size() ? words[i] : none;
}
float Step::number(size_t i, float otherwise) const { return i < words.size() ? float(std::atof(words[i].c_str())) : otherwise; }

void add(std::string_view name, Play play) { player().steps[std::string(name)] = std::move(play); }

void play(const std::string& file) {
    Player& p = player();
    if (!p.steps.contains("tap")) addUsualSteps();
    p.fromTerminal = file == "-";
    if (!p.fromTerminal) {
        std::ifstream in(file);
        if (!in) {
            std::fprintf(stderr, "no steps in %s\n", file.c_str());
            return App::quit(1);
        }
        for (std::string line; std::getline(in, line);) p.lines.push_back(line);
        p.lines.emplace_back("quit");
        std::reverse(p.lines.begin(), p.lines.end());
    }
    Clock::frames().connect(p.scope, [](float) { playOn(); });
}

Node* find(std::string_view path) {
    Node* at = &Screen::root();
    while (at && !path.empty()) {
        std::string_view name = path.substr(0, path.find('/'));
        path.remove_prefix(std::min(name.size() + 1, path.size()));
        int count = 1;
        if (name.ends_with(']')) {
            const size_t open = name.rfind('[');
            count = std::atoi(std::string(name.substr(open + 1)).c_str());
            name = name.substr(0, open);
        }
        at = search(*at, name, count);
    }
    return at;
}

static void describe(const Node& n, int depth, std::ostringstream& out) {
    if (!visible(n)) return;
    const Rect box = n.toScreen().box(n.getBox());
    const std::string text = n.getText();
    if (!n.getName().empty() || !text.empty() || n.getTouch()) {
        out << std::string(size_t(depth) * 2, ' ') << (n.getName().empty() ? n.getClassName() : n.getName()) << ' '
            << std::lround(box.x) << ' ' << std::lround(box.y) << ' ' << std::lround(box.width) << 'x' << std::lround(box.height);
        if (!text.empty()) out << " \"" << text << '"';
        out << '\n';
        ++depth;
    }
    for (auto& child : n.getChildren()) describe(*child, depth, out);
}
std::string tree(const Node& from) {
    std::ostringstream out;
    describe(from, 0, out);
    return out.str();
}

std::string summary() {
    std::string all;
    for (auto& layer : Screen::root().getChildren())
        for (auto& view : layer->getChildren()) {
            if (!visible(*view)) continue;
            all += (all.empty() ? "" : ", ") + (view->getName().empty() ? view->getClassName() : view->getName());
            if (all.size() > 300) return all + " …";
        }
    return all.empty() ? "nothing" : all;
}

bool tap(Node& node, std::string& why) {
    const Rect screen{0, 0, Screen::size().width, Screen::size().height}, box = node.toScreen().box(node.getBox());
    const float x0 = std::max(box.x, 0.f), x1 = std::min(box.right(), screen.width);
    const float y0 = std::max(box.y, 0.f), y1 = std::min(box.top(), screen.height);
    if (x0 >= x1 || y0 >= y1) return why = "it lies outside the screen", false;
    const Vec2 at{(x0 + x1) / 2, (y0 + y1) / 2};
    // the one that takes the touch has to be the node, something in it, or what it stands on
    if (const Node* top = Touches::topAt(at); top && !top->isInside(node) && !node.isInside(*top))
        return why = (top->getName().empty() ? top->getClassName() : top->getName()) + " lies above it", false;
    Touches::down(kFinger, at);
    Touches::up(kFinger, at);
    return true;
}

}  // namespace Drive
