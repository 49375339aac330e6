#pragma once

void RegisterWorldClasses();
