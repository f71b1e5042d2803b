#include "engine/device/WebRequest.h"

#include "engine/base/Text.h"

namespace Engine {

std::string WebRequest::Header(std::string_view name) const {
  for (const HttpHeader& header : _reply.headers) {
    if (EqualsIgnoringCase(header.name, name)) return header.value;
  }
  return "";
}

void WebRequest::Cancel() {
  WebReply reply;
  reply.result = WebResult::Cancelled;
  reply.error = "Cancelled";
  Finish(std::move(reply));
}

void WebRequest::SetProgress(float uploaded, float downloaded) {
  _uploaded = uploaded;
  _downloaded = downloaded;
}

void WebRequest::Finish(WebReply reply) {
  if (IsDone()) return;
  _reply = std::move(reply);
  if (_reply.status > 0) SetProgress(1, 1);
}

}  // namespace Engine
