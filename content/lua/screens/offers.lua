-- Who taps on something in the garden with which people can do something chooses what.
local events = require "events"
local panels = require "panels"

local MOST = 6

local Offers = panels.notice { name = "Offers" }

--- @param groups What the people do, by the place of its icon; some places may be empty.
function Offers:opened(groups, icons)
    local all = {}
    for i = 1, MOST do
        if groups[i] then all[#all + 1] = { group = groups[i], icon = icons[i] } end
    end
    self:each("Room/Place/All/Offer", all, function(button, offer)
        button:picture("Icon", offer.icon)
        button:listen("", "OnClick", function()
            self:close()
            AgentExport.OnClickAI(offer.group)
        end)
    end)
end

function Offers:closed() GardenExport.SetCurrentSelectItem(nil) end

events.on("OnClickObjectAI", function(groups, icons) Offers:open(groups, icons) end)
for _, ending in ipairs { "OnClickFloor", "OnMainCinematicStart", "OnNotifyLoadEnd" } do
    events.on(ending, function() Offers:close() end)
end
