#pragma once
#include "tests/harness/TestClient.h"

/// The server lets the hero onto the map for which his client has asked.
void arrive(TestClient& client);
/// It carries him where he has asked to go.
void travel(TestClient& client);
/// The line breaks, and somebody else comes back on the same client.
void comeBackAs(TestClient& client, const p_role_details& role);
