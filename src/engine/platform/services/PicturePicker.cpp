/*
 * Lets the player choose an image and saves its middle as a square PNG of at most 512 pixels a
 * side. PickPicture is a coroutine that waits for the dialog, decodes the file, has Square cut and
 * shrink it, and sends the object the path of the result. When nothing is chosen or the file can't
 * be decoded, it ends without a message.
 */
#include "engine/platform/services/PicturePicker.h"

#include <algorithm>

#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "engine/graphics/Picture.h"
#include "engine/platform/FileDialog.h"
#include "engine/platform/Files.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Each pixel is the mean of those that it stands for.
static Picture Square(const Picture& from, int longestSide) {
  // The cut is the largest centred square, and the result is never larger than it. For 800 by 600
  // the cut is 600, the side 512, left 100 and low 0.
  const int cut = std::min(from.width, from.height), side = std::min(cut, longestSide);
  const int left = (from.width - cut) / 2, low = (from.height - cut) / 2;
  Picture square{side, side, {}};
  square.pixels.reserve(size_t(side) * side * 4);
  for (int y = 0; y < side; ++y)
    for (int x = 0; x < side; ++x) {
      // As side is at most cut, each range holds at least one pixel and the division below is
      // never by zero. With 600 to 512, x = 0 covers column 0 and x = 5 covers columns 5 and 6.
      const int x0 = x * cut / side, x1 = (x + 1) * cut / side;
      const int y0 = y * cut / side, y1 = (y + 1) * cut / side;
      int sums[4] = {};
      for (int row = y0; row < y1; ++row)
        for (int column = x0; column < x1; ++column) {
          const uint8_t* pixel = &from.pixels[(size_t(low + row) * from.width + left + column) * 4];
          for (int i = 0; i < 4; ++i) sums[i] += pixel[i];
        }
      for (const int sum : sums) square.pixels.push_back(uint8_t(sum / ((x1 - x0) * (y1 - y0))));
    }
  return square;
}

Task PickPicture(Ref<SceneObject> object, std::string operation, std::string file) {
  constexpr int longestSide = 512;
  const auto dialog = std::make_shared<FileDialog>("*.png *.jpg *.jpeg *.PNG *.JPG *.JPEG");
  // Without a dialog the wait below has nothing to wait for and the file is empty, so this is the
  // only message sent.
  if (!dialog->HasOpened()) object->Send(operation, std::string());
  co_await dialog;
  if (dialog->File().empty()) co_return;
  const auto picture = Picture::Decode(Files::Read(dialog->File()));
  if (!picture) {
    Log::Error(Concat("Not a picture: ", dialog->File()));
    co_return;
  }
  // Written before the message, so the receiver can read the file at once.
  Files::Write(file, Square(*picture, longestSide).EncodePng());
  object->Send(operation, file);
}

}  // namespace engine
