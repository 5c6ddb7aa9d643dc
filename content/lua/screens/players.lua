-- Everybody who plays on this computer can have a garden of their own: who goes on?
local events = require "events"
local panels = require "panels"
local texts = require "texts"

local NEW = 0

local Players = panels.dialog { name = "Players" }

local function nameOf(number, current)
    if number == NEW then return "Somebody new" end
    return texts.of(number == current and "Player_You" or "Player_Name", { number = number })
end

function Players:loaded()
    self.list = self:list("Sheet/List",
        function(row, number) row:text("Name", nameOf(number, self.current)) end,
        function(number)
            self:close()
            if number ~= self.current then AccountExport.Choose(number) end
        end)
end

function Players:opened(count, current)
    self.current = current
    local all = {}
    for number = 1, count do all[number] = number end
    all[count + 1] = NEW
    self.list:show(all)
end

events.on("OnChooseAccount", function(count, current) Players:open(count, current) end)

-- The garden belongs to the player who is here: now somebody else can come.
events.on("LogoutUIButtonConfirm", function()
    if AccountExport.CanChange() then SettingExport.BindGoogle() end
end)
