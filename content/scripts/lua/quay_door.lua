together(camera.to "DOOR", pibbo.walk "DOOR", tobble.walk(29, 32))
pibbo.face "top_right"
meanwhile(pibbo.act("work1", 3))
sound "Story_Hammer"
build "DOOR"
pibbo.happy "The key fits! Well, after I turned it the right way up." "열쇠가 맞아! 거꾸로 꽂았던 것만 빼면."
tobble "Is it very dark in there? Are there spiders?" "안이 많이 어두워? 거미는 없어?"
pibbo.surprised "Tobble. The oven is still here. It's enormous." "토블. 오븐이 그대로 있어. 엄청 커."
tobble.cheer "An oven! Out of my way, spiders!" "오븐이라고! 거미들아, 비켜!"
