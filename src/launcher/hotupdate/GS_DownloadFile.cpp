#include "launcher/hotupdate/GS_DownloadFile.h"

#include "engine/codecs/Text.h"
#include "util/UT_Math.h"

void GS_DownloadFile::ReadConfig(std::string_view kLine) {
  const std::vector<std::string_view> fields = engine::Split(kLine, '|');
  m_kBundleName = fields[0];
  if (fields.size() > 1) m_ulFileSize = UT_Math::ParseULong(fields[1]);
  if (fields.size() > 2) m_kFileMD5Code = fields[2];
}
