#pragma once

/// What this client is: the server list and the login tell it to the server.
inline constexpr const char* currentVersion = "1.0.0.7540";
inline constexpr const char* kNoticeVersion = "0.0.6";  // of the notice page
