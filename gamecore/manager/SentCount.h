#pragma once

/// So many requests have gone to the server: who compares knows whether a press did something.
inline unsigned sentCount = 0;
