standUnderApples {36, 23, 35, 22, 37, 23}
