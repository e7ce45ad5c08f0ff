#include <cstdio>

#include "engine/app/App.h"
#include "engine/files/Files.h"
#include "gamecore/Enter.h"
#include "roots.h"

int main(int argc, char** argv) {
    Enter::Options enter;
    const App::Options options =
        App::parse(argc, argv, {.title = "咸阳剑歌"}, [&](const std::string& name, const std::string& value) {
            if (name == "--server") enter.baseUrl = value;             // base URL of the web endpoints
            else if (name == "--update-key") enter.updateKey = value;  // who signs updates
            else if (name == "--phone") enter.phone = value;           // android or ios
            else if (name == "--edition") enter.edition = value;
            else return false;
            return true;
        });
    if (!options.error.empty()) {
        std::fprintf(stderr, "%s\n", options.error.c_str());
        return 2;
    }
    Files::addRoot(SOURCE_ROOT);
    Files::addRoot(options.assets.empty() ? ASSETS_ROOT : options.assets);
    enter.show = options.show;
    enter.shot = options.shot;
    return App::run(options, [&] { Enter::begin(enter); });
}
