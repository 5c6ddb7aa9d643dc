-- Everybody who plays on this computer can have a garden of their own: who goes on?
local events = require "events"
local panels = require "panels"
local texts = require "texts"

local NEW = 0

local Players = panels.dialog { name = "Players" }

--- Nobody has to say a name, and two may have the same.
local function nameOf(number, names)
    local name = names[number]
    if name == "" then return texts.of("Player_Nameless", { number = number }) end
    for other, same in ipairs(names) do
        if same == name and other ~= number then return texts.of("Player_Namesake", { name = name, number = number }) end
    end
    return name
end

function Players:loaded()
    self.list = self:list("Sheet/List",
        function(row, number)
            local name = number == NEW and texts.of("Somebody new") or nameOf(number, self.names)
            row:text("Name", number == self.current and texts.of("Player_You", { name = name }) or name)
        end,
        function(number)
            self:close()
            if number ~= self.current then AccountExport.Choose(number) end
        end):within(self:find("Sheet"))
end

function Players:opened(count, current)
    self.current, self.names = current, {}
    local all = {}
    for number = 1, count do all[number], self.names[number] = number, AccountExport.NameOf(number) end
    all[count + 1] = NEW
    self.list:show(all)
end

events.on("OnChooseAccount", function(count, current) Players:open(count, current) end)
