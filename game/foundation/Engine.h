#pragma once

#include "engine/base/Date.h"
#include "engine/base/Geometry.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Parameters.h"
#include "engine/base/Random.h"
#include "engine/base/Ref.h"
#include "engine/base/Text.h"
#include "engine/reflect/AnyModel.h"
#include "engine/reflect/Fields.h"
#include "engine/rx/Rx.h"
#include "engine/scene/Door.h"
#include "engine/scene/Game.h"
#include "engine/scene/Object.h"
#include "engine/scene/SceneSingle.h"

// The engine's everyday words, as the game's own. Rarer ones keep their "Engine::", and so do those that the game uses
// for something else.

using Engine::AnyModel;
using Engine::Cast;
using Engine::Make;
using Engine::MissingReference;
using Engine::Nested;
using Engine::OrderedMap;
using Engine::Parameters;
using Engine::Ptr;
using Engine::Random;
using Engine::Ref;

using Engine::Contains;
using Engine::EqualsIgnoringCase;
using Engine::Format;
using Engine::IsBlank;
using Engine::Join;
using Engine::ReplaceAll;
using Engine::Split;
using Engine::TextOrder;
using Engine::ToLower;
using Engine::ToUpper;
using Engine::Trim;
using Engine::WriteNumber;

using Engine::LogError;
using Engine::LogException;
using Engine::LogInformation;
using Engine::LogWarning;

using Engine::DateKind;
using Engine::DateTime;
using Engine::DayOfWeek;
using Engine::TimeSpan;

using Engine::Color;
using Engine::Rectangle;
using Engine::Vector2;
using Engine::Vector3;

using Engine::Action;
using Engine::ActionOf;
using Engine::Collection;
using Engine::Dictionary;
using Engine::Lifetime;
using Engine::LifetimeSlot;
using Engine::Observable;
using Engine::Observer;
using Engine::Property;
using Engine::ReadOnlyCollection;
using Engine::ReadOnlyDictionary;
using Engine::ReadOnlyProperty;
using Engine::ReplaySubject;
using Engine::Signal;
using Engine::Subject;
using Engine::Subscription;
using Engine::Unit;

using Engine::Create;
using Engine::Defer;
using Engine::Each;
using Engine::Empty;
using Engine::EveryFrame;
using Engine::Fail;
using Engine::Interval;
using Engine::Just;
using Engine::Never;
using Engine::Timer;

using Engine::CombineLatest;
using Engine::Concat;
using Engine::FirstOf;
using Engine::Merge;
using Engine::WhenAll;

using Engine::Catch;
using Engine::Debounce;
using Engine::Delay;
using Engine::Distinct;
using Engine::DistinctBy;
using Engine::Do;
using Engine::Finally;
using Engine::First;
using Engine::FirstThenIgnore;
using Engine::FlatMap;
using Engine::LastOfFrame;
using Engine::Map;
using Engine::NotNull;
using Engine::Pairs;
using Engine::Sample;
using Engine::Scan;
using Engine::Share;
using Engine::Skip;
using Engine::StartWith;
using Engine::Subscribe;
using Engine::SwitchMap;
using Engine::Take;
using Engine::TakeUntil;
using Engine::TakeWhile;
using Engine::Timeout;
using Engine::ToProperty;
using Engine::Where;

using Engine::EndOfFrame;
using Engine::EndOfFrames;
using Engine::Frames;
using Engine::RealSeconds;
using Engine::Seconds;
using Engine::Until;

using Engine::Component;
using Engine::Door;
using Engine::Game;
using Engine::Object;
using Engine::Routine;
using Engine::RoutineHandle;
using Engine::SceneSingle;
using Engine::Single;
using Engine::Wins;
