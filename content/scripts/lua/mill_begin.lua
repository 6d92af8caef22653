together(camera.to "MILL", quenby.run "MILL", pibbo.walk(41, 30))
quenby.greedy "Oh, look at those cogs. I'm going to take it all apart." "와, 저 톱니바퀴 좀 봐. 전부 분해해 버려야지."
pibbo "And put it back together?" "그리고 다시 조립할 거지?"
quenby "That's the slow part. Give me half an hour." "그게 제일 오래 걸려. 삼십 분만 줘."
quenby.leave()
sound "Story_Hammer"
show("MILL", "Work_1")
tobble.walk(40, 30)
tobble.sad "I'll wait right here, in case anything falls off." "뭐가 떨어질지도 모르니까 난 여기서 기다릴래."
tobble.stay(40, 30, "top_right", "sad1")
tobble.keep "sad1"
