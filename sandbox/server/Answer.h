#pragma once

#include <cstdint>
#include <string>

#include "protocol/Common.h"

// A form is a list of named values.
void AddTo(Protocol::ST_ResponForm_PB& form, std::string key, std::string bytes);

// What a server answers: named values. Numbers stand there with their highest byte first.
class Answer {
 public:
  void Add(std::string key, std::string bytes) { AddTo(form_, std::move(key), std::move(bytes)); }
  void AddUint32(std::string key, uint32_t number) { Add(std::move(key), Bytes(number, 4)); }
  void AddUint64(std::string key, uint64_t number) { Add(std::move(key), Bytes(number, 8)); }

  // As it is sent, packed when it is long. The client tells the id once it has read the answer.
  std::string Encode(uint64_t id);

  static std::string Bytes(uint64_t number, size_t size);

 private:
  Protocol::ST_ResponForm_PB form_;
};
