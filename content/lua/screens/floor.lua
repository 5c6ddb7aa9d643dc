-- A carpet as large as a floor brings its walls. The player sees it, and what lies and stands in each room, and says where it belongs.
local events = require "events"
local panels = require "panels"
local rewards = require "rewards"

local Floor = panels.dialog { name = "Floor" }

function Floor:opened(carpet)
    local floors, landmarks, rooms = {}, {}, {}
    HomeExport.GetRooms(floors, landmarks)
    for number, older in ipairs(floors) do rooms[number] = { number = number, older = older, landmark = landmarks[number] } end
    self:text("Sheet/Heading/Title", rewards.name(carpet, 1))
    self:picture("Sheet/Carpet/Icon", LuaGamePlayExport.GetItemPicture(carpet))
    self:each("Sheet/Rooms/Room", rooms, function(view, room)
        view:text("Name", "Home_Room_" .. room.number)
        view:text("Where", room.older > 0 and rewards.name(room.older, 1) or "Home_Room_Painted")
        view:picture("Slot/Icon", room.older > 0 and LuaGamePlayExport.GetItemIcon(room.older) or "floor_wood")
        view:show("Slot/Landmark", room.landmark > 0)
        if room.landmark > 0 then view:picture("Slot/Landmark", LuaGamePlayExport.GetItemIcon(room.landmark)) end
        view:listen("", "OnClick", function()
            if not self.isOpen then return end
            self:close()
            HomeExport.LayCarpet(carpet, room.number)
        end)
    end)
    UITweenScaleExport.Play(self:find("Sheet/Carpet/Icon"), true, true)
end

events.on("FloorWanted", function(carpet) Floor:open(carpet) end)

return Floor
