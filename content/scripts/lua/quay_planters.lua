together(camera.to(30, 36), tobble.walk(30, 36), quenby.walk(30, 34))
tobble.happy "Thyme, mint and parsley. A cook needs something green." "타임, 민트, 파슬리. 요리사에게는 초록색이 필요해."
fadeOut("Much digging later" "한참 흙을 판 뒤")
showGroup("PLANTERS", "Complete_1")
fadeIn()
sound "Story_Sparkle"
prop("butterfly", 30, 38)
moveProp("butterfly", 31, 35, 1.5)
tobble "Look, a butterfly! And... where is the parsley?" "봐, 나비야! 그런데... 파슬리는 어디 갔지?"
quenby.greedy "Mmf. Which one was the parsley?" "우물우물. 어떤 게 파슬리였는데?"
