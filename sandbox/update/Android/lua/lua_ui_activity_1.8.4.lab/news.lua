-- The headline of the day, by language.
return {
  [1] = "冬日集市开张了，欢迎光临！",
  [3] = "The winter fair has opened. Come and visit!",
}
