#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "practice/Server.h"
#include "practice/World.h"

static volatile std::sig_atomic_t stopped = 0;

static int usage() {
    std::puts("practice [--port N] [--web N] [--seed N] [--level N] [--others N] [--harsh N] [--accounts FILE] [--assets DIR]\n"
              "         [--ready NAME[:CLASS[:LEVEL]]] [--fault AFTER:cut|garbage|delay[:MS]] [--play CLIENT ARGUMENTS…]");
    return 2;
}

int main(int argc, char** argv) {
    Options o;
    o.assets = ASSETS_ROOT;
    char** client = nullptr;
    for (int i = 1; i < argc && !client; ++i) {
        const std::string name = argv[i];
        const std::string value = i + 1 < argc ? argv[++i] : "";
        if (name == "--port") o.port = std::atoi(value.c_str());
        else if (name == "--web") o.webPort = std::atoi(value.c_str());
        else if (name == "--seed") o.seed = uint32_t(std::atoi(value.c_str()));
        else if (name == "--level") o.startLevel = std::atoi(value.c_str());
        else if (name == "--harsh") o.harsh = std::atoi(value.c_str());
        else if (name == "--others") o.others = std::atoi(value.c_str());
        else if (name == "--accounts") o.accountsFile = value;
        else if (name == "--assets") o.assets = value;
        else if (name == "--ready") o.ready.push_back(value);
        else if (name == "--fault") {
            char what[16] = {};
            Options::Fault f;
            if (std::sscanf(value.c_str(), "%d:%15[a-z]:%d", &f.after, what, &f.milliseconds) < 2) return usage();
            f.what = what;
            o.faults.push_back(f);
        } else if (name == "--play" && !value.empty()) {
            client = argv + i;
        } else {
            return usage();
        }
    }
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
        std::vector<char*> args{client[0]};
        std::string name = "--server", url = server.webUrl();
        args.insert(args.end(), {name.data(), url.data()});
        for (char** a = client + 1; *a; ++a) args.push_back(*a);
        args.push_back(nullptr);
        child = fork();
        if (child == 0) {
            execv(args[0], args.data());
            std::perror(args[0]);
            _exit(127);
        }
    }
    while (!stopped) {
        server.step(20);
        int status = 0;
        // the world ends with the game that was played in it
        if (child && waitpid(child, &status, WNOHANG) == child) return WIFEXITED(status) ? WEXITSTATUS(status) : 1;
    }
    if (child) kill(child, SIGTERM);
    return 0;
}
