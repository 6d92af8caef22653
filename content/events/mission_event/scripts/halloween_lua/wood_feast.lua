-- Soup, and then a dance round the table.
if hasMetPipwick() then pipwick.enter(28, 45, "bottom_left") end
together(camera.to(51, 45), camera.zoom(0.3), ferrow.run(45, 48), hasMetPipwick() and pipwick.run(47, 48) or wait(0))
quenby.greedy "Soup first. Dancing makes it slosh." "수프부터 먹자. 춤추면 출렁거리니까."
fadeOut("Eleven bowls later" "열한 그릇 뒤")
pibbo.enter(47, 42, "top_right")
tobble.enter(46, 42, "top_right")
quenby.enter(46, 43, "top_right")
tamsin.enter(46, 44, "top_right")
ferrow.enter(46, 46, "top_right")
if hasMetPipwick() then pipwick.enter(46, 47, "top_right") end
wendel.enter(49, 42, "top_right")
fadeIn()
wendel "Um. Everybody holds on to the one in front." "음. 다들 앞사람을 잡아."
sound "Story_Fanfare"
effect("confetti", 51, 45)
together(wendel.run(56, 42, 56, 48, 46, 48, 46, 42, 49, 42),
         inTurn(wait(0.25), pibbo.run(56, 42, 56, 48, 46, 48, 46, 42, 47, 42)),
         inTurn(wait(0.5), tobble.run(56, 42, 56, 48, 46, 48, 46, 42)),
         inTurn(wait(0.75), quenby.run(46, 42, 56, 42, 56, 48, 46, 48, 46, 43)),
         inTurn(wait(1), tamsin.run(46, 42, 56, 42, 56, 48, 46, 48, 46, 44)),
         hasMetPipwick() and inTurn(wait(1.25), pipwick.run(46, 42, 56, 42, 56, 48, 46, 48, 46, 47)) or wait(0))
tobble.surprised "Where's the captain?" "선장님은 어디 계셔?"
ferrow "I don't dance. I was guarding the soup." "나는 춤 안 춘다. 수프를 지키고 있었다."
quenby.surprised "It's empty!" "텅 비었잖아요!"
ferrow "I guarded it very closely." "아주 바짝 붙어서 지켰지."
reward "WOOD_FEAST"
together(camera.to(48, 45), camera.zoom(0.6))
camera.home(48, 45)
