-- The player has played on another computer while this one had no connection: which of the two gardens goes on?
local events = require "events"
local panels = require "panels"
local texts = require "texts"

local Computers = panels.dialog { name = "Computers" }
Computers.layer = "urgent"      -- the player may wait behind the cover already

local function day(days)
    if days < 0 then return "" end
    return days < 2 and "Computers_Days" .. days or texts.of("Computers_Days", { days = days })
end

function Computers:opened(here, there)
    here.name, here.isHere, there.name = "Computers_Here", true, "Computers_There"
    self.cards = {}
    self:each("Sheet/Cards/Card", { here, there }, function(card, garden)
        card:text("Name", garden.name)
        card:text("Level", garden.isDone and "Computers_Done" or texts.of("Computers_Level", { level = garden.level }))
        card:text("Stars/Count", garden.stars)
        card:text("Coins/Count", garden.coins)
        card:text("Day", day(garden.days))
        card:listen("", "OnClick", function() self:mark(garden) end)
        self.cards[garden] = card
    end)
    self:mark(here.level > there.level and here or there)
end

function Computers:mark(garden)
    self.chosen = garden
    for other, card in pairs(self.cards) do card:picture("", other == garden and "chosen" or "card") end
end

--- There is no way round it, but nothing is lost either before the player has answered.
function Computers:back() end

Computers.clicks = {
    ["Sheet/Keep"] = function(self)
        self:close()
        DataSyncExport.ChooseProgress(self.chosen.isHere or false)
    end,
}

events.on("OnChooseProgress", function(here, there) Computers:open(here, there) end)

--- The login has ended without an answer. The next one asks again.
events.on("OnHideLoginLoading", function() Computers:close() end)

return Computers
