#pragma once

#include <deque>
#include <functional>
#include <map>

#include "soak/Dice.h"
#include "walks/Target.h"

// Touches, drags, pinches and types at random. He aims mostly at what he sees, and prefers what he has seldom
// touched, so that he gets everywhere.
class RandomPlayer {
 public:
  // `play` plays so many frames.
  RandomPlayer(uint64_t seed, std::function<void(int frames)> play) : dice_(seed), play_(std::move(play)) {}

  void Act();
  void PressBack();
  // Taps an uncovered control whose name is one of these; false if there is none.
  bool TapNamed(std::initializer_list<std::string_view> names);
  bool TapControl();  // any

  const std::map<std::string, int>& Counts() const { return counts_; }  // of each kind of action
  std::string LastActions() const;

 private:
  using Place = Target::Place;

  std::optional<Place> Choose(std::vector<Place> places);
  engine::Vector2 AnyPixel();
  void Note(const std::string& kind, const Place& place = {});

  bool TapInWorld();
  void Tap(const Place& place);
  void Type();
  void Drag();
  void Pinch();
  void Mash();

  Dice dice_;
  const std::function<void(int)> play_;
  std::map<std::string, int> counts_;
  std::map<std::string, int> touches_;  // by the kind of object
  std::deque<std::string> lastActions_;
};
