together(camera.to "TEAROOM", quenby.run "TEAROOM")
quenby "New beams, new windows, and a kettle that whistles in tune." "새 기둥에 새 창문, 그리고 음정이 맞는 주전자까지." {Background = "plan_tearoom:LEFT"}
pibbo "How long will that take?" "얼마나 걸려?"
quenby.happy "Five minutes. Maybe six. Go and bake something." "오 분. 어쩌면 육 분. 가서 뭐라도 굽고 있어."
sound "Story_Hammer"
show("TEAROOM", "Work_1")
stays(quenby, 31, 39, "bottom_left")
