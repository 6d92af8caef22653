ferrow.act "idle2"
wait(9)
ferrow.think("No tide here. I checked." "여긴 밀물이 없군. 확인했다.",
             "An owl. It knows something." "부엉이군. 뭔가 아는 눈치다.")
wait(60)
