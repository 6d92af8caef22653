standUnderApples {33, 20, 33, 19}
