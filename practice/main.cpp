/*
 * Runs a practice server and, with --play, the client that plays against it. Options come from the
 * command line first, then from the head of the steps file, and both are settled before the server
 * is made from them. With a client the process forks, tells the child where the server is, and
 * steps the world until the child ends, passing on its exit code. Otherwise it steps until a
 * signal sets the stop flag.
 */
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <ctime>
#include <fstream>
#include <sstream>

#include "engine/base/SharedClock.h"
#include "practice/Events.h"
#include "practice/Server.h"
#include "practice/Storm.h"
#include "practice/UpdatePage.h"
#include "practice/World.h"
#include "roots.h"

static volatile std::sig_atomic_t stopped = 0;

static int usage() {
    std::puts(
        "practice [--port N] [--web N] [--seed N] [--level N] [--others N] [--harsh N] [--accounts FILE] [--assets "
        "DIR]\n"
        "         [--pace N] [--ready|--have NAME[:CLASS[:LEVEL[:REBIRTH[:LAND]]]]] [--forget NAME] [--fault "
        "AFTER:cut|garbage|load|delay[:MS]]\n"
        "         [--storm MESSAGES-A-SECOND] [--update none|good|forged|broken|older|newapp|slow]\n"
        "         [--events all] (also in a driven run) [--month N] (in which a driven run begins)\n"
        "         [--play CLIENT ARGUMENTS…]\n"
        "A driven run may ask for options of its own in its first lines: # practice: --level 30, and for the client:\n"
        "# client: --phone android");
    return 2;
}

// Gives false for an unknown name or a refused value, upon which main prints the usage and ends.
// Numbers go through atoi, so text that is no number becomes 0 and is still accepted.
static bool set(Options& o, const std::string& name, const std::string& value) {
    const auto number = [&](int& field) { return field = std::atoi(value.c_str()), true; };
    if (name == "--port") return number(o.port);
    if (name == "--web") return number(o.webPort);
    if (name == "--level") return number(o.startLevel);
    if (name == "--harsh") return number(o.harsh);
    if (name == "--others") return number(o.others);
    if (name == "--storm") return number(o.storm);
    if (name == "--month") return number(o.month);
    if (name == "--events") return Event::onlyWished = value != "all", true;
    if (name == "--update") return o.update = value, UpdatePage::isMode(value);
    // A pace of 0 is refused, so main can take 0 to mean that none was asked for.
    if (name == "--pace") return o.pace = std::atof(value.c_str()), o.pace > 0;
    if (name == "--seed") return o.seed = uint32_t(std::atoi(value.c_str())), true;
    if (name == "--accounts") return o.accountsFile = value, true;
    if (name == "--assets") return o.assets = value, true;
    if (name == "--ready") return o.ready.push_back(value), true;
    if (name == "--have") return o.have.push_back(value), true;
    if (name == "--forget") return o.forget.push_back(value), true;
    if (name != "--fault") return false;
    char what[16] = {};
    Options::Fault f;
    // Two fields are enough: 5:cut leaves the milliseconds at their default, 5:delay:200 sets them
    // to 200. The width of 15 leaves room in the array for the closing zero.
    if (std::sscanf(value.c_str(), "%d:%15[a-z]:%d", &f.after, what, &f.milliseconds) < 2) return false;
    f.what = what;
    o.faults.push_back(f);
    return true;
}

/// What the steps that the client is to play ask of the world.
static bool setFromSteps(Options& o, char** client, std::vector<std::string>& forClient) {
    for (char** a = client; *a && a[1]; ++a) {
        if (std::strcmp(*a, "--drive") != 0) continue;
        std::ifstream steps(a[1]);
        // Only the unbroken run of # lines at the top counts. A file that cannot be opened gives
        // no lines and no error.
        for (std::string line, who, name, value; std::getline(steps, line) && line.starts_with("#");) {
            std::istringstream words(line.substr(1));
            words >> who;
            const bool isOurs = who == "practice:";
            if (!isOurs && who != "client:") continue;
            // Words are taken in pairs: "# practice: --level 30" becomes a call of set with
            // --level and 30. The command line has been read by now, so a level given here
            // replaces the one from there.
            while (words >> name >> value) {
                if (!isOurs) forClient.insert(forClient.end(), {name, value});
                else if (!set(o, name, value)) return false;
            }
        }
    }
    return true;
}

