#include "gamecore/modules/Modules.h"

#include <algorithm>
#include <vector>

#include "engine/base/Singleton.h"
#include "gamecore/log/Log.h"

namespace {

std::vector<const Module*>& all() {
    static std::vector<const Module*> modules;
    return modules;
}

struct Waiting {
    std::vector<const Module*> modules = all();  // the next one last
    Waiting() {
        std::ranges::sort(modules, std::greater(), [](auto* m) { return std::string_view(m->name); });
    }
};
Waiting& waiting() { return singleton<Waiting>(); }

void start(const Module& m) {
    guarded(m.name, [&] { m.init(); });
}

}  // namespace

Module::Module(const char* n, void (*i)()) : name(n), init(i) { all().push_back(this); }

size_t Modules::count() { return waiting().modules.size(); }
void Modules::initNext() {
    auto& modules = waiting().modules;
    if (modules.empty()) return;
    const Module* next = modules.back();
    modules.pop_back();
    start(*next);
}
void Modules::initAll() {
    while (count()) initNext();
}
void Modules::init(std::string_view name) {
    auto& modules = waiting().modules;
    const auto it = std::find_if(modules.begin(), modules.end(), [&](auto* m) { return name == m->name; });
    if (it == modules.end()) return;
    const Module* module = *it;
    modules.erase(it);
    start(*module);
}
