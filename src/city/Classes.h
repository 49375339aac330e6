#pragma once

void RegisterCityClasses();
