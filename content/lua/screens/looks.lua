-- The player chooses how an object of the garden looks, or one of three objects: in a scene that has just brought it, or later by
-- holding it. What is tapped is tried on; the garden itself shows it.
local chats = require "chats"
local clock = require "clock"
local events = require "events"
local interludes = require "interludes"
local panels = require "panels"
local popups = require "popups"
local story = require "story"
local texts = require "texts"
local views = require "views"

local ROW_WIDTH, CARDS_IN_ROW = 940, 3.1
local HAS = { [0] = true, [2] = true, [3] = true }      -- of TaskExport.LuaGetSkinStatus

local looks = { wanted = nil }        -- the look that the player comes for

local Hold = panels.notice { name = "Hold" }

--- A choice has, if it needs one, a title that says what about, cards with name, icon and id, the id that is chosen, and the functions try, take and giveUp. "isHeld" tells that the
--- player is in the garden, whose screen waits.
local Looks = panels.screen { name = "Looks" }

function Looks:loaded()
    self.cards = {}
    self.first = self:find("Sheet/Cards/Card")
end

--- The card at that place; there are as many as any choice has needed.
function Looks:card(number)
    if not self.cards[number] then
        local card = views.of(number == 1 and self.first or UIWindowExport.Clone(self.first))
        card:listen("", "OnClick", function() self:try(self.choice.cards[number]) end)
        self.cards[number] = card
    end
    return self.cards[number]
end

