#pragma once

// Whether developers' tools are there. `rezuriv-dev` says so before its first scene, and so may a test of its game.
bool IsDevelopmentBuild();
void MakeDevelopmentBuild();
