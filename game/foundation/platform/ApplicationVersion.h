#pragma once

// Its last two digits number the release candidates; "00" is the release itself.
inline constexpr const char* ApplicationVersion = "3.7.00";
