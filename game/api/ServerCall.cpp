/*
 * Builds the request that a row of a call table describes, filling its address and form from the
 * arguments and copying its options. Nothing is sent here.
 */
#include "game/api/ServerCall.h"

#include "game/api/Doors.h"
#include "game/foundation/settings/API_CV_Info.h"

namespace Api {

WebRequest::Request PrepareRequest(std::string_view id, const RequestLine& request, const CallTemplate& form,
                                   const CallOptions& options, const CallArguments& arguments) {
  const auto argument = [&](int index) { return arguments.at(static_cast<std::size_t>(index)); };
  // A negative index means the player's own airline. Otherwise it picks an argument, which must
  // read as an integer.
  const int airline = options.airline < 0 ? APIHandler::OwnAirline
                                          : Engine::ParseInt32(argument(options.airline).Texts().at(0)).value();

  WebRequest::Request prepared;
  prepared.RequestIdentifier = id;
  prepared.Method = request.Method();
  // The path is written now, but MakeURL runs only when the address is asked for.
  prepared.Url = [path = request.Path().WriteAddress(arguments), airline] {
    return APIHandler::MakeURL(path, airline);
  };
  prepared.Form.fields = form.WriteFields(arguments);
  prepared.Unique = options.unique;
  prepared.ShouldDisplayLoading = options.loaderWhen < 0 ? options.loader : argument(options.loaderWhen).IsTrue();
  if (!options.loadingText.empty()) {
    prepared.LoadingText = Vudide::LocalizedString::FromKey(std::string(options.loadingText));
  }
  prepared.UpdateResources = options.resources;
  prepared.UpdateAchievements = options.achievements;
  prepared.TimeoutTime = options.timeout;
  prepared.OutlivesLogout = options.outlivesLogout;
  // Comes after the fields are written, as that assignment would replace anything added before.
  if (options.funnel) Doors::CompleteFormForFunnel(prepared.Form);
  return prepared;
}

}  // namespace Api
