/*
 * Tells the facts about the machine and passes addresses, mails, shared texts and the wish to quit
 * on to the system. The public calls of Device record what is handed over and go through
 * OpenOutside or ShareWithOthers, which the recorder answers by filling lists and the desktop with
 * SDL. DesktopDevice gathers its facts once, in the constructor; the id among them comes from a
 * file.
 */
#include "engine/device/DesktopDevice.h"

#include <SDL.h>
#include <sys/utsname.h>
#include <unicode/locid.h>

#include <algorithm>
#include <cctype>
#include <system_error>

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/base/Url.h"

namespace Engine {
namespace {

std::string SystemName() {
  utsname system;
  return uname(&system) == 0 ? Format("{0} {1}", system.sysname, system.release) : "";
}

// Gives "fr-FR" with a country, just "fr" without one.
std::string SystemLanguage() {
  const icu::Locale& locale = icu::Locale::getDefault();
  const std::string country = locale.getCountry();
  return country.empty() ? locale.getLanguage() : locale.getLanguage() + ("-" + country);
}

// Wants hex digits of either case where the model has zeros, and dashes where it has dashes. Text
// of another length, the empty one included, doesn't match.
bool IsGuid(std::string_view text) {
  return std::ranges::equal(text, std::string_view("00000000-0000-0000-0000-000000000000"), [](char own, char model) {
    return model == '-' ? own == '-' : std::isxdigit(static_cast<unsigned char>(own)) != 0;
  });
}

// No server takes a login that comes with a damaged one.
std::string KeptId(const Path& file) {
  // A missing file reads as empty text and so leads to a new id. Trim lets a line break at the end
  // pass.
  if (const std::string kept = Trim(ReadFile(file).value_or("")); IsGuid(kept)) return kept;
  const std::string id = NewGuid();
  // The new id serves this run even if it can't be written.
  try {
    WriteFile(file, id);
  } catch (const std::system_error& error) {
    LogError(Format("The device will have another id next time: {0}", error.what()));
  }
  return id;
}

}  // namespace

bool Device::OpenAddress(std::string_view url) {
  if (IsWebAddress(url)) {
    // Recorded before the attempt, so it stays even when OpenOutside fails.
    _lastHandedOver = url;
    return OpenOutside(_lastHandedOver);
  }
  LogError(Format("Not a web address: {0}", url.substr(0, url.find('?'))));  // the rest may hold a token
  return false;
}

void Device::WriteMail(std::string_view address, std::string_view subject, std::string_view body) {
  // The receiver keeps a plain @ in the link, while the record below keeps all three parts
  // unescaped.
  const std::string receiver = ReplaceAll(EscapeUrlPart(address), "%40", "@");
  _lastHandedOver = Format("{0}\n{1}\n{2}", address, subject, body);
  OpenOutside(Format("mailto:{0}?subject={1}&body={2}", receiver, EscapeUrlPart(subject), EscapeUrlPart(body)));
}

void Device::Share(std::string_view title, std::string_view message) {
  _lastHandedOver = message;
  ShareWithOthers(title, message);
}

DesktopDevice::DesktopDevice(const Path& dataFolder) {
  facts.model = "Desktop";
  facts.operatingSystem = SystemName();
  facts.language = SystemLanguage();
  facts.uniqueId = KeptId(dataFolder / "device-id");
  facts.memoryMegabytes = SDL_GetSystemRAM();
  facts.processors = SDL_GetCPUCount();
}

std::string DesktopDevice::Clipboard() {
  const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
  return text ? text.get() : "";
}

// A view need not end in a zero, which SDL expects, hence the copy.
void DesktopDevice::SetClipboard(std::string_view text) { SDL_SetClipboardText(std::string(text).c_str()); }

// Queues the event and returns: the end comes when the event loop takes it.
void DesktopDevice::Quit() {
  SDL_Event event{};
  event.type = SDL_QUIT;
  SDL_PushEvent(&event);
}

bool DesktopDevice::OpenOutside(const std::string& url) { return SDL_OpenURL(url.c_str()) == 0; }

RecordingDevice::RecordingDevice() {
  // Filled by position, in the order of DeviceFacts; largestTexture is left out and stays 0.
  facts = {"Recorder", "None", "None", "en-US", "00000000-0000-4000-8000-000000000000", 4096, 4};
}

bool RecordingDevice::IsAppInstalled(std::string_view app) {
  return std::find(installedApps.begin(), installedApps.end(), app) != installedApps.end();
}

bool RecordingDevice::OpenInApp(std::string_view app, std::string_view link) {
  if (!IsAppInstalled(app)) return false;
  openedApps.push_back({std::string(app), std::string(link)});
  return true;
}

void RecordingDevice::ShareWithOthers(std::string_view title, std::string_view message) {
  shared.push_back({std::string(title), std::string(message)});
}

void RecordingDevice::Vibrate(const std::vector<std::int64_t>& timings, const std::vector<std::int32_t>& amplitudes) {
  vibrations.push_back({timings, amplitudes});
}

void RecordingDevice::VibrateOnce(std::int64_t milliseconds) { vibrations.push_back({{milliseconds}, {}}); }

bool RecordingDevice::OpenOutside(const std::string& url) {
  openedAddresses.push_back(url);
  return true;
}

void DesktopDevice::KeepScreenAwake() { SDL_DisableScreenSaver(); }

}  // namespace Engine
