-- The reward of the season's offer in the years without a slide: teacups that go round.
if hasMetPipwick() then pipwick.enter(29, 29, "bottom_left") end
together(camera.to(29, 24), camera.zoom(0.15), quenby.enter(28, 25, "bottom_right"), pibbo.enter(27, 26, "bottom_right"),
         tobble.enter(26, 27, "bottom_right"))
quenby "I only wanted to stir my tea. Then I sat in it." "차만 저으려고 했거든. 근데 내가 타 버렸어."
wait(0.3)
meanwhile(quenby.act("work1", 2))
build "AREA_SUMMER01_CAROUSEL"
pibbo.surprised "Teacups! And they go round!" "찻잔이다! 게다가 돌아가!"
quenby.happy "Five cups, one speed. I call it whoops." "찻잔은 다섯, 속도는 하나. 이름은 '어어어'야."
pibbo.cheer "Everybody in!" "다들 타!"
sound "Story_Fanfare"
effect("sparkles", 29, 23)
tobble.sad "I packed for a beach. Not for a teaspoon's life." "바닷가 짐만 쌌는데. 찻숟가락 신세가 될 줄은 몰랐어."
pibbo.happy "Which way is the sea?" "바다가 어느 쪽이야?"
tobble.surprised "All of them!" "전부 다!"
stays(pibbo, 27, 26, "bottom_left")
together(camera.to(32, 32), camera.zoom(1))
