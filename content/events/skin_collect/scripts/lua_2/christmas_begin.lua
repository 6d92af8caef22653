-- The hill has more snow than it knows what to do with.
fadeOut("Up on the hill" "언덕 위에서")
gatherRoundTree(tamsin, wendel, quenby)
fadeIn()
tamsin "Forty years of knitting, dears, and this tree still has cold feet." "사십 년을 떴는데, 이 나무는 아직도 발이 시리구나."
wendel.happy "Um. I've got cold feet too." "음. 나도 발 시려."
quenby.greedy "I'll string the popcorn! Most of it." "팝콘은 내가 꿸게! 거의 다."
camera.zoom(0.5)
