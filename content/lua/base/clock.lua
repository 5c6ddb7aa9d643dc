-- Does things later, by the clock on the wall: a stopped game does not stop the interface.
local clock = { now = 0 }     -- seconds since the start

local waiting = {}

--- The date, to note what has been done on a day.
function clock.today() return os.date("%Y-%m-%d") end

--- Calls the function once after that many seconds. Returns what clock.cancel takes.
function clock.after(seconds, action)
    local task = { left = seconds, action = action }
    waiting[#waiting + 1] = task
    return task
end

--- Calls the function in a later frame, so that this one doesn't hang.
function clock.later(action)
    clock.after(0, function() clock.after(0, action) end)      -- the first may still come in this frame
end

--- The same as clock.after again and again, until it is cancelled; with 0 seconds in every frame.
function clock.every(seconds, action)
    local task = clock.after(seconds, action)
    task.every = seconds
    return task
end

function clock.cancel(task)
    if task then task.action = nil end
end

--- What fails is logged, and keeps nothing else from its turn.
function clock.advance(seconds)
    clock.now = clock.now + seconds
    for i = #waiting, 1, -1 do
        local task = waiting[i]
        task.left = task.left - seconds
        if not task.action then
            table.remove(waiting, i)
        elseif task.left <= 0 then
            if task.every then task.left = task.every else table.remove(waiting, i) end
            local ok, failure = pcall(task.action)
            if not ok then DebugExport.LogError("[clock] " .. tostring(failure)) end
        end
    end
end

return clock
