-- The dressing room. What is tapped is put on at once; it is kept only when the player says so. Scenes of the story open it, too, with
-- the few things that they offer.
local clock = require "clock"
local events = require "events"
local interludes = require "interludes"
local panels = require "panels"
local popups = require "popups"

local CLOTHES, AT_HOME, IN_GARDEN = 8, 2, 3     -- an item type in tables/ItemBase.txt, and where the player wants them
local SUITS, ALL_SUITS = 1, 222
local ALONE = 5         -- the view of tables/ClothingCamera.txt for a room without this screen
local OPTIONAL = { [25] = true, [15] = true }   -- middle kinds of which one can wear nothing: extras and make-up
local SEEN = "WardrobeSeen"     -- what the player has looked at, as text

local wardrobe = {}

local Wardrobe = panels.screen { name = "Wardrobe", sound = "Open" }

--- Opens it wherever the player is, as soon as the server has told what there is to wear.
function wardrobe.enter()
    Wardrobe:loadThen(function() HomeExport.GetBagItemInfoReq(CLOTHES, MakeUpExport.IsInGarden() and IN_GARDEN or AT_HOME) end)
end

function wardrobe.hasNews() return TaskExport.HasNewMakeFree() end

--- The things of a kind: first what the player has, then what is still to come.
local function thingsOf(kind, role)
    local things = {}
    for _, small in ipairs(kind.smallData) do
        local type = small.type == SUITS and ALL_SUITS or small.type
        for _, list in ipairs { "GetClothingConfigsForSmallType", "GetLockedClothing" } do
            local found = {}
            MakeUpExport[list](found, type, role)
            for _, thing in ipairs(found) do
                thing.isLock = list == "GetLockedClothing"
                table.insert(things, thing)
            end
        end
    end
    table.sort(things, function(a, b)
        if a.isLock ~= b.isLock then return b.isLock end
        return a.id < b.id
    end)
    return things
end

function Wardrobe:loaded()
    self.list = self:list("Sheet/Things", function(card, thing)
        card:picture("Icon", thing.clothingIcon)
        card:text("Name", thing.clothingName)
        local isWorn = MakeUpExport.CheckClothIdDressUp(thing.id)
        card:picture("", isWorn and "chosen" or "card")
        card:show("Worn", isWorn)
        card:show("Lock", thing.isLock)
        card:show("New", not thing.isLock and self:isNew(thing))
    end, function(thing) self:try(thing) end)
end

--- All that the player has or could have, by kinds.
local function allKinds(who)
    local kinds = {}
    for _, list in ipairs { who.midTypes, who.others } do
        for _, kind in ipairs(list) do
            kind.things = thingsOf(kind, who.id)
            if #kind.things > 0 then table.insert(kinds, kind) end
        end
    end
    return kinds
end

--- @param who Somebody's id and the kinds of clothes; a scene has opened the room already and gives the kinds with their things.
function Wardrobe:opened(who)
    self.role, self.isStory, self.task = who.id, who.kinds ~= nil, who.task
    self:show("Sheet", false)       -- until it is filled: what it showed last is no choice now
    self.seen = PlayerNotesExport.Get(SEEN, "")
    self.isFirst = self.seen == "" or self.isStory      -- then all is new, and nothing needs to say so
    if not self.isStory then MakeUpExport.InitMakeUp(who.id, true) end
    clock.later(function()
        if self.isOpen then self:fill(who.kinds or allKinds(who)) end
    end)
end

