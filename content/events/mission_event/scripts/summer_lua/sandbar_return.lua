-- Whenever the sand shows again: a line for each.
fadeOut()
camera.zoom(0.5, 0)
camera.cut(31, 33)
pibbo.enter(32, 32, "bottom_left")
tobble.enter(31, 33, "bottom_left")
quenby.enter(34, 32, "bottom_left")
tamsin.enter(30, 34, "bottom_left")
ferrow.enter(31, 36, "bottom_left")
if hasMetPipwick() then pipwick.enter(33, 30, "bottom_left") end
fadeIn()
ferrow "I have raked the sand. Not for anybody." "모래를 골라 놨다. 누구 때문은 아니다."
tobble "I packed for two weeks this time." "이번엔 보름 치를 싸 왔어."
quenby.happy "The freezer's mended! Now it only freezes ice, and one spoon." "냉동고 고쳤어! 이제 얼음만 얼려. 그리고 숟가락 하나."
tamsin "Somebody kept my chair warm. I suspect the sun, dears." "누가 내 의자를 데워 놨구나. 아무래도 해님이겠지."
if hasMetPipwick() then
    pipwick.cheer "Announcing: the tower still stands! Nearly up to the first floor!" "알립니다! 탑이 아직 서 있습니다! 일 층까지는요!"
end
pibbo.cheer "Last one in the water is a dumpling!" "물에 꼴찌로 들어가면 만두!"
tobble.act "surprise1"
together(camera.to(32, 32), camera.zoom(1))
camera.home(32, 32)
