-- Every control at work. Opened by: require("controls"):open()
local panels = require "panels"
local popups = require "popups"

local PAGE = "Sheet/Tabs/Settings/"
local PICTURES = { "coin", "star", "heart", "letter" }

local Controls = panels.dialog { name = "samples/Controls" }

local function explain(path, text)
    Controls.messages[PAGE .. path] = { OnPointerClick = function(self) popups.tip(self:find(PAGE .. path), text) end }
end

Controls.clicks = {
    [PAGE .. "Buttons/Refuse"] = function() popups.refuse("It is too early for tulips.") end,
    [PAGE .. "Buttons/Tell"] = function() popups.toast("The bees are back.") end,
    [PAGE .. "Buttons/Ask"] = function()
        popups.ask("Seeds", "Shall Basil sow them?", function() popups.toast("Basil sows.") end)
    end,
}

Controls.messages = {}
explain("Shelf/Coins", "Coins buy seeds. You win them in levels.")
explain("Shelf/Stars", "Stars restore the garden.")
explain("Shelf/Lives", "A lost level costs a life.")

function Controls:loaded()
    self.things = self:list("Sheet/Tabs/Things", function(row, number)
        row:picture("Item/Icon", PICTURES[number % #PICTURES + 1])
        row:text("Name", "Thing " .. number)
        row:text("Buy/Price/Amount", number * 10)
    end, { Buy = function(number) popups.toast("You bought thing " .. number .. ".") end })
end

function Controls:opened()
    local numbers = {}
    for number = 1, 200 do numbers[number] = number end
    self.things:show(numbers)
end

return Controls
