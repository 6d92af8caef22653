-- Spring comes up the hill, a little late.
fadeOut("Spring comes up the hill" "언덕에도 봄이 왔어요")
gatherRoundTree(wendel, pibbo, quenby)
fadeIn()
wendel "Um. This tree is shy." "음. 이 나무는 수줍어."
pibbo.happy "We brought it a feast! That helps with shy." "잔치를 가져왔어! 수줍을 땐 잔치가 최고야."
wendel.surprised "Does it?" "그래?"
quenby.greedy "It does if there's cake." "케이크가 있으면 그렇지."
camera.zoom(0.5)
