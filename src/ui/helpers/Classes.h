#pragma once

void RegisterUiHelperClasses();
