#pragma once

void RegisterCameraClasses();
