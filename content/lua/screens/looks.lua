-- Who holds an object of the garden chooses how it looks, and so does who has just got it in a scene. It tries on what is tapped.
local clock = require "clock"
local events = require "events"
local panels = require "panels"
local views = require "views"

local Looks = panels.screen {
    name = "Looks",
    back = function(self)
        TaskObjectExport.CancelTaskSkin()
        self:close()
    end,
    clicks = {
        ["Sheet/Take"] = function(self)
            TaskObjectExport.SelectSkin(self.chosen, self.object)
            self:close()
        end,
    },
}

function Looks:loaded()
    self.cards = {}
    self.first = self:find("Sheet/Cards/Card")
end

--- The card at that place; there are as many as any object has needed.
function Looks:card(number)
    if not self.cards[number] then
        local card = views.of(number == 1 and self.first or UIWindowExport.Clone(self.first))
        card:listen("", "OnClick", function() self:try(self.looks[number].skinId) end)
        self.cards[number] = card
    end
    return self.cards[number]
end

function Looks:opened(object, task)
    self.object, self.task, self.looks = object, task, {}
    TaskExport.LuaGetPrefabSkinTable(object, task, self.looks)
    for number, look in ipairs(self.looks) do
        local card = self:card(number)
        card:picture("Icon", look.previewIcon)
        card:text("Name", look.name)
    end
    for number, card in ipairs(self.cards) do card:show("", number <= #self.looks) end
    self.chosen = self.looks.selectedSkinId
end

--- A scene that has waited for the choice goes on.
function Looks:closed()
    clock.after(0, function() TaskObjectExport.HideTaskSkinTweenEnd(self.object, self.task, false) end)
end

function Looks:try(look)
    self.chosen = look
    TaskObjectExport.PreviewTaskSkin(look)
end

events.on("ShowPrefabSkinByLongPress", function(object, task)
    if not Looks.isOpen then Looks:open(object, task) end
end)

return Looks
