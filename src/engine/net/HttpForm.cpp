/*
 * Collects form fields and turns them into a request body with the content type to match. The
 * boundary decides the format: it is empty until the first file is added, and from then on Body
 * and ContentType both speak of multipart data. The body is built when it is asked for and kept
 * until another field comes.
 */
#include "engine/net/HttpForm.h"

#include <random>
#include <utility>

#include "engine/core/Class.h"

namespace engine {
namespace {

std::string UrlEncoded(const std::vector<HttpForm::Field>& fields) {
  std::string body;
  for (const HttpForm::Field& field : fields) {
    // Even a field with an empty name and value leaves a "=", so an empty body means that this is
    // the first field.
    if (!body.empty()) body += '&';
    body += PercentEncode(field.name) + '=' + PercentEncode(field.value);
  }
  return body;
}

// Names go between double quotes.
std::string Quoted(std::string_view name) {
  // A bare quote or line break would end the name or the header line early, so these are escaped;
  // other bytes, "%" among them, pass as they are.
  std::string quoted = "\"";
  for (const char c : name) {
    if (c == '"')
      quoted += "%22";
    else if (c == '\r' || c == '\n')
      quoted += c == '\r' ? "%0D" : "%0A";
    else
      quoted += c;
  }
  return quoted + '"';
}

std::string Multipart(const std::vector<HttpForm::Field>& fields, const std::string& boundary) {
  std::string body;
  for (const HttpForm::Field& field : fields) {
    body += "--" + boundary + "\r\nContent-Disposition: form-data; name=" + Quoted(field.name);
    // A field with an empty file name goes out as a plain field, even if AddFile added it.
    if (!field.fileName.empty())
      body += "; filename=" + Quoted(field.fileName) + "\r\nContent-Type: application/octet-stream";
    body += "\r\n\r\n" + field.value + "\r\n";
  }
  // The two dashes after the last boundary mark the end of the form.
  return body + "--" + boundary + "--\r\n";
}

std::string NewBoundary() {
  std::random_device random;
  std::string boundary = "form-";
  for (int i = 0; i < 4; ++i) boundary += std::to_string(random());
  return boundary;
}

}  // namespace

void HttpForm::Add(std::string name, std::string value) {
  fields_.push_back({std::move(name), std::move(value), {}});
  encoded_ = false;
}

void HttpForm::AddFile(std::string name, std::string fileName, std::string bytes) {
  // Made once and shared by later files, so a content type that was already read stays right.
  if (boundary_.empty()) boundary_ = NewBoundary();
  fields_.push_back({std::move(name), std::move(bytes), std::move(fileName)});
  encoded_ = false;
}

const std::string& HttpForm::Body() const {
  // Writes the mutable members in a const method without a lock, so two threads must not make the
  // first call at the same time.
  if (!encoded_) body_ = boundary_.empty() ? UrlEncoded(fields_) : Multipart(fields_, boundary_);
  encoded_ = true;
  return body_;
}

std::string HttpForm::ContentType() const {
  return boundary_.empty() ? "application/x-www-form-urlencoded"
                           : "multipart/form-data; boundary=" + boundary_;
}

std::string PercentEncode(std::string_view text) {
  static constexpr std::string_view plain =
      "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
  static constexpr char digits[] = "0123456789ABCDEF";
  std::string encoded;
  encoded.reserve(text.size());
  for (const char c : text) {
    // Unsigned, because a negative char would index before the digits. The byte 0xE9 gives digits
    // 14 and 9, "%E9".
    const auto byte = static_cast<unsigned char>(c);
    if (plain.find(c) != plain.npos)
      encoded += c;
    else
      encoded += {'%', digits[byte >> 4], digits[byte & 15]};
  }
  return encoded;
}

void Describe(Class<HttpForm>& type) {
  type.New<>().Method<&HttpForm::Add>().Property<&HttpForm::Body>();
}

}  // namespace engine
