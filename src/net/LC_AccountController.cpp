/*
 * Signs out of Google Play, Facebook and Twitter in turn, without asking which of them was used.
 */
#include "net/LC_AccountController.h"

#include "engine/platform/services/MobileServices.h"

void LC_AccountController::SignOutAll() {
  engine::MobileServices& services = engine::MobileServices::Instance();
  services.googlePlay.SignOut();
  services.facebook.SignOut();
  services.twitter.SignOut();
}
