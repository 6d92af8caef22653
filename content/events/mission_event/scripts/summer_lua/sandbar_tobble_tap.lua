together(tobble.act "wave1",
         tobble.mutter("Sun cream. Everywhere. Twice." "선크림. 온몸에. 두 번.", "Is that a crab or a cushion?" "저거 게야, 방석이야?"))
