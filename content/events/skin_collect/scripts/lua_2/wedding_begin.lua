-- The hill hears of the wedding.
fadeOut("News from the mill" "풍차에서 온 소식")
gatherRoundTree(wendel, quenby, pibbo)
fadeIn()
pibbo.happy "The hedgehogs are getting married, down at the quay!" "고슴도치들이 결혼한대! 저 아래 부두에서!"
wendel "Um. I'm bringing the flowers. And a very long spoon." "음. 꽃은 내가 가져갈게. 아주 긴 숟가락도."
quenby "For the cake?" "케이크 먹게?"
wendel "For shaking hands." "악수하려고."
camera.zoom(0.5)
