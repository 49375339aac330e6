#pragma once

void RegisterDeviceClasses();
