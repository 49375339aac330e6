/*
 * Declares the single call that registers the stores' classes.
 */
#pragma once

void RegisterStoresClasses();
