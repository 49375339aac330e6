#pragma once

// What UT_LOD shows and hides by its distance from the point that the camera looks at.
class ILOD {
 public:
  // Called at every check, whether or not the answer has changed.
  virtual void SetEnableWithDistance(bool bEnable) = 0;

 protected:
  ~ILOD() = default;
};
