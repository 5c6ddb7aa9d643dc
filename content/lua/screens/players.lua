-- Everybody who plays on this computer can have a garden of their own: who goes on?
local events = require "events"
local panels = require "panels"
local texts = require "texts"

local NEW = 0

local Players = panels.dialog { name = "Players" }

function Players:loaded()
    self.list = self:list("Sheet/List",
        function(row, number) row:text("Name", number == NEW and "Somebody new" or texts.of("Player_Name", { number = number })) end,
        function(number)
            self:close()
            AccountExport.Choose(number)
        end)
end

function Players:opened(others)
    self.list:show(others)
end

events.on("OnChooseAccount", function(others)
    others[#others + 1] = NEW
    Players:open(others)
end)
