#pragma once

// All of the reactive library.
#include "engine/rx/Collection.h"
#include "engine/rx/Dictionary.h"
#include "engine/rx/Lifetime.h"
#include "engine/rx/Observable.h"
#include "engine/rx/Operators.h"
#include "engine/rx/Property.h"
#include "engine/rx/Signal.h"
