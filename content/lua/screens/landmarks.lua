-- How a garden looks on the map and beside the road: as the player has made it.
local CHOSEN = {        -- the tasks that restore a house and what stands beside it, and the house's rows of tables/TableTaskPrefab.txt and TableObjectSkin.txt, with what each look adds to the picture's name
    ["map/boat_house"] = { opens = 20002, lights = 20005, object = 3102, looks = { [201] = "_sail", [202] = "_turf" } },
}

local function isDone(task) return TaskExport.LuaIsTaskComplete("tasks", task) end

--- The picture of a place: see LuaGamePlayExport.GetMapPointInfo.
return function(point)
    local chosen, known = CHOSEN[point.map_icon], {}
    if not chosen then return point.map_icon end
    if not isDone(chosen.opens) then return point.map_icon .. "_old" end
    TaskExport.LuaGetPrefabSkinTable(chosen.object, 0, known)
    return point.map_icon .. (chosen.looks[known.selectedSkinId] or "") .. (isDone(chosen.lights) and "" or "_dark")
end
