#pragma once

void RegisterUiScreensClasses();