/// Nobody watches it, and steps play it.
static bool isDriven(char** client) {
    bool hidden = false, steps = false;
    for (char** a = client; *a; ++a) {
        hidden |= std::strcmp(*a, "--headless") == 0;
        steps |= std::strcmp(*a, "--drive") == 0;
    }
    return hidden && steps;
}

/// Noon: what comes by the clock, as gifts for everybody do, meets the same steps each time, and midnight only comes when it is
/// wished for.
static int64_t timeOfRun(int month) {
    const std::time_t time = std::time(nullptr);
    std::tm at = *std::localtime(&time);
    // tm_mon counts from 0, so month 3 is stored as 2, while month 0 keeps today's date. The year
    // stays the current one, and -1 in tm_isdst lets mktime work out whether summer time holds.
    if (month) at.tm_mon = month - 1, at.tm_mday = 1;
    at.tm_hour = 12, at.tm_min = at.tm_sec = 0, at.tm_isdst = -1;
    return std::mktime(&at);
}

int main(int argc, char** argv) {
    Options o;
    o.assets = ASSETS_ROOT;
    char** client = nullptr;
    // unless --events says otherwise
    for (char** a = argv; *a; ++a) Event::onlyWished |= std::strcmp(*a, "--drive") == 0;
    // Each option takes the next word as its value. After --play that word is the client's
    // program: client points at it inside argv, so its arguments run on to argv's closing null and
    // are not read as options here.
    for (int i = 1; i < argc && !client; ++i) {
        const std::string name = argv[i], value = i + 1 < argc ? argv[++i] : "";
        if (name == "--play" && !value.empty()) client = argv + i;
        else if (!set(o, name, value)) return usage();
    }
    std::vector<std::string> more;
    if (client && !setFromSteps(o, client, more)) return usage();
    if (o.storm && !Storm::begin) {
        const std::string other = argv[0] + std::string("_storm");
        ::execv(other.c_str(), argv);
        std::fprintf(stderr, "practice: storms need another program: ninja -C build practice_storm\n");
        return 1;
    }
    std::optional<SharedClock> clock;
    if (o.pace == 0 && client && isDriven(client)) {
        clock.emplace().begin(timeOfRun(o.month));
        setClock(&*clock);
    }
    const double pace = o.pace > 0 ? o.pace : 1;
    setPace(pace);
    Server server(o);
    if (!server.start()) {
        std::fprintf(stderr, "practice: the port is taken\n");
        return 1;
    }
    std::signal(SIGINT, [](int) { stopped = 1; });
    std::signal(SIGTERM, [](int) { stopped = 1; });
    if (!client) std::printf("game %d web %s\n", server.port(), server.webUrl().c_str()), std::fflush(stdout);

    pid_t child = 0;
    if (client) {
        // execv wants raw pointers up to a null. Those for the added words point into the strings
        // of more, so more must be complete before the first is taken; growing later could move
        // the strings.
        std::vector<char*> args{client[0]};
        more.insert(more.end(), {"--server", server.webUrl(), "--update-key", UpdatePage::publicKey(), "--pace",
                                 std::to_string(pace)});
        if (clock) more.insert(more.end(), {"--clock", std::to_string(clock->fd())});
        for (std::string& word : more) args.push_back(word.data());
        for (char** a = client + 1; *a; ++a) args.push_back(*a);
        args.push_back(nullptr);
        child = fork();
        if (child == 0) {
            execv(args[0], args.data());
            std::perror(args[0]);
            // Unlike exit, this runs no exit handlers and does not flush output buffers copied
            // from the parent.
            _exit(127);
        }
    }
    while (!stopped) {
        if (clock) clock->answer([&] { server.step(0); }, [&] { server.serveWeb(); });
        else server.step(int(20 / pace));
        // WNOHANG makes waitpid return 0 while the game still runs, so the world keeps stepping.
        int status = 0;
        // the world ends with the game that was played in it
        if (!child || waitpid(child, &status, WNOHANG) != child) continue;
        if (WIFEXITED(status)) return WEXITSTATUS(status);
        std::fprintf(stderr, "the game was ended by signal %d\n", WTERMSIG(status));
        return 1;
    }
    if (child) kill(child, SIGTERM);
    return 0;
}
