pibbo.mutter("Mind the oven, it's hot!" "오븐 조심해, 뜨거워!", "It smells of cinnamon." "시나몬 냄새가 나.")
