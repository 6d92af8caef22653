sound "EasterEgg_AppleDrop"
playProp("apple", 30, 23, "fall1")
