-- The flour has run out, and the gate to the mill opens.
tobble.surprised "Pibbo. I've looked in the sack. I've looked under the sack." "피보. 자루 안을 봤어. 자루 밑도 봤고."
tobble.sad "There's no flour left." "밀가루가 하나도 없어."
tamsin "The old mill is behind that gate. Nobody has been there in years." "저 문 뒤에 오래된 풍차가 있단다. 몇 년째 아무도 안 갔지."
together(camera.to("GATE", 1.5), pibbo.run "GATE", quenby.run(36, 30))
pibbo "Locked. I wonder whether my key..." "잠겼네. 혹시 내 열쇠로..."
build "GATE"
openArea(2)
camera.to("MILL", 1.5)
pibbo.happy "Best key I ever had." "이렇게 좋은 열쇠는 처음이야."
camera.home(37, 31)
