-- Brings the game's events to the scripts that want them.
local events = {}

local listeners = {}

--- Calls the function whenever the event happens, with what it carries. Returns a function that ends this.
function events.on(name, listener)
    local all = listeners[name]
    if not all then
        all = {}
        listeners[name] = all
    end
    all[#all + 1] = listener
    return function()
        for i = #all, 1, -1 do
            if all[i] == listener then table.remove(all, i) end
        end
    end
end

--- Tells all who listen. One that fails is logged and does not keep the others, or the game, from going on.
function events.raise(name, ...)
    local all = listeners[name]
    if not all then return end
    for i = #all, 1, -1 do      -- backwards, since a listener may end itself
        local ok, failure = pcall(all[i], ...)
        if not ok then DebugExport.LogError("[" .. name .. "] " .. tostring(failure)) end
    end
end

return events
