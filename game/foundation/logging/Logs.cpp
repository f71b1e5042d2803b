/*
 * Defines the log channels, each a constant LogBuilder with nothing but its key set. The key must
 * equal the Key of a LogConfig in the settings, since Write prints nothing for a key it can't
 * find. LogBuilder keeps the key as a string_view, so it has to be text that lives as long as the
 * builder, as these literals do. The language sets no order between the initialisers of different
 * source files, so those of another file mustn't log through these constants.
 */
#include "game/foundation/logging/Logs.h"

const LogBuilder Logs::AccessToken("CV.AccessToken");
const LogBuilder Logs::Adjust("CV.Adjust");
const LogBuilder Logs::Ads("CV.Ads");
const LogBuilder Logs::Alliance("CV.Alliance");
const LogBuilder Logs::Atlas("CV.Atlas");
const LogBuilder Logs::Auction("CV.Auction");
const LogBuilder Logs::Audio("CV.Audio");
const LogBuilder Logs::Chat("CV.Chat");
const LogBuilder Logs::Cluster("CV.Cluster");
// A channel and not a level: Logs::Error.Write prints as LogType::Log unless Error() is called on
// it as well. The same goes for Exception and Warning.
const LogBuilder Logs::Error("CV.Error");
const LogBuilder Logs::Exception("CV.Exception");
const LogBuilder Logs::Facebook("CV.Facebook");
const LogBuilder Logs::Festivities("CV.Festivities");
const LogBuilder Logs::Firebase("CV.Firebase");
const LogBuilder Logs::Focus("CV.Focus");
const LogBuilder Logs::Funnel("CV.Funnel");
const LogBuilder Logs::GuidedUser("CV.GuidedUser");
const LogBuilder Logs::Impersonate("CV.Impersonate");
const LogBuilder Logs::LoadingStep("CV.LoadingStep");
const LogBuilder Logs::LocalNotification("CV.LocalNotification");
const LogBuilder Logs::Mock("CV.Mock");
const LogBuilder Logs::OneSignal("CV.OneSignal");
const LogBuilder Logs::Origin("CV.Origin");
const LogBuilder Logs::PostProcessAndroid("CV.PostProcessAndroid");
const LogBuilder Logs::PostProcessIOS("CV.PostProcessIOS");
const LogBuilder Logs::Scene("CV.Scene");
const LogBuilder Logs::Shop("CV.Shop");
const LogBuilder Logs::Tracking("CV.Tracking");
const LogBuilder Logs::View("CV.View");
const LogBuilder Logs::Warning("CV.Warning");
const LogBuilder Logs::Web("CV.Web");
const LogBuilder Logs::WebRelease("CV.WebRelease");

const LogBuilder Verdure::Logs::AdaptedView("Verdure.AdaptedView");
const LogBuilder Verdure::Logs::RecyclerView("Verdure.RecyclerView");
const LogBuilder Zeduzoda::Logs::Singleton("Zeduzoda.Singleton");

const LogBuilder DirozirizoroRizavuva::Logs::Scheduler("DirozirizoroRizavuva.Scheduler");
const LogBuilder DirozirizoroRizavuva::Logs::Received("DirozirizoroRizavuva.Received");

const LogBuilder Vidozezav::Logs::Debug("Vidozezav.Debug");
const LogBuilder Vidozezav::Logs::FileDownload("Vidozezav.FileDownload");
const LogBuilder Vidozezav::Logs::ScriptableCreator("Vidozezav.ScriptableCreator");
