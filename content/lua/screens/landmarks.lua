-- How a garden looks on the map and beside the road: as the player has made it.
local CHOSEN = { ["map/boat_house"] = { object = 3102, looks = { [201] = "_sail", [202] = "_turf" } } }       -- rows of tables/TableTaskPrefab.txt and TableObjectSkin.txt, and what each adds to the picture's name

--- The picture of a place: see LuaGamePlayExport.GetMapPointInfo.
return function(point)
    local chosen, known = CHOSEN[point.map_icon], {}
    if not chosen then return point.map_icon end
    TaskExport.LuaGetPrefabSkinTable(chosen.object, 0, known)
    return point.map_icon .. (chosen.looks[known.selectedSkinId] or "")
end
