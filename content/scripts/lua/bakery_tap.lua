pibbo.mutter("Mind the oven, it is hot!" "오븐 조심해, 뜨거워!", "It smells of cinnamon." "시나몬 냄새가 나.")
