camera.to(29, 31)
ferrow.enter(26, 28, "top_right")
ferrow.walk(28, 30)
sound "Story_Bump"
camera.shake(0.4)
ferrow.surprised "Barnacles! That same stone, every morning for eleven years!" "에잇, 따개비 같은 돌부리! 십일 년째 아침마다 걸리다니!"
pibbo "Captain Ferrow! Have you tried walking round it?" "페로우 선장님! 돌아서 가 보신 적은 있으세요?"
ferrow "A captain holds his course." "선장은 항로를 바꾸지 않는다."
aMomentLater()
build "PAVING"
choose "PAVING"
ferrow.walk(28, 29, 27, 29)
ferrow "Hm. Smooth. Level. Nothing to complain about." "흠. 매끈하군. 평평하고. 불평할 게 없어."
ferrow.sad "I shall miss that stone." "그 돌이 그립겠군."
stays(ferrow, 27, 29, "top_right")
together(announce "AREA01_TEAROOM", announce "AREA01_FOUNTAIN", announce "AREA01_TERRACE_1")
