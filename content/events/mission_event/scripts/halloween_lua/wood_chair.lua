-- Wendel says a whole sentence.
if hasMetPipwick() then pipwick.enter(46, 46, "top_right") end
together(camera.to(53, 44), camera.zoom(0.1), pibbo.walk(50, 42), tobble.walk(49, 42), quenby.walk(52, 42), tamsin.walk(48, 43),
         ferrow.walk(47, 43), wendel.walk(56, 44), hasMetPipwick() and pipwick.walk(48, 42) or wait(0))
tobble "Everybody has a chair. Only Wendel hasn't." "다들 의자가 있는데 웬델만 없네."
quenby.happy "He has now. I always have a chair." "이제 있어. 의자도 늘 있지."
wait(0.3)
meanwhile(quenby.act("work1", 2))
build "HALLOWEEN_EVENT_OBJECT_PARTYCHAIR"
wendel.happy "I looked for home all night, and then home came and found me." "밤새 집을 찾아다녔는데, 집이 먼저 나를 찾아왔어."
together(pibbo.face "top_left", tobble.face "top_right", quenby.face "top_left",
         hasMetPipwick() and pipwick.face "bottom_left" or wait(0))
wait(1.2)
ferrow "Mild for the season." "이맘때치고 포근하군."
tamsin "Very mild. More soup, anybody?" "아주 포근하구나. 수프 더 먹을 사람?"
tobble.sad "I'm not crying. I have soup in my eye." "우는 거 아니야. 눈에 수프가 들어갔어."
pibbo.happy "Both eyes?" "양쪽 다?"
stays(pibbo, 50, 42, "bottom_left")
stays(tobble, 49, 42, "bottom_left")
stays(quenby, 52, 42, "bottom_left")
stays(tamsin, 48, 43, "bottom_left")
stays(wendel, 56, 44, "bottom_left")
together(camera.to(46, 46, 2), camera.zoom(0.8, 2), settle(ferrow, 38, 47, "bottom_left"),
         hasMetPipwick() and settle(pipwick, 35, 47, "bottom_left") or wait(0))
camera.home(46, 46)
