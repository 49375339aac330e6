#pragma once

void RegisterWidgetsClasses();
