-- Shade for everybody, and a chair for one.
if hasMetPipwick() then comes(pipwick, 29, 30, "bottom_left") end
together(camera.to(25, 32), camera.zoom(0.15), pibbo.walk(28, 30), tamsin.walk(22, 33), quenby.walk(28, 33),
         hasMetPipwick() and pipwick.run(25, 30) or wait(0))
buildGroup "PARASOLS"
pibbo "Three parasols. Who needs shade the most?" "파라솔이 세 개야. 그늘이 제일 급한 사람?"
if hasMetPipwick() then pipwick.sad "Me, please. I'm getting shorter." "저요. 점점 작아지고 있어요."
else quenby.sad "Me! My ice cream is getting shorter." "나! 아이스크림이 점점 작아져." end
build "AREA_SUMMER01_CHAIR"
tamsin.happy "I have my own chair, dears. The same one since I was six." "나는 내 의자가 있단다. 여섯 살 때부터 쓰던 거지."
quenby.surprised "But it's tiny!" "엄청 작은데요!"
tamsin "It always was. I sit down in June and get up in August." "원래 작았단다. 유월에 앉으면 팔월에나 일어나지."
tamsin.slide(23, 32, 0.4)
sound "Story_Bump"
tamsin.surprised "Ah. There. That will be August, then." "어머. 됐다. 그럼 팔월에 보자꾸나."
pibbo.cheer "Everybody pull!" "다 같이 당겨!"
together(pibbo.run(24, 34), quenby.run(26, 35), hasMetPipwick() and pipwick.run(26, 30) or wait(0))
camera.shake(0.4, 6)
tamsin.slide(22, 33, 0.3)
sound "Story_Bump"
stays(pibbo, 24, 34, "bottom_right")
stays(tamsin, 22, 33, "bottom_right")
together(camera.to(32, 32), camera.zoom(1), settle(quenby, 36, 30, "bottom_left"),
         hasMetPipwick() and settle(pipwick, 25, 30, "bottom_right") or wait(0))
