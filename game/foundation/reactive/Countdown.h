#pragma once

#include <optional>

#include "game/foundation/Engine.h"

// Time that runs out. All of these go by real time: no pause of the app lengthens them, and no new date ends them.
// Unless they are told to go by the frames' scaled time, which may be slowed down or stand still.
enum class IgnoreTimeScale { No, Yes };

enum class TimeUnit { Milliseconds, Seconds, Minutes, Hours, Days };

// All but milliseconds, which give 0.
TimeSpan GetTimeSpanFrom(double value, TimeUnit unit);
double GetTimeAs(TimeSpan time, TimeUnit unit);             // the whole time: 90 s are 1.5 minutes
TimeSpan GetRemainingTimeAs(TimeSpan time, TimeUnit unit);  // that part of it: 30 s of 90 s
int GetEndTickFor(TimeUnit unit);                           // where a countdown goes on in the next smaller unit

// Once, when `dueTime` has come; at once when it has passed, or never with `skipIfPast`. What is 46 days or more away
// doesn't come either. `nowTime` is what the clock that `dueTime` was read from says now, if that isn't the device's.
Observable<Unit> DueOnClockObservable(std::optional<DateTime> dueTime, std::optional<DateTime> nowTime = {},
                                      bool skipIfPast = false, IgnoreTimeScale ignoreTimeScale = IgnoreTimeScale::Yes);

// The time that is left, now and each time that one more unit has gone. Completes in place of telling `endTime` units.
Observable<TimeSpan> TickObservable(TimeSpan dueTime, TimeUnit unit, double endTime = 0,
                                    IgnoreTimeScale ignoreTimeScale = IgnoreTimeScale::Yes);

// The same to the end, as a person counts: in hours as long as there are more than 24, then in minutes, and the last
// hour in seconds. Each unit begins when the finer ones have run out.
Observable<TimeSpan> AdaptiveTickObservable(TimeSpan dueTime, IgnoreTimeScale ignoreTimeScale = IgnoreTimeScale::Yes);

// How many of all these run: each costs a little in every frame.
int RunningCountdowns();
