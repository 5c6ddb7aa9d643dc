-- Shows what the player gets, with rays and sparkles:
--
--     rewards.show({ { picture = "coin", count = 250 }, { picture = "star" } }, function() print("taken") end, "Level 7 won")
local clock = require "clock"
local grids = require "grids"
local panels = require "panels"
local places = require "places"
local texts = require "texts"

local rewards = {}

local APPEARS, TWINKLES, BURSTS = 10001, 10002, 10004   -- in tables/CommonEffectConfig.txt
local SECONDS_OF_DAY = 24 * 60 * 60
local SECONDS_UNTIL_FIRST, SECONDS_UNTIL_NEXT = 0.3, 0.24
local SECONDS_UNTIL_SHAKING, SECONDS_UNTIL_OPEN, SECONDS_OUT_OF_CHEST = 0.35, 1.1, 0.5
local SECONDS_OF_FLIGHT = 0.5
local SECONDS_SEEN = 0.8                                -- however quickly the player taps
local THING_STEP, LINE_STEP, NAME_HEIGHT = 320, 400, 40
local ROOM = {                                          -- for things without a chest, how large they get, and how far title and button are from them
    high = { 1040, 1360, largest = 1.5, apart = 165 }, wide = { 2300, 1150, largest = 2.2, apart = 150 },
}
local WITH_CHEST = {                    -- places and sizes; the others stand in a line below the best
    high = { heading = 868, button = { 0, -845 }, chest = { 0, -537, 0.85 }, best = { 0, 450, 1.9 }, others = { 0, -90, 1060, 0.9 } },
    wide = { heading = 850, button = { 460, -810 }, chest = { -760, -130, 1.75 }, best = { 460, 420, 2.4 }, others = { 460, -345, 1440, 1.35 } },
}

local Rewards = panels.dialog { name = "Rewards", sound = "Whoosh", stays = true }
local waiting = {}      -- what comes when the player has taken what is there
local later = {}        -- what is done when there is nothing to take any more

--- What so many of an item are called, where the texts have such a name: "Trowels", "Planes for 2 levels".
function rewards.name(item, count)
    local key, info = "Item_Several_" .. item, {}
    local several = texts.of(key, { count = count })
    if several ~= key and (count > 1 or LuaGamePlayExport.GetBuffSeconds(item) > 0) then return several end
    LuaGamePlayExport.GetQmItemInfo(item, info)
    return info.Name
end

--- What to write below a thing: how many there are, how long it helps, or nothing for a single one.
function rewards.amount(item, count)
    local seconds = LuaGamePlayExport.GetBuffSeconds(item)
    if seconds >= SECONDS_OF_DAY then return texts.of("Item_Day") end
    if seconds > 0 then return texts.of("Item_Minutes", { minutes = math.floor(seconds * count / 60) }) end
    return count > 1 and count or ""
end

--- Both in a few words: "100 coins", "Planes for 2 levels", "House fern ×2".
function rewards.phrase(item, count)
    local name = rewards.name(item, count)
    if count == 1 or name:find("%d") then return name end
    return LuaGamePlayExport.IsFurniture(item) and name .. " ×" .. count or count .. " " .. name:gsub("^%u", string.lower)
end

