-- The headline of the day, by language.
return {
  [1] = "1.8.4 版本已上线，祝指挥官好运！",
  [3] = "Version 1.8.4 is here. Good luck, Commander!",
}
