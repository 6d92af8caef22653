-- Pibbo writes down what there is.
if not whoComes({31, 29, 30, 29, 32, 30, 32, 29}, pibbo) then return pibbo.muse() end
pibbo.gesture("work1", 3)
wait(1.5)
pibbo.mutter("Today: buns. Tomorrow: buns." "오늘은 빵. 내일도 빵.",
             "Soup of the day: bun." "오늘의 수프: 빵.",
             "Buns: many. The rest: none." "빵: 많음. 다른 것: 없음.")
