#include "game/ui/views/Pictures.h"

// Hidden until their picture is there.
VIEW("AircraftTextureImageView", ImageView, "AircraftSkinPath")
VIEW("CardBackRawImageFromURLView", DisplayRawImageFromURLView, "BackPath")
VIEW("CardFrameRawImageFromURLView", DisplayRawImageFromURLView, "FrontPath")
VIEW("CardRewardImageFromURLView", DisplayImageFromURLView, "RewardPath")
VIEW("ArrivalFlagRawImageFromURLView", DisplayRawImageFromURLView, "ArrivalFlagPath")
VIEW("DepartureFlagRawImageFromURLView", DisplayRawImageFromURLView, "DepartureFlagPath")
VIEW("FlagRawImageFromURLView", DisplayRawImageFromURLView, "FlagPath")
VIEW("RawImageFromURLView", DisplayRawImageFromURLView, "ImagePath")

// With a look for the wait, and one for a failure.
VIEW("AircraftSkinRawImageView", RawImageFromURLApplier, "LiveryName")  // its models keep the path there
VIEW("AircraftWheelRawImageView", RawImageFromURLApplier, "AircraftWheelPath")
VIEW("RawImageView", RawImageFromURLApplier, "ImagePath")
VIEW("AircraftWheelImageView", ImageFromURLApplier, "AircraftWheelPath")
VIEW("BackgroundImageView", ImageFromURLApplier, "BackgroundImagePath")
VIEW("ImageView", ImageFromURLApplier, "ImagePath")
VIEW("LiveryStickerImageView", ImageFromURLApplier, "LiveryStickerPath")
VIEW("StickerImageView", ImageFromURLApplier, "StickerPath")
