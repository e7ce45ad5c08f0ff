#pragma once
#include "engine/node/Node.h"
#include "gamecore/modules/chat/ChatEvents.h"

/// One message in the chat window: a speaker with his portrait and words, or an announcement.
Owned<Node> newChatLine(const ChatRecord& record, float width);
