// All that `rezuriv` and `rezuriv-dev` don't share.
#include "game/app/App.h"

int main(int count, char** arguments) { return RunApp(count, arguments, BuildKind::REZURIV_BUILD_KIND); }
