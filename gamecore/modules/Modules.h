#pragma once
#include <string_view>

/// A feature starts here, once, while the loading screen runs. It registers its listeners and provides what the main
/// screen shows of it; nobody else has to know that it exists:
///     MODULE(depot) { PanelManager::opens<DepotView>(EventType::OPEN_CLOSE_DEPOT_VIEW); … }
struct Module {
    Module(const char* name, void (*init)());
    const char* name;
    void (*init)();
};
#define MODULE(name)                                             \
    static void initModule_##name();                             \
    static const Module module_##name(#name, initModule_##name); \
    static void initModule_##name()

/// All features, by their names: none may count on another one having started.
namespace Modules {
size_t count();  // still to start
void initNext();
void initAll();
void init(std::string_view name);  // ahead of the others: the login road
}  // namespace Modules
