function script_start()
    return "hello"
end
