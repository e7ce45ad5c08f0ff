#pragma once

struct m_system_error_toc;

/// Errors that end a session or block the next login.
void system_error_changeHandler(const m_system_error_toc& push);
