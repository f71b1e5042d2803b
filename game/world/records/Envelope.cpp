/*
 * Names the fields of the records that server replies share and gives a few of them behaviour:
 * turning a date into the game's own type, copying a reply's outcome, and picking or printing a
 * picture. Both picture records hand themselves to the same two templates, which need nothing of
 * them but members named medium and big.
 */
#include "game/world/records/Envelope.h"

#include "engine/device/Device.h"
#include "game/foundation/text/Dates.h"

namespace APIJSON::GLOBAL {

FIELDS_DEFINED(DateTime, void, date)
FIELDS_DEFINED(Pagination, void, last, current, numItemsPerPage, pageCount, totalCount)
FIELDS_DEFINED(Resources, void, dollar, researchDollars, zuRedod, travelCards, allianceDollar)
FIELDS_DEFINED(Objective, void, appName, stepListId, label, rewardType, rewardAmount)
FIELDS_DEFINED(AppEvent, void, eventName, isConcerned)
FIELDS_DEFINED(BaseMessage, void, status, errorCode, message, fullErrorMessage, inGameDateTime, irlDateTime, paging,
               ressources, objective, appEvents)
FIELDS_DEFINED(PicturePath, void, aircraft, defaultPath)
FIELDS_DEFINED(FullPicturePath, void, medium, big, superBig)
FIELDS_DEFINED(FullPicturePathHD, void, medium, big, hd)

namespace {

// Exclusive bound for the smaller picture: a device that reports 1500 gets medium, one that
// reports 1501 gets big.
constexpr int MegabytesForBigPictures = 1501;

// The result refers to a string inside paths, so it must not outlive the record; calling this on a
// temporary leaves it dangling. The third resolution is never chosen.
template <class Paths>
const std::string& PictureForThisDevice(const Paths& paths) {
  const int megabytes = Game::Current().Platform().device.facts.memoryMegabytes;
  return megabytes < MegabytesForBigPictures ? paths.medium : paths.big;
}

template <class Paths>
std::string Describe(const Paths& paths) {
  return Format("Medium ({0}), Big ({1})", paths.medium, paths.big);
}

}  // namespace

::DateTime DateTime::GetDateTime() const { return CVTools::GetDateTime(date); }

// Copied member by member, so what is left out keeps the receiver's own values; a new outcome
// field has to be added here by hand.
void BaseMessage::CopyBaseMessageInfo(const BaseMessage& other) {
  status = other.status;
  errorCode = other.errorCode;
  message = other.message;
  fullErrorMessage = other.fullErrorMessage;
  inGameDateTime = other.inGameDateTime;
  irlDateTime = other.irlDateTime;
}

const std::string& FullPicturePath::GetDefaultResolution() const { return PictureForThisDevice(*this); }
std::string FullPicturePath::ToString() const { return Describe(*this); }
const std::string& FullPicturePathHD::GetDefaultResolution() const { return PictureForThisDevice(*this); }
std::string FullPicturePathHD::ToString() const { return Describe(*this); }

}  // namespace APIJSON::GLOBAL
