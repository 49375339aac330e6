#pragma once

void RegisterAppClasses();
