camera.to "ROOF"
weather("rain", "day")
together(pibbo.walk(30, 34), tobble.walk(30, 33))
prop("pot", 30, 32)
tobble.sad "It's raining in the kitchen. That was my last pot." "부엌에 비가 새. 저게 마지막 냄비였는데."
pibbo "We still have your hat." "아직 네 모자가 있잖아."
tobble.surprised "Mend the roof. Now, please." "지붕 고쳐. 지금 당장."
wait(0.3)
meanwhile(pibbo.act("work1", 3))
sound "Story_Hammer"
build "ROOF"
choose "ROOF"
removeProp "pot"
weather("fine", "day")
sound "Story_Sparkle"
pibbo.happy "And now the sun comes out. Of course it does." "다 고치니까 해가 나네. 그럼 그렇지."
