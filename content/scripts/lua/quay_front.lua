together(camera.to "FRONT", pibbo.walk "FRONT", tobble.walk(29, 33))
tobble "Nobody buys buns from a wall. We need an awning and a sign." "벽에서 빵을 살 사람은 없어. 차양이랑 간판이 필요해." {Background = "plan_bakery:LEFT"}
wait(0.3)
meanwhile(pibbo.act("work1", 3))
sound "Story_Hammer"
together(build "BAKERY", build "FRONT")
choose "FRONT"
effect("steam", 31, 35)
tobble.happy "And the first tray is out. Cinnamon!" "첫 판이 나왔어. 시나몬 빵이야!"
quenby.enter(27, 14, "top_left")    -- just out of sight; from further away she would be there at once
quenby.run(28, 31)
quenby.greedy "I smelled that from inside a boiler. Are those for anybody?" "보일러 안에서도 냄새가 나더라. 그거 임자 있어?"
pibbo "They're for whoever helps us mend the town." "마을 고치는 걸 도와주는 사람 거야."
quenby.cheer "Quenby. Inventor. I start now, and I take my wages in buns." "난 발명가 퀸비야. 지금부터 일할게. 월급은 빵으로 줘."
removeEffect "steam"
stays(quenby, 28, 31, "top_right")
