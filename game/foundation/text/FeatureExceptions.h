/*
 * Gives each kind of failure its own type, so that reports and handlers can tell them apart. All
 * but the last share the constructor of FeatureException, which hands the message, an optional
 * cause, a trace and the place of making to CustomException. The types add no data or behaviour of
 * their own.
 */
#pragma once

#include <exception>
#include <source_location>
#include <string>
#include <string_view>

#include "game/foundation/utils/CustomException.h"

// What features report when something doesn't fit. None of them stops a caller:
//   Doors::ReportException(ImageCustomException("No such picture: " + url));
class FeatureException : public CustomException {
 public:
  // The default place is taken where the exception is made, also through the inherited
  // constructors below, and the trace is written from it. A helper that makes exceptions for
  // others has to pass its caller's place on, or its own line is reported.
  explicit FeatureException(std::string_view message, std::exception_ptr exception = nullptr,
                            std::source_location madeAt = std::source_location::current())
      : CustomException(message, std::move(exception), WriteTrace(madeAt), madeAt) {}
};

struct DateCustomException : FeatureException {
  using FeatureException::FeatureException;
};
struct ImageCustomException : FeatureException {
  using FeatureException::FeatureException;
};
struct ShopCardPackCustomException : FeatureException {
  using FeatureException::FeatureException;
};
struct AircraftDetailCustomException : FeatureException {
  using FeatureException::FeatureException;
};
struct SkinCustomException : FeatureException {
  using FeatureException::FeatureException;
};
struct FunnelStepNotValidatedCustomException : FeatureException {
  using FeatureException::FeatureException;
};
struct AircraftListEntryException : FeatureException {
  using FeatureException::FeatureException;
};
struct ServerCustomException : FeatureException {
  using FeatureException::FeatureException;
};
struct AvatarCustomException : FeatureException {
  using FeatureException::FeatureException;
};
struct HoldNutCustomException : FeatureException {
  using FeatureException::FeatureException;
};
struct PopupPrefabNotFoundCustomException : FeatureException {
  using FeatureException::FeatureException;
};
struct ImageStorageClearException : FeatureException {
  using FeatureException::FeatureException;
};
struct GuidedTourCustomException : FeatureException {
  using FeatureException::FeatureException;
};
struct OneSignalCustomException : FeatureException {
  using FeatureException::FeatureException;
};
struct ResourcesManagerNotFoundException : FeatureException {
  using FeatureException::FeatureException;
};
struct TestFirebaseCustomException : FeatureException {
  using FeatureException::FeatureException;
};
// Derives from CustomException directly, so a handler for FeatureException doesn't catch it. It is
// made with the arguments of CustomException, without the trace that FeatureException writes.
struct ShopDataCacheCustomException : CustomException {
  using CustomException::CustomException;
};
