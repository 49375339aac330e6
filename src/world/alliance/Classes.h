#pragma once

void RegisterAllianceClasses();
