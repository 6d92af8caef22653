-- What there is to do at a thing that invites to nothing else
tobble.muse()
