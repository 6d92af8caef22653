ScriptSet = {}
