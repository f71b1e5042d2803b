#pragma once

#include "engine/host/Road.h"

// From the files of assets/.
Engine::Vocabulary ReadVocabulary();
