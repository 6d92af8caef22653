standUnderApples {34, 24, 34, 25}
