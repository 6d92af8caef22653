camera.to "HILL_BENCH"
together(pibbo.walk(30, 30), tamsin.walk(30, 32), tobble.walk(31, 30))
tamsin "Jam must cool for an hour. Grandmother did her waiting here." "잼은 한 시간 식혀야 해. 할머니는 여기서 기다리셨지."
pibbo.sad "A whole hour? Of doing nothing?" "한 시간이나요? 아무것도 안 하고요?"
meanwhile(pibbo.act("work1", 3))
sound "Story_Hammer"
build "HILL_BENCH"
ferrow.enter(23, 31, "top_right")
ferrow.walk(28, 31)
ferrow "Call that a lake? I have spilt more than that." "저걸 호수라고? 내가 쏟은 물도 저것보단 많았다."
tobble "Then why did you walk all the way up, captain?" "그럼 왜 여기까지 걸어 올라오셨어요, 선장님?"
ferrow.happy "Somebody has to test the bench." "누군가는 벤치를 시험해 봐야 할 것 아니냐."
ferrow.enter(28, 31, "top_right")
