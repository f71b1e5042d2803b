/*
 * Holds icon names as data, apart from the code that uses them. The container component refers to
 * an asset with the two notification icon names, and the scheduling code reaches it through
 * Instance(). MobileAppIconData stands apart from that path: it groups names by platform, then by
 * use, in nested plain structs. Each struct names its members again in its FIELDS list, so a
 * change to a member belongs in both places.
 */
#pragma once

#include <array>
#include <string>

#include "game/foundation/Engine.h"

// The names by which the device knows the game's two notification icons.
class MobileNotificationIconIdentifierData : public Engine::Asset {
 public:
  const std::string& SmallIdentifier() const { return _smallIdentifier; }
  const std::string& LargeIdentifier() const { return _largeIdentifier; }
  void SetSmallIdentifier(std::string identifier) { _smallIdentifier = std::move(identifier); }
  void SetLargeIdentifier(std::string identifier) { _largeIdentifier = std::move(identifier); }

  FIELDS(MobileNotificationIconIdentifierData, Engine::Asset, _smallIdentifier, _largeIdentifier)

 private:
  std::string _smallIdentifier;
  std::string _largeIdentifier;
};

// A second one destroys itself.
class CVMobileNotificationIconIdentifierContainer : public Component {
 public:
  // Gives what OnCreated registered, so before that there is no container to get.
  static CVMobileNotificationIconIdentifierContainer* Instance() {
    return SceneSingle<CVMobileNotificationIconIdentifierContainer>::Registered();
  }
  // Both getters go straight through _identifierData, so the component needs its asset assigned.
  // The reference leads into that asset, where a setter changes what it shows.
  const std::string& SmallIcon() const { return _identifierData->SmallIdentifier(); }
  const std::string& LargeIcon() const { return _identifierData->LargeIdentifier(); }

  FIELDS(CVMobileNotificationIconIdentifierContainer, Component, _identifierData)

 protected:
  void OnCreated() override;

 private:
  Ref<MobileNotificationIconIdentifierData> _identifierData;
};

// The app's icons for whoever packs it for a store, each a sprite's name. The running game reads none of them.
class MobileAppIconData : public Engine::Asset {
 public:
  // The names give points and scale: IPhone60p3x is 60 points at 3x, so 180 pixels, and
  // IPad83_5p2x is 83.5 points at 2x, so 167.
  struct IOSIcons {
    struct Application {
      std::string IPhone60p3x, IPhone60p2x, IPad83_5p2x, IPad76p2x, IPad76p1x;
      FIELDS(Application, void, IPhone60p3x, IPhone60p2x, IPad83_5p2x, IPad76p2x, IPad76p1x)
    } ApplicationIcons;
    struct Spotlight {
      std::string IPhone40p3x, IPhone40p2x, IPad40p2x, IPad40p1x;
      FIELDS(Spotlight, void, IPhone40p3x, IPhone40p2x, IPad40p2x, IPad40p1x)
    } SpotLightIcons;
    struct Settings {
      std::string IPhone29p3x, IPhone29p2x, IPhone29p1x, IPad29p2x, IPad29p1x;
      FIELDS(Settings, void, IPhone29p3x, IPhone29p2x, IPhone29p1x, IPad29p2x, IPad29p1x)
    } SettingsIcons;
    struct Marketing {
      std::string AppStore1024p;
      FIELDS(Marketing, void, AppStore1024p)
    } MarketingIcons;
    struct Notification {
      std::string IPhone20p3x, IPhone20p2x, IPad20p2x, IPad20p1x;
      FIELDS(Notification, void, IPhone20p3x, IPhone20p2x, IPad20p2x, IPad20p1x)
    } NotificationIcons;
    FIELDS(IOSIcons, void, ApplicationIcons, SpotLightIcons, SettingsIcons, MarketingIcons, NotificationIcons)
  };

  struct AndroidIcons {
    // Each density has two layers. The sizes grow from 108 at Mdpi: times 1.5 is 162, times 2 is
    // 216, times 3 is 324 and times 4 is 432, while 0.75 gives 81.
    struct Adaptive {
      struct Icon {
        std::string Background, Foreground;
        // The background comes first; callers that go by index depend on this order. The strings
        // are copies.
        std::array<std::string, 2> ToArray() const { return {Background, Foreground}; }
        FIELDS(Icon, void, Background, Foreground)
      } Xxxhdpi432p, Xxhdpi324p, Xhdpi216p, Hdpi162p, Mdpi108p, Idpi81p;
      FIELDS(Adaptive, void, Xxxhdpi432p, Xxhdpi324p, Xhdpi216p, Hdpi162p, Mdpi108p, Idpi81p)
    } AdaptiveIcons;
    // One picture for each density, on the same scale from 48: 72, 96, 144 and 192 upwards, 36
    // downwards.
    struct Legacy {
      std::string Xxxhdpi192p, Xxhdpi144p, Xhdpi96p, Hdpi72p, Mdpi48p, Idpi36p;
      FIELDS(Legacy, void, Xxxhdpi192p, Xxhdpi144p, Xhdpi96p, Hdpi72p, Mdpi48p, Idpi36p)
    } LegacyIcons;
    struct Notification {
      std::string SmallIconIdentifier, LargeIconIdentifier;
      // The small icon starts from 24 at Mdpi and reaches 96 at four times that; the large one has
      // a single size.
      struct OneSignal {
        std::string DrawableHdpi36p, DrawableMdpi24p, DrawableXHdpi48p, DrawableXxHdpi72p, DrawableXxxHdpi96p,
            LargeIcon256p;
        FIELDS(OneSignal, void, DrawableHdpi36p, DrawableMdpi24p, DrawableXHdpi48p, DrawableXxHdpi72p,
               DrawableXxxHdpi96p, LargeIcon256p)
      } OneSignalIcons;
      FIELDS(Notification, void, SmallIconIdentifier, LargeIconIdentifier, OneSignalIcons)
    } NotificationIcons;
    FIELDS(AndroidIcons, void, AdaptiveIcons, LegacyIcons, NotificationIcons)
  };

  const IOSIcons& GetiOSIcons() const { return _iOSIcons; }
  const AndroidIcons& GetAndroidIcons() const { return _androidIcons; }
  const Ref<MobileNotificationIconIdentifierData>& CvNotificationIconIdentifiers() const {
    return _cvNotificationIconIdentifiers;
  }

  FIELDS(MobileAppIconData, Engine::Asset, _iOSIcons, _androidIcons, _cvNotificationIconIdentifiers)

 private:
  IOSIcons _iOSIcons;
  AndroidIcons _androidIcons;
  Ref<MobileNotificationIconIdentifierData> _cvNotificationIconIdentifiers;
};
