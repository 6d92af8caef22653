-- A comment's "quoted" "texts" stay as they are.
pibbo.happy "A \"key\"!"
            "열쇠다!"
tobble "TALK_KEY"
beat() endTalk()
pibbo.mutter("A", "B") pibbo.think "A" pibbo.feel(3)
pibbo.enter(30, 30, "left") pibbo.leave() pibbo.reappear()
pibbo.walk(30, 31, 30, 32) pibbo.run "DOOR" pibbo.slide(30, 30, 1)
pibbo.act("wave1", 2) pibbo.gesture("wave1", 2) pibbo.keep "work1" pibbo.face "top_left" pibbo.wear "default"
pibbo.stay(30, 30, "left", "work1") pibbo.roam(30, 30) stays(pibbo, 30, 30, "left")
camera.to(30, 30) camera.to(pibbo, 2) camera.cut "DOOR" camera.zoom(0.2) camera.shake() camera.home(30, 30)
fadeOut "A" fadeIn() wait(1)
build "DOOR" show "MENU" remove "WOOD" buildGroup "TABLES" removeGroup "WEEDS" choose "ROOF"
toggle "FOUNTAIN" move("BOAT", 20, 20, 2) openArea(2) weather("rain", "night")
prop("A", 30, 30) moveProp("A", 31, 31, 1) removeProp "A"
effect("A", 30, 30) moveEffect("A", 31, 31, 1) removeEffect "A"
sound "A" music "A" picture "A" cutScene("A", "B") aMomentLater() announce "A" reward "A"