--- Adds an item to a list of them, each with item_id and count. Equal ones are told as one.
function rewards.add(items, new)
    for _, item in ipairs(items) do
        if item.item_id == new.item_id then
            item.count = item.count + new.count
            return
        end
    end
    items[#items + 1] = new
end

--- An item as it is presented: with its name, and a sign on what is for the home, which pictures alone don't say.
function rewards.of(item, count)
    local name = rewards.name(item, count)
    return { item = item, picture = LuaGamePlayExport.GetItemPicture(item), name = name, count = name:find("%d") and "" or rewards.amount(item, count), isFurniture = LuaGamePlayExport.IsFurniture(item) }
end

--- Presents things, each with a picture and, if it has them, an amount and a name. They may also have x and y, their places seen from the
--- middle. What is shown at once takes turns.
--- @param taken Called when the player has seen them, or has gone to the title, where nothing is shown.
--- @param chest The picture of a chest that opens: "chest_wood". They fly out of it, and the last one, the best, is seen large.
function rewards.show(things, taken, title, chest)
    local given = { things = things, taken = taken or function() end, title = title or "For you!", chest = chest }
    if SceneManagerExport.GetProcedureName() == "Login" then return given.taken() end
    if Rewards:isSeen() then waiting[#waiting + 1] = given else Rewards:open(given) end
end

--- The same for items, as LuaRewardExport.GetRewardGroupInfo lists them.
function rewards.showItems(items, taken, title, chest)
    local things = {}
    for i, item in ipairs(items) do things[i] = rewards.of(item.item_id, item.count) end
    rewards.show(things, taken, title, chest)
end

--- Calls the function as soon as the player has nothing to take.
function rewards.whenTaken(action)
    if Rewards:isSeen() then later[#later + 1] = action else action() end
end

--- Lays a thing out on an "interface/Reward". It is not seen before it appears.
function rewards.lay(view, thing)
    view:picture("Icon", thing.picture)
    view:text("Count", thing.count ~= 1 and thing.count or "")
    view:text("Name", thing.name or "")
    view:show("Furniture", thing.isFurniture == true)
    UITweenAlphaExport.ResetToBeginning(view.id)
    UITweenScaleExport.ResetToBeginning(view.id)
end

--- Lets it pop up with sparkles, which go on until UIEffectExport.ClearLoopEffect.
function rewards.appear(view)
    UITweenAlphaExport.Play(view.id, true, false)
    UITweenScaleExport.Play(view.id, true, false)
    UIEffectExport.PlayByID(view.id, APPEARS, 0, false, "")
    UIEffectExport.PlayByID(view.id, TWINKLES, 0, true, "")
end

function Rewards:opened(given)
    self.given, self.next, self.canLeave = given, 1, false
    self:text("Heading/Title", given.title)
    self.things = {}
    self:each("Things/Thing", given.things, function(view, thing)
        self.things[#self.things + 1] = view
        rewards.lay(view, thing)
    end)
    self:inEveryWindow(function() self:layOut(panels.areWide() and "wide" or "high") end)
    UITweenAlphaExport.ResetToBeginning(self:find("Thanks"))
    self:show("Chest", given.chest ~= nil)
    if given.chest then self:bring(given.chest) else self:after(SECONDS_UNTIL_FIRST, self.present) end
end

--- Everything has a place that suits the window.
function Rewards:layOut(shape)
    if self.given.chest then return self:layBesideChest(WITH_CHEST[shape]) end
    local room, count = ROOM[shape], #self.things
    local size, inLine = grids.fit(count, room[1] / THING_STEP, room[2] / LINE_STEP, room.largest)
    local lines = math.ceil(count / inLine)
    for i, thing in ipairs(self.given.things) do
        local line = math.ceil(i * lines / count)
        local before, upTo = math.floor((line - 1) * count / lines), math.floor(line * count / lines)
        self:seat(i, (thing.x or (i - (before + upTo + 1) / 2) * THING_STEP) * size, (thing.y or ((lines + 1) / 2 - line) * LINE_STEP + NAME_HEIGHT) * size, size)
    end
    local half = lines * LINE_STEP * size / 2
    self:frame(half + room.apart, { 0, -half - room.apart })
end

function Rewards:layBesideChest(form)
    local x, y, size = table.unpack(form.chest)
    UIWindowExport.SetAnchoredPosition(self:find("Chest"), x, y)
    UITweenScaleExport.SetTo(self:find("Chest"), size, size, 1)
    local others, middle, line, room, largest = #self.things - 1, table.unpack(form.others)
    size = math.min(largest, room / THING_STEP / others)
    for i = 1, others do self:seat(i, middle + (i - (others + 1) / 2) * THING_STEP * size, line, size) end
    self:seat(#self.things, table.unpack(form.best))
    self:frame(form.heading, form.button)
end

function Rewards:seat(number, x, y, size)
    local thing = self.things[number].id
    UIWindowExport.SetAnchoredPosition(thing, x, y)
    UITweenScaleExport.SetTo(thing, size, size, 1)
    if number < self.next then UIWindowExport.SetLocalScale(thing, size, size, 1) end
end

function Rewards:frame(heading, button)
    UIWindowExport.SetAnchoredPosition(self:find("Heading"), 0, heading)
    UIWindowExport.SetAnchoredPosition(self:find("Thanks"), table.unpack(button))
end

--- Goes on after so many seconds, or as soon as the player can't wait.
function Rewards:after(seconds, step)
    self.step = step
    self.later = clock.after(seconds, function() step(self) end)
end

--- A chest comes.
function Rewards:bring(chest)
    for part, picture in pairs { Front = "chest_front", Lid = "chest_lid", Opened = "chest_open" } do self:picture("Chest/Box/" .. part, (chest:gsub("chest", picture))) end
    self:showOpen(false)
    UITweenScaleExport.Play(self:find("Chest"), true, true)
    UITweenRotationExport.ResetToBeginning(self:find("Chest/Box"))
    UITweenPositionExport.ResetToBeginning(self:find("Chest/Box/Lid"))
    self:after(SECONDS_UNTIL_SHAKING, self.shake)
end

function Rewards:showOpen(isOpen)
    for _, part in ipairs { "Box/Opened", "Light" } do self:show("Chest/" .. part, isOpen) end
    for _, part in ipairs { "Box/Lid", "Box/Gap" } do self:show("Chest/" .. part, not isOpen) end
end

--- Something in it wants to get out: the lid jumps, and light falls through the gap.
function Rewards:shake()
    UITweenRotationExport.Play(self:find("Chest/Box"), true, true)
    UITweenPositionExport.Play(self:find("Chest/Box/Lid"), true, true)
    SoundEngineAudioServiceExport.Play("ChestRattle")
    self:after(SECONDS_UNTIL_OPEN, self.burst)
end

function Rewards:burst()
    self:showOpen(true)
    UITweenScaleExport.Play(self:find("Chest/Box/Opened"), true, true)
    UIEffectExport.PlayByID(self:find("Chest/Mouth"), BURSTS, 0, false, "")
    SoundEngineAudioServiceExport.Play("ChestOpen")
    self:present()
end

--- Lets the next thing appear, and after the last one the button.
function Rewards:present()
    local thing, hasChest, isLast = self.things[self.next], self.given.chest ~= nil, self.next == #self.things
    if hasChest then self:fly(thing) end
    rewards.appear(thing)
    local isFanfare = hasChest and isLast or not hasChest and self.next == 1        -- one is enough
    SoundEngineAudioServiceExport.Play(isFanfare and "Reward" or "Collect")
    self.next = self.next + 1
    if isLast then self:after(SECONDS_SEEN + (hasChest and SECONDS_OF_FLIGHT or 0), self.finish) else self:after(hasChest and SECONDS_OUT_OF_CHEST or SECONDS_UNTIL_NEXT, self.present) end
end

--- Out of the chest to its place.
function Rewards:fly(thing)
    local x, y, chest = UIWindowExport.GetAnchoredPosX(thing.id), UIWindowExport.GetAnchoredPosY(thing.id), self:find("Chest")
    UITweenPositionExport.Reset(thing.id, SECONDS_OF_FLIGHT, UIWindowExport.GetAnchoredPosX(chest), UIWindowExport.GetAnchoredPosY(chest), 0, x, y, 0)
    UITweenPositionExport.Play(thing.id, true, true)
end

function Rewards:finish()
    self.canLeave = true
    UITweenAlphaExport.Play(self:find("Thanks"), true, false)
end

--- Whoever can't wait sees all of it at once.
function Rewards:hurry()
    while self.next <= #self.things do
        clock.cancel(self.later)
        self:step()
    end
end

function Rewards:back()
    if self.canLeave then self:close() else self:hurry() end
end

Rewards.clicks = { Thanks = Rewards.back, Touch = Rewards.hurry }

function Rewards:closed() clock.cancel(self.later) end

function Rewards:gone()
    for _, thing in ipairs(self.things) do UIEffectExport.ClearLoopEffect(thing.id) end
    self.given.taken()
    if self.isOpen then return end
    if #waiting > 0 then return self:open(table.remove(waiting, 1)) end
    local actions = later
    later = {}
    for _, action in ipairs(actions) do action() end
end

--- The title is no place for presents: they are the player's already.
places.entered(function(place)
    if place ~= "Login" then return end
    local unseen = waiting
    waiting = {}
    Rewards:close()
    for _, given in ipairs(unseen) do given.taken() end
end)

return rewards
