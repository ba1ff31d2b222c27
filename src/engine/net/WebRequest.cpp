/*
 * Carries a web call through its life: the constructor hands a shared Transfer to the network, and
 * the getters for the outcome read it through Answer, which shows an empty one until the exchange
 * is over. Answer is also where the time limit is noticed. A call that fails on this side, by a
 * bad header or by time, gets a finished Transfer in place of the first.
 */
#include "engine/net/WebRequest.h"

#include <strings.h>

#include <algorithm>

#include "engine/base/ProcessState.h"
#include "engine/base/Threads.h"
#include "engine/net/Transfer.h"
#include "engine/world/Time.h"

namespace {

Static<std::string> authority;

constexpr struct {
  int status;
  const char* name;
} statusNames[] = {
    {200, "OK"},
    {201, "Created"},
    {202, "Accepted"},
    {204, "No Content"},
    {206, "Partial Content"},
    {301, "Moved Permanently"},
    {302, "Found"},
    {303, "See Other"},
    {304, "Not Modified"},
    {307, "Temporary Redirect"},
    {308, "Permanent Redirect"},
    {400, "Bad Request"},
    {401, "Unauthorized"},
    {403, "Forbidden"},
    {404, "Not Found"},
    {405, "Method Not Allowed"},
    {408, "Request Timeout"},
    {409, "Conflict"},
    {410, "Gone"},
    {413, "Content Too Large"},
    {415, "Unsupported Media Type"},
    {422, "Unprocessable Content"},
    {429, "Too Many Requests"},
    {500, "Internal Server Error"},
    {501, "Not Implemented"},
    {502, "Bad Gateway"},
    {503, "Service Unavailable"},
    {504, "Gateway Timeout"},
};

// A status outside the list gives its number as text: 404 is "Not Found", 418 is "418".
std::string NameOf(int status) {
  const auto* found = std::find_if(std::begin(statusNames), std::end(statusNames),
                                   [status](const auto& entry) { return entry.status == status; });
  return found == std::end(statusNames) ? std::to_string(status) : found->name;
}

bool HasLineBreak(const std::string& text) { return text.find_first_of("\r\n") != std::string::npos; }

}  // namespace

namespace engine {

class WebExchange {
 public:
  explicit WebExchange(WebCall call) : transfer(std::make_shared<Transfer>()) {
    Threads::MustBeMain();
    transfer->call = std::move(call);
    transfer->authority = *authority;
    const WebCall& asked = transfer->call;
    // With a limit of 15 at 100 seconds of real time this is 115. Without a limit due stays 0 and
    // Answer skips the check.
    if (asked.timeOut > 0) due = Time::Real() + asked.timeOut;
    for (const auto& [name, value] : asked.headers) {
      if (HasLineBreak(name) || HasLineBreak(value)) {
        Fail("The header " + name + " has a line break in it.");
        // Fail has replaced the transfer that the loop still refers to, so neither the loop nor
        // Begin may go on.
        return;
      }
    }
    Network::Begin(transfer);
  }
  ~WebExchange() { Network::BreakOff(*transfer); }

  // Empty until the exchange is over. The game's own clock counts the time, so that a test can let it run out.
  const Transfer& Answer() {
    // Checked only when somebody asks. An exchange that is over by then keeps its result, even if
    // the time has passed.
    if (!transfer->isOver && due > 0 && Time::Real() >= due) {
      Network::BreakOff(*transfer);
      Fail("The server did not answer in time.");
    }
    static const Transfer nothing;
    return transfer->isOver ? *transfer : nothing;
  }
  const std::string& Url() const { return transfer->call.url; }

 private:
  void Fail(std::string error) {
    // A new Transfer rather than a change to the old one, which the network was handed too and may
    // still hold. The call is copied so that Url still has its text.
    auto failed = std::make_shared<Transfer>();
    failed->call = transfer->call;
    failed->result = WebResult::ConnectionError;
    failed->error = std::move(error);
    failed->isOver = true;
    transfer = std::move(failed);
  }

  std::shared_ptr<Transfer> transfer;
  double due = 0;
};

}  // namespace engine

WebRequest::WebRequest(WebCall call) : exchange(std::make_shared<engine::WebExchange>(std::move(call))) {}

WebResult WebRequest::Result() const { return exchange->Answer().result; }

std::string WebRequest::Error() const {
  return Result() == WebResult::HttpError ? "HTTP " + std::to_string(Status()) + " " + StatusName()
                                          : exchange->Answer().error;
}

const std::string& WebRequest::Url() const { return exchange->Url(); }
int WebRequest::Status() const { return exchange->Answer().status; }
std::string WebRequest::StatusName() const { return NameOf(Status()); }
const std::string& WebRequest::Body() const { return exchange->Answer().body; }
const WebHeaders& WebRequest::Headers() const { return exchange->Answer().headers; }
int64_t WebRequest::BytesReceived() const { return exchange->Answer().received; }
int64_t WebRequest::BytesSent() const { return exchange->Answer().sent; }

std::string WebRequest::Header(std::string_view name) const {
  for (const auto& [key, value] : Headers()) {
    // The sizes are compared first, or "Content" would find "Content-Type". A string_view need not
    // end with a zero, so the comparison gets a length.
    if (key.size() == name.size() && strncasecmp(key.data(), name.data(), name.size()) == 0) return value;
  }
  return {};
}

// Holds for requests made from now on, as each takes its own copy when it is constructed.
void WebRequest::TrustAuthority(const std::string& file) { authority = file; }
