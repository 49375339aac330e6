#pragma once

void RegisterLoginClasses();