function Wardrobe:fill(kinds)
    self:show("Sheet", true)
    self:move(true)         -- what was hidden has had no part in the panel's motion
    self.kinds = kinds
    if self.isFirst then
        for _, kind in ipairs(self.kinds) do self:look(kind) end
    end
    self:each("Sheet/Kinds/Kind", self.kinds, function(tab, kind)
        tab:picture("Icon", kind.icon)
        if not tab.isReady then tab:listen("", "OnClick", function() self:choose(tab.kind) end) end
        tab.isReady, tab.kind = true, kind
    end)
    self:show("Sheet/Kinds", #self.kinds > 1)
    self:choose(self.kinds[1])
end

function Wardrobe:isNew(thing)
    return not self.isFirst and not self.seen:find(" " .. thing.id .. " ", 1, true)
end

--- Shows the things of a kind, and comes close to where they are worn.
function Wardrobe:choose(kind)
    self:look(self.kind)
    self.kind = kind
    self.thing = nil
    local place = 1
    for i, thing in ipairs(kind.things) do
        if not self.thing and MakeUpExport.CheckClothIdDressUp(thing.id) then self.thing, place = thing, i end
    end
    self.list:show(kind.things)
    self.list:from(place)
    self.list:arrive()
    self:refresh()
    MakeUpExport.ClearCameraAnimationState()
    MakeUpExport.PlayerClothingWithAnimationForMinType(kind.smallData[1].type)
end

--- What the player has seen of a kind is no news any more.
function Wardrobe:look(kind)
    for _, thing in ipairs(kind and kind.things or {}) do
        if not thing.isLock and not self.seen:find(" " .. thing.id .. " ", 1, true) then self.seen = self.seen .. " " .. thing.id .. " " end
    end
end

function Wardrobe:refresh()
    self:each("Sheet/Kinds/Kind", self.kinds, function(tab, kind)
        tab:picture("", kind == self.kind and "chosen" or "slot")
        local isNew = false
        for _, thing in ipairs(kind.things) do isNew = isNew or not thing.isLock and self:isNew(thing) end
        tab:show("New", isNew)
    end)
    self:showLooks()
end

--- The colours of what is worn.
function Wardrobe:showLooks()
    local looks = self.thing and self.thing.textureData.data or {}
    self:show("Sheet/Looks", #looks > 1)
    if #looks < 2 then return end
    local chosen = MakeUpExport.ClothingTextureIndexForId(self.thing.id)
    for i, look in ipairs(looks) do look.index = i - 1 end
    self:each("Sheet/Looks/Look", looks, function(card, look)
        card:picture("", look.index == chosen and "chosen" or "slot")
        card:picture("Icon", look.icon)
        if not card.isReady then card:listen("", "OnClick", function() self:dye(card.look.index) end) end
        card.isReady, card.look = true, look
    end)
end

function Wardrobe:try(thing)
    if thing.isLock then return popups.refuse("Wardrobe_Locked") end
    local clash = {}
    MakeUpExport.IsProhibitText(thing.id, clash)
    if clash.flag then return popups.refuse("Wardrobe_Clash") end
    if OPTIONAL[self.kind.type] and MakeUpExport.CheckClothIdDressUp(thing.id) then
        self.thing = nil
        MakeUpExport.TakeOff(thing.id)
    else
        self.thing = thing
        MakeUpExport.ChangePart(thing.id, false)
    end
    self.list:show(self.kind.things)
    self:showLooks()
end

function Wardrobe:dye(index)
    MakeUpExport.ChangePartTexture(self.thing.id, index)
    self:showLooks()
end

--- The scene shows how the character gets its new look, with something that happens before it. The look changes in the middle of that.
function Wardrobe:reveal()
    local task, chosen = self.task, 1
    for i, thing in ipairs(self.kinds[1].things) do
        if thing == self.thing then chosen = i end
    end
    self:show("Sheet", false)
    MakeUpExport.PlayerClothingWithAnimationForCameraId(ALONE)
    if task.camearaAnimation ~= "" then MakeUpExport.PlayerCameraAnimation(task.camearaAnimation, false) end
    if task.bgAnimation ~= "" then MakeUpExport.PlayerBgAnimation(task.bgAnimation) end
    local seconds = MakeUpExport.PlayerAnimationWithOtherThings(task.characterAnimation, task.otherThings, task.otherThingsTime, task.taskId, chosen)
    self.revealing = clock.after(seconds, function() self:leave(true) end)
end

--- Leaves the room; without taking the clothes along, the character is as it was.
function Wardrobe:leave(isKept)
    if isKept and self.isStory and not self.revealing and self.task.characterAnimation ~= "" and MakeUpExport.CheckClothingIsChange() then return self:reveal() end
    if isKept and self.isStory then
        MakeUpExport.SaveMakeUp(self.role)
    elseif isKept then
        MakeUpExport.SaveMakeupFree(self.role)
    end
    self:close()
    if self.isStory then interludes.goOn() end
end

function Wardrobe:back()
    if not self.revealing then self:leave(false) end
end

function Wardrobe:closed()
    self:look(self.kind)
    if self.kind and not self.isStory then PlayerNotesExport.Set(SEEN, self.seen .. " ") end
    self.kind = nil
    clock.cancel(self.revealing)
    self.revealing = nil
    MakeUpExport.ChangeEv()
    if self.isStory then
        MakeUpExport.OutMakeUp()
        return MakeUpExport.RecoverCSCamera()
    end
    TaskExport.SetHasNewMakeFree(0, true)
    MakeUpExport.OutMakeupFree()
    events.raise("WardrobeClosed")
end

Wardrobe.clicks = {
    ["Sheet/Done"] = function(self) self:leave(true) end,
    ["Sheet/Close"] = Wardrobe.back,
}

events.on("OnOpenMakeUpFreeSystem", function(who) Wardrobe:open(who) end)

--- A scene lets the player dress somebody.
for _, event in ipairs { "OnOpenMakeUpSystem", "OnOpenMakeUpRoleSystem" } do
    interludes.on(event, function(task)
        local kind = task.data
        kind.things, kind.smallData = kind.datas, { { type = kind.type } }
        for _, thing in ipairs(kind.things) do thing.isLock = false end
        events.raise("DisableMovieStyle")       -- the upper bar would lie on the hat
        Wardrobe:open { id = task.id, kinds = { kind }, task = task }
    end)
end
local function leaveStory()
    if not Wardrobe.isOpen or not Wardrobe.isStory then return end
    if Wardrobe.revealing then MakeUpExport.SaveMakeUp(Wardrobe.role) end     -- the player has chosen
    Wardrobe:close()
end
events.on("OnLevelUI", leaveStory)
interludes.whenOver(leaveStory)

events.on("onRotateMakeUp", function(direction, degrees)
    if Wardrobe.isOpen then MakeUpExport.Rotate(direction, degrees) end
end)

return wardrobe
