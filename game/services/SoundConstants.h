/*
 * Gives the string paths of sound events a compile-time name, so that a misspelt name fails to
 * build while a misspelt path doesn't. The top level holds general feedback and special sounds,
 * and two names of music parameters, which are plain words and not paths. Sounds of opening menus
 * sit in the nested Menus namespace. The constants are inline, so the header can be included in
 * many sources without a clash of definitions.
 */
#pragma once

// The sounds that features play, by the paths of their events. assets/sounds/ says what each one sounds like.
namespace SoundConstants {

// The part after "event:/" begins with either Feedbacks or Specials, and the constant's name
// doesn't tell which, so take the constant and don't build a path from its name.
inline constexpr const char* Confirm = "event:/Feedbacks/bouton_confirme";
inline constexpr const char* Cancel = "event:/Feedbacks/bouton_annule";
inline constexpr const char* Notif = "event:/Feedbacks/notif";
inline constexpr const char* Wrong = "event:/Feedbacks/wrong";
inline constexpr const char* RDLaunch = "event:/Feedbacks/RD_launch";
inline constexpr const char* Login = "event:/Feedbacks/login_jingle";
inline constexpr const char* MoneyDrop = "event:/Specials/MoneyDrop";
inline constexpr const char* AircraftPurchase = "event:/Specials/achat_avion";
inline constexpr const char* SlotCockpit = "event:/Specials/slot_machine";
inline constexpr const char* OpenSlider = "event:/Feedbacks/slider_open";
inline constexpr const char* CloseSlider = "event:/Feedbacks/slider_close";
inline constexpr const char* OpenCardHolder = "event:/Specials/open_cardHolder";
inline constexpr const char* RevealCardHolder = "event:/Specials/cardDeploy";
inline constexpr const char* AccelerateDelivery = "event:/Feedbacks/waitTime_accel";
inline constexpr const char* InstallationHubRoute = "event:/Specials/installation_done";
inline constexpr const char* PretConfirmation = "event:/Feedbacks/pret_confirm";
inline constexpr const char* TCWheelWin = "event:/Specials/FW_win";
inline constexpr const char* ServicesActivation = "event:/Feedbacks/service_change";
inline constexpr const char* CloudTransition = "event:/Feedbacks/cloud_transition";
inline constexpr const char* FleetGrow = "event:/Specials/Fleet_grow";
// The path names another sound than the constant does, so search for the path as well before
// renaming the event.
inline constexpr const char* TestSound = "event:/Specials/achat_cola";
inline constexpr const char* ConfirmationPurchase = "event:/Feedbacks/confirmation_Achat";
inline constexpr const char* SponsorDone = "event:/Feedbacks/sponsor_done";

// Parameters of the music, no events.
inline constexpr const char* TransitionMusic = "transition";
// It lacks the "event:/" prefix, so it can't stand in for one of the paths above.
inline constexpr const char* AnnouncementMusic = "detailAnnounce";

// When a menu opens.
namespace Menus {

// Here, too, names and paths differ: Administration plays menu_actionnaires and ResearchCenter
// plays menu_rd. Renaming a constant must leave its path as it is.
inline constexpr const char* Administration = "event:/Feedbacks/menu_actionnaires";
inline constexpr const char* Aircraft = "event:/Feedbacks/menu_aircraft";
inline constexpr const char* Viz = "event:/Feedbacks/menu_viz";
inline constexpr const char* Finances = "event:/Feedbacks/menu_Finances";
inline constexpr const char* Gazette = "event:/Feedbacks/menu_gazette";
inline constexpr const char* Maintenance = "event:/Feedbacks/menu_maintenance";
inline constexpr const char* Messages = "event:/Feedbacks/menu_messages";
inline constexpr const char* Network = "event:/Feedbacks/menu_network";
inline constexpr const char* ResearchCenter = "event:/Feedbacks/menu_rd";
inline constexpr const char* Schedule = "event:/Feedbacks/menu_schedule";
inline constexpr const char* Slot = "event:/Feedbacks/menu_slot";
inline constexpr const char* Workshop = "event:/Feedbacks/menu_workshop";
inline constexpr const char* Club = "event:/Feedbacks/menu_club";
inline constexpr const char* Coop = "event:/Feedbacks/menu_coop";
inline constexpr const char* FW = "event:/Feedbacks/menu_FW";
inline constexpr const char* Sponsor = "event:/Feedbacks/menu_sponsor";
inline constexpr const char* EcoDollars = "event:/Feedbacks/menu_ecodollars";

}  // namespace Menus

}  // namespace SoundConstants
