#pragma once

void RegisterHelperClasses();
