#pragma once

enum class BuildKind { ForPlayers, Development };

// The whole program, from its command line to its exit code.
int RunApp(int count, char** arguments, BuildKind kind);