function Looks:opened(choice)
    self.choice = choice
    views.settle()
    if choice.isHeld then events.raise("LookHeld") end
    story.hold(not choice.isPassing)
    GameCinematicExport.FocusOnGarden(true)
    for number, thing in ipairs(choice.cards) do
        local card = self:card(number)
        card:picture("Icon", thing.icon)
        card:text("Name", thing.name)
        card:show("Lock", thing.lacking ~= nil)
    end
    for number, card in ipairs(self.cards) do card:show("", number <= #choice.cards) end
    local size, row = math.min(1, CARDS_IN_ROW / #choice.cards), self:find("Sheet/Cards")
    UIWindowExport.SetLocalScale(row, size, size, 1)
    UIWindowExport.SetWidth(row, ROW_WIDTH / size)
    self:text("Sheet/Title", choice.title or "")
    self:text("Sheet/Take/Label", choice.button or "Looks_Take")
    self:mark(choice.chosen)
end

function Looks:mark(id)
    self.chosen = id
    for number, thing in ipairs(self.choice.cards) do self.cards[number]:picture("", thing.id == id and "chosen" or "card") end
end

--- What the player doesn't have yet says what it waits for.
function Looks:try(thing)
    if thing.lacking then return popups.refuse(thing.lacking) end
    self:mark(thing.id)
    self.choice.try(thing.id)
end

function Looks:back()
    self.choice.giveUp()
    self:close()
end

Looks.clicks = {
    ["Sheet/Take"] = function(self)
        self.choice.take(self.chosen)
        self:close()
    end,
    ["Sheet/Close"] = Looks.back,
}

--- A scene that has waited for the choice goes on.
function Looks:closed()
    if self.choice.isHeld then events.raise("LookChosen") end
    story.hold(false)
    GameCinematicExport.FocusOnGarden(false)
    local after = self.choice.closed
    if after then clock.after(0, after) end
end

--- Why the player can't have a look yet.
local function lacking(look)
    if HAS[look.skinStatus] then return nil end
    local conditions = {}
    TaskExport.LuaGetBagSkinConditions(look.skinId, conditions)
    local first = conditions[1]
    return first and texts.of("Looks_Waits_" .. first.type, first) or texts.of("Looks_Item")
end

--- Nobody stands before what the player looks at or talks it over; or all come back.
local function clear(isClear)
    chats.hush(isClear)
    if isClear then TaskObjectExport.HideAllNoneLaborNPCs() else TaskObjectExport.ShowAllNoneLaborNPCs() end
end

--- The camera turns to an object, above the cards; or all goes on.
local function attend(object)
    clear(object ~= nil)
    if not object then return LuaGamePlayExport.ResetCameraInGarden() end
    LuaGamePlayExport.DisableCameraInGarden()
    TaskExport.LookAtPrefabObject(object)
end

--- Any other choice for which a scene has stopped. The player may skip it.
function looks.ask(choice)
    choice.isPassing = true
    Looks:open(choice)
end

--- The looks of an object.
--- @param isHeld No scene shows it: the player has held it.
function looks.show(object, task, isHeld)
    local known, cards = {}, {}
    TaskExport.LuaGetPrefabSkinTable(object, task, known)
    for i, look in ipairs(known) do cards[i] = { id = look.skinId, name = look.name, icon = look.previewIcon, lacking = lacking(look) } end
    Looks:open {
        cards = cards,
        isHeld = isHeld,
        chosen = known.selectedSkinId,
        try = TaskObjectExport.PreviewTaskSkin,
        take = function(skin) TaskObjectExport.SelectSkin(skin, object) end,
        giveUp = TaskObjectExport.CancelTaskSkin,
        closed = function()
            TaskObjectExport.HideTaskSkinTweenEnd(object, task, false)
            if isHeld then attend() end
        end,
    }
    if isHeld then attend(object) end
    local wanted = looks.wanted
    looks.wanted = nil
    if not wanted then return end
    clock.after(0, function()       -- by then the object is the one that tries looks on
        for _, card in ipairs(cards) do
            if card.id == wanted and Looks.isOpen then Looks:try(card) end
        end
    end)
end

--- The three objects of a task. In its scene one of them has to be taken.
--- @param slot The one that the player has, if he has done the task before.
--- @param delay Milliseconds for which a scene still shows the old place.
local function choose(task, slot, delay)
    local known, cards = {}, {}
    ChooseOneExport.LuaGetTaskSkin(task, known)
    for i, thing in ipairs(known) do cards[i] = { id = thing.index, name = thing.name, icon = thing.icon } end
    ChooseOneExport.LuaChooseOneCreateNewPrefab(task)
    local isLater = slot ~= nil
    local function try(index)
        if isLater then ChooseOneExport.LuaSetChooseIndexInScene(task, index) else ChooseOneExport.LuaSetChooseIndexInCinematic(task, index) end
    end
    local function take(index)
        if isLater then return ChooseOneExport.LuaExitChooseOneInScene(true, task) end
        clock.after(0, function() ChooseOneExport.LuaExitChooseOneInCinematic(true, index, delay or 0) end)
    end
    try(slot or 1)
    Looks:open {
        title = "Choose_" .. task,
        cards = cards,
        isHeld = isLater,
        chosen = slot or 1,
        try = try,
        take = take,
        giveUp = function() if isLater then ChooseOneExport.LuaExitChooseOneInScene(false, task) else take(1) end end,
        closed = isLater and attend,
    }
    if isLater then attend(known[slot].object) end
end

--- A finger rests on something that has more than one look.
events.on("PreSelectPrefabObjectBegin", function(x, y)
    Hold:open()
    UIWindowExport.SetWorldPosX(Hold:find("Ring"), x)
    UIWindowExport.SetWorldPosY(Hold:find("Ring"), y)
end)
events.on("PreSelectPrefabObjectEnd", function() Hold:close() end)

events.on("ShowPrefabSkinByLongPress", function(object, task)
    if not Looks.isOpen then looks.show(object, task, true) end
end)
events.on("StartPress", function(task, slot)
    if not Looks.isOpen then choose(task, slot) end
end)

interludes.on("OnOpen3Choose1Panel", function(task, _, _, delay) choose(task, nil, delay) end)

--- The scene that has waited is gone, and with it the choice.
events.on("OnMainCinematicStop", function() Looks:close() end)
interludes.whenOver(function()
    if Looks.isOpen and Looks.choice.isPassing then Looks:close() end
end)

return looks
