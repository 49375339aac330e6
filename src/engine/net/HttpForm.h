#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/ClassFwd.h"

namespace engine {

// The fields of an HTTP form, in order; a name may come more than once. It is sent url-encoded (a blank is
// %20), or as multipart data when it holds a file.
class HttpForm {
 public:
  struct Field {
    std::string name;
    std::string value;
    std::string fileName;  // of a file only
  };

  void Add(std::string name, std::string value);
  void AddFile(std::string name, std::string fileName, std::string bytes);
  const std::vector<Field>& Fields() const { return fields_; }

  // Encoded at the first call after a field was added.
  const std::string& Body() const;
  std::string ContentType() const;

 private:
  std::vector<Field> fields_;
  std::string boundary_;  // between the parts of multipart data
  mutable std::string body_;
  mutable bool encoded_ = true;
};
void Describe(Class<HttpForm>& type);

// All bytes but letters, digits and "-._~" as % and two hexadecimal digits.
std::string PercentEncode(std::string_view text);

}  // namespace engine
