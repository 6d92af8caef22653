-- The hill has more snow than it knows what to do with.
fadeOut("Up on the hill" "언덕 위에서")
gatherRoundTree(tamsin, wendel, quenby)
fadeIn()
tamsin "Forty years of knitting, dears, and at last a tree with cold feet." "사십 년을 떴는데, 드디어 발 시린 나무를 만났구나."
wendel.happy "Um. I've got cold feet too." "음. 나도 발 시려."
quenby.greedy "I'll string the popcorn! Most of it." "팝콘은 내가 꿸게! 거의 다."
camera.zoom(0.5)
