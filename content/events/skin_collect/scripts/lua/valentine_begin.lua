-- Somebody has a very full bag.
fadeOut("The post is early" "우편이 일찍 왔어요")
gatherRoundTree(hasMetPipwick() and pipwick or quenby, ferrow, pibbo, tamsin)
fadeIn()
if hasMetPipwick() then
    pipwick.cheer "Announcing: thank-you letters! The whole town has been writing." "알립니다! 감사 편지입니다! 온 마을이 편지를 썼어요."
else
    quenby.cheer "Thank-you letters! The whole town has been writing." "감사 편지 왔어! 온 마을이 편지를 썼어."
end
ferrow "I wrote none. That one is not from me." "난 안 썼다. 그것도 내가 쓴 게 아니다."
pibbo "It says: \"Your buns are tolerable.\"" "\"빵이 먹을 만하더군.\"이라고 적혀 있는데요."
tamsin.happy "That's the nicest thing he has ever written, dear." "저 양반이 쓴 것 중에 제일 다정한 말이란다."
if hasMetPipwick() then
    pipwick "One letter for each stage you clear. Some of them rattle!" "스테이지를 깰 때마다 한 통씩 드려요. 달그락거리는 것도 있어요!"
else
    quenby "One letter for each stage you clear. Some of them rattle!" "스테이지를 깰 때마다 한 통씩 줄게. 달그락거리는 것도 있어!"
end
camera.zoom(0.5)
