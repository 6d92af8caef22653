pipwick.act "idle2"
wait(15)
pipwick.think("My kind of wood!" "딱 제 취향의 숲이에요!",
              "Six lanterns and me. Seven!" "등불 여섯에 저까지, 일곱!")
wait(54)
