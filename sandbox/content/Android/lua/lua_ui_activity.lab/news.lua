-- The headline of the day, by language. There is none in the package; hot updates bring it.
return {}
