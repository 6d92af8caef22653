-- What Pibbo does with a free moment, once the fountain runs.
pibbo.walk "FOUNTAIN"
pibbo.think("I wish for a bigger oven." "더 큰 오븐을 갖게 해 주세요.", "Do buttons count as coins?" "단추도 동전으로 쳐 줄까?")
wait(6)
