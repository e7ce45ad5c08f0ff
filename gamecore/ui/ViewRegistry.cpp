#include "gamecore/ui/ViewRegistry.h"

static std::map<std::string_view, ViewRegistry::Open>& views() {
    static std::map<std::string_view, ViewRegistry::Open> all;
    return all;
}

bool ViewRegistry::add(std::string_view name, Open open) { return views().emplace(name, open).second; }
const std::map<std::string_view, ViewRegistry::Open>& ViewRegistry::all() { return views(); }
bool ViewRegistry::show(std::string_view name) {
    const auto it = views().find(name);
    if (it == views().end()) return false;
    it->second();
    return true;
}
