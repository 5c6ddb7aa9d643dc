-- The dressing room. What is tapped is put on at once; it is kept only when the player says so. Scenes of the story open it, too, with
-- the few things that they offer.
local clock = require "clock"
local events = require "events"
local interludes = require "interludes"
local level = require "level"
local panels = require "panels"
local popups = require "popups"
local texts = require "texts"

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

--- The presents that levels still bring, the next first.
local function presentsToCome()
    local presents = {}
    for number = GameLevelExport.GetReachedIndex(), GameLevelExport.GetLastLevelIndex() do
        for _, gift in ipairs(level.gifts(GameLevelExport.GetIDByIndex(number))) do
            presents[#presents + 1] = { id = gift.item_id, level = number }
        end
    end
    return presents
end

--- The number of the level that brings a thing; nil for what none does.
local function levelOf(thing, presents)
    for _, present in ipairs(presents) do
        if MakeUpExport.IsClothingOf(present.id, thing.id) then return present.level end
    end
end

--- "Level 26"
local function titleOf(number) return level.title(level.info(number)) end

--- The things of a kind: what is new, the others that the player has, and what levels still bring.
function Wardrobe:thingsOf(kind, presents)
    local owned, locked, things, later = {}, {}, {}, {}
    for _, small in ipairs(kind.smallData) do
        local type = small.type == SUITS and ALL_SUITS or small.type
        MakeUpExport.GetClothingConfigsForSmallType(owned, type, self.role)
        MakeUpExport.GetLockedClothing(locked, type, self.role)
    end
    for _, thing in ipairs(owned) do
        thing.isNew = self:isNew(thing)
        table.insert(things, thing.isNew and 1 or #things + 1, thing)
    end
    for _, thing in ipairs(locked) do
        thing.level = levelOf(thing, presents)
        if thing.level then later[#later + 1] = thing end
    end
    table.sort(later, function(a, b)
        if a.level ~= b.level then return a.level < b.level end
        return a.id < b.id
    end)
    for _, thing in ipairs(later) do things[#things + 1] = thing end
    return things
end

--- On the first visit all is new to the player, and only what was won last says so.
function Wardrobe:isNew(thing)
    if self.seen == "" then return TaskExport.IsNewClothing(thing.id) end
    return not self.seen:find(" " .. thing.id .. " ", 1, true)
end

--- All that the player has or will win, by kinds.
function Wardrobe:allKinds(who)
    local kinds, presents = {}, presentsToCome()
    for _, list in ipairs { who.midTypes, who.others } do
        for _, kind in ipairs(list) do
            kind.things = self:thingsOf(kind, presents)
            if #kind.things > 0 then kinds[#kinds + 1] = kind end
        end
    end
    return kinds
end

function Wardrobe:loaded()
    self.list = self:list("Sheet/Things", function(card, thing)
        local isWorn = MakeUpExport.CheckClothIdDressUp(thing.id)
        card:picture("Icon", thing.clothingIcon)
        card:text("Name", thing.clothingName)
        card:picture("", isWorn and "chosen" or thing.level and "inset" or "card")
        card:show("Worn", isWorn)
        card:show("New", thing.isNew == true)
        card:show("Lock", thing.level ~= nil)
        card:show("Waits", thing.level ~= nil)
        if thing.level then card:text("Waits/Level", titleOf(thing.level)) end
    end, function(thing) self:try(thing) end)
end

--- @param who Somebody's id and the kinds of clothes; a scene has opened the room already and gives the kinds with their things.
function Wardrobe:opened(who)
    self.role, self.isStory, self.task = who.id, who.kinds ~= nil, who.task
    self:show("Sheet", false)       -- until it is filled: what it showed last is no choice now
    self.seen = PlayerNotesExport.Get(SEEN, "")
    if not self.isStory then MakeUpExport.InitMakeUp(who.id, true) end
    clock.later(function()
        if self.isOpen then self:fill(who.kinds or self:allKinds(who)) end
    end)
end

function Wardrobe:fill(kinds)
    self:show("Sheet", true)
    self:move(true)         -- what was hidden has had no part in the panel's motion
    self.kinds = kinds
    self:each("Sheet/Kinds/Kind", self.kinds, function(tab, kind)
        tab:picture("Icon", kind.icon)
        tab:text("Name", kind.name)
        if not tab.isReady then tab:listen("", "OnClick", function() self:choose(tab.kind) end) end
        tab.isReady, tab.kind = true, kind
    end)
    self:show("Sheet/Kinds", #self.kinds > 1)
    self:choose(self.kinds[1])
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
    self.list:from(kind.things[1].isNew and 1 or place)
    self.list:arrive()
    self:refresh()
    MakeUpExport.ClearCameraAnimationState()
    MakeUpExport.PlayerClothingWithAnimationForMinType(kind.smallData[1].type)
end

--- What the player has seen of a kind is no news any more.
function Wardrobe:look(kind)
    for _, thing in ipairs(kind and kind.things or {}) do thing.isNew = false end
end

function Wardrobe:refresh()
    self:each("Sheet/Kinds/Kind", self.kinds, function(tab, kind)
        tab:picture("", kind == self.kind and "chosen" or "slot")
        tab:show("New", kind.things[1].isNew == true)
    end)
    self:showLooks()
end

--- What lies below, and the colours of what is worn of it.
function Wardrobe:showLooks()
    local looks = self.thing and self.thing.textureData.data or {}
    local chosen = self.thing and MakeUpExport.ClothingTextureIndexForId(self.thing.id)
    for i, look in ipairs(looks) do look.index = i - 1 end
    self:text("Sheet/Looks/Kind", self.kind.name)
    self:each("Sheet/Looks/Look", #looks > 1 and looks or {}, function(card, look)
        card:picture("Icon", look.icon)
        card:show("Worn", look.index == chosen)
        if not card.isReady then card:listen("", "OnClick", function() self:dye(card.look.index) end) end
        card.isReady, card.look = true, look
    end)
end

function Wardrobe:try(thing)
    if thing.level then return popups.refuse(texts.of("Wardrobe_Waits", { level = titleOf(thing.level) })) end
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
    if self.kind and not self.isStory then self:remember() end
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

--- Notes what the player has seen, for the next visit.
function Wardrobe:remember()
    local seen = {}
    for _, kind in ipairs(self.kinds) do
        for _, thing in ipairs(kind.things) do
            if not (thing.level or thing.isNew) then seen[#seen + 1] = thing.id end
        end
    end
    PlayerNotesExport.Set(SEEN, " " .. table.concat(seen, "  ") .. " ")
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
