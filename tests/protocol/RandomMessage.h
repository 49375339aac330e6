#pragma once

#include <google/protobuf/descriptor.h>
#include <google/protobuf/dynamic_message.h>

#include <random>

// The protocol as the Protocol Buffers library knows it, from the schema file of the scripts.
class OfficialProtocol {
 public:
  OfficialProtocol();

  const google::protobuf::FileDescriptor& File() const { return *file_; }
  std::unique_ptr<google::protobuf::Message> New(const std::string& type) const;

 private:
  google::protobuf::DescriptorPool pool_;
  const google::protobuf::FileDescriptor* file_ = nullptr;
  mutable google::protobuf::DynamicMessageFactory factory_;
};

// Fills a message, and what it holds, with values of every size. Optional fields are absent or off their
// default.
void FillAtRandom(google::protobuf::Message& message, std::mt19937& random);
