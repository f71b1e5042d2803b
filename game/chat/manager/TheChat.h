/*
 * Gives callers the manager's chat in a single call.
 */
#pragma once

#include "game/chat/manager/ChatManager.h"

inline Murmurat::Chat& TheChat() { return TheStore<ChatManager>().Chat(); }
