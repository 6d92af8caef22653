sound "EasterEgg_AppleDrop"
playProp("apple", 30, 20, "fall1")
