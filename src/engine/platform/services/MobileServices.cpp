/*
 * Records the requests made to phone services and answers them from fields that the caller can
 * set. Tell appends a request to the list, Ask does so and reports whether the set answer is a
 * success, and Reply passes that answer to a callback before the call returns. One shared set of
 * services lives as long as the program.
 */
#include "engine/platform/services/MobileServices.h"

#include <stdexcept>
#include <utility>

namespace engine {

static constexpr const char* notAvailable = "not available on this device";

void MobileService::Tell(std::string operation, std::vector<std::string> arguments) {
  calls.push_back({std::move(operation), std::move(arguments)});
}

bool MobileService::Ask(std::string operation, std::vector<std::string> arguments) {
  Tell(std::move(operation), std::move(arguments));
  return answer == Answer::Success;
}

void MobileService::Reply(const Done& done) const {
  // The callback is then never called, and Ask counts silence as no success.
  if (answer == Answer::Silence) return;
  const bool success = answer == Answer::Success;
  done(success, success ? "" : notAvailable);
}

void SignInService::Start(std::vector<std::string> requests, const Done& done) {
  Tell("Start", std::move(requests));
  // Depends on canStart and not on the answer, so a service can start and still refuse to sign in.
  started_ = canStart;
  done(started_, started_ ? "" : notAvailable);
}

void SignInService::SignIn(std::vector<std::string> permissions, const Done& done) {
  // Set before the reply, so the callback already sees the new state. An attempt that doesn't
  // succeed also ends an earlier sign-in.
  signedIn_ = Ask("SignIn", std::move(permissions));
  Reply(done);
}

void SignInService::SignOut() {
  Tell("SignOut");
  signedIn_ = false;
}

PushService::State PushService::Check() {
  return Ask("Check") ? State::Ready : failure;
}

void AttributionService::SendEvent(const std::string& name,
                                   const OrderedMap<std::string, std::string>& values) {
  std::vector<std::string> arguments{name};
  // The name comes first, then the pairs: "level" with n = 3 is recorded as "level", "n=3".
  for (const auto& [key, value] : values) arguments.push_back(key + "=" + value);
  Tell("SendEvent", std::move(arguments));
}

std::optional<std::string> PhoneIds::AdvertisingId() {
  return Ask("AdvertisingId") ? std::optional(advertisingId) : std::nullopt;
}

std::optional<std::string> PhoneIds::AndroidId() {
  Tell("AndroidId");
  // The set answer plays no part here; an absent androidId is itself the failure.
  return androidId;
}

void StorePage::Open(const std::string& application, const std::string& store) {
  if (!Ask("Open", {application, store})) throw std::runtime_error("no store on this device");
}

MobileServices& MobileServices::Instance() {
  static MobileServices services;
  return services;
}

}  // namespace engine
