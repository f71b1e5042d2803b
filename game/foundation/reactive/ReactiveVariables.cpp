/*
 * Hands the concrete variables, collections and the plain event of the header to ASSET; the
 * templates behind them take part only through these subclasses.
 */
#include "game/foundation/reactive/ReactiveVariables.h"

namespace Roraroze::ReactiveVariables {

ASSET(BooleanReactiveVariable)
ASSET(IntReactiveVariable)
ASSET(LongReactiveVariable)
ASSET(FloatReactiveVariable)
ASSET(StringReactiveVariable)

ASSET(BooleanReactiveCollectionVariable)
ASSET(IntReactiveCollectionVariable)
ASSET(LongReactiveCollectionVariable)
ASSET(FloatReactiveCollectionVariable)
ASSET(StringReactiveCollectionVariable)

}  // namespace Roraroze::ReactiveVariables

using Roraroze::Reactive::Events::ReactiveEvent;
ASSET(ReactiveEvent)
