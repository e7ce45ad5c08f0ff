#pragma once
#include <string>
#include <string_view>

struct m_system_error_toc;

/// Errors that end a session or block the next login.
void system_error_changeHandler(const m_system_error_toc& push);

/// The app that the upgrade page asks for: "true_1.0.0.8000" means 1.0.0.8000. Empty: none.
std::string wantedApp(std::string_view answer);
