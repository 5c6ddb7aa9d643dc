-- What the story puts before the player's eyes: darkness, pictures, a letter, the question for a name. Whatever holds a scene lets it go on.
local clock = require "clock"
local events = require "events"
local interludes = require "interludes"
local panels = require "panels"
local places = require "places"
local popups = require "popups"
local story = require "story"
local texts = require "texts"

local SIZE_ALONE = 1.9
local SECONDS_TO_GLANCE = 0.8   -- a touch was still meant for what came before
local TIP_OF_TASK = 0

local Dark = panels.notice { name = "Dark" }
local Keepsakes = panels.dialog { name = "Keepsakes", stays = true }
local Letter = panels.dialog { name = "StoryLetter", stays = true }
local Nickname = panels.dialog { name = "Nickname", stays = true }

--- Calls the function with the values for the event, and leaves the panel when the scene is over.
local function whileStory(panel, event, action)
    interludes.on(event, action)
    interludes.whenOver(function() panel:close() end)
end

--- Brings darkness with a line of text; or it is there already, and fades when it is taken away.
whileStory(Dark, "BlackTextScript", function(line, delay, fade, comes)
    Dark:open()
    Dark:show("Black", true)
    local _, words = story.line(line)
    Dark:text("Black/Words", line > 0 and words or "")
    local black = Dark:find("Black")
    UITweenAlphaExport.SetDelay(black, delay)
    UITweenAlphaExport.SetDuration(black, comes and fade or 0.01)
    UITweenAlphaExport.Play(black, true, true)
end)
events.on("HideBlackScript", function(_, fade)
    if not Dark.isOpen then return end
    local black = Dark:find("Black")
    UITweenAlphaExport.SetDelay(black, 0)
    UITweenAlphaExport.SetDuration(black, math.max(fade, 0.01))
    UITweenAlphaExport.Play(black, false, false)
end)

--- Darkness with a hole that grows or closes.
whileStory(Dark, "BlackHoleScript", function(x, y, delay, from, to)
    Dark:open()
    Dark:show("Hole", true)
    local hole = Dark:find("Hole")
    UIWindowExport.SetAnchoredPosition(hole, x, y)
    UITweenWidthHeightExport.SetFromTo(hole, from * 2, to * 2)
    UITweenWidthHeightExport.SetDelay(hole, delay)
    UITweenWidthHeightExport.Play(hole, true, true)
end)
events.on("HideHoleScript", function() if Dark.isOpen then Dark:show("Hole", false) end end)

function Dark:gone()
    self:show("Black", false)
    self:show("Hole", false)
end

--- Nobody puts away unseen what has only just come.
local function arrive(panel)
    panel.isNew = true
    clock.after(SECONDS_TO_GLANCE, function() panel.isNew = false end)
end

local function present(...)
    Keepsakes:open({ ... })
end

function Keepsakes:opened(pictures)
    arrive(self)
    local size = #pictures == 1 and SIZE_ALONE or 1
    self:each("All/Card", pictures, function(card, picture)
        card:picture("Picture", picture)
        UIWindowExport.SetLocalScale(card.id, size, size, 1)
    end)
end

function Keepsakes:back()
    if self.isNew then return end
    self:close()
    interludes.goOn()
end
Keepsakes.clicks = { ["Touch"] = Keepsakes.back }

whileStory(Keepsakes, "ShowDialoguePopup", present)
whileStory(Keepsakes, "ShowDialoguePopupThree", function(first, second, third) present(first, second, third) end)
events.on("HideDialoguePopup", function() Keepsakes:close() end)

local function words(text) return GameCinematicExport.ReplacePlayerName(texts.of(text)) end

local function write(hasTitle, title, picture, salutation, paragraph, signature)
    Letter:open()
    Letter:show("Sheet/End/Flower", picture == "")     -- whoever draws nothing has pressed one
    GameEventManagerExport.SendEvent("OnCinematicMail", {
        cinematicId = tostring(GameCinematicExport.GetCurSequenceID()),
        showTitleImage = hasTitle,
        titleImageName = title,
        imageName = picture,
        salutation = words(salutation),
        paragraph = words(paragraph),
        signature = words(signature),
    })
end
whileStory(Letter, "OnCinematicMail", write)

--- A short message: of three lines or more, the first greets and the last is a name.
interludes.on("CinematicOpenLetter", function(text)
    local lines = {}
    for line in text:gmatch("[^\n]+") do lines[#lines + 1] = words(line) end
    local greeting, name = "", ""
    if #lines > 2 then greeting, name = table.remove(lines, 1), table.remove(lines) end
    write(false, "", "", greeting, table.concat(lines, "\n"), name)
end)

Letter.opened = arrive

function Letter:back()
    if self.isNew then return end
    self:close()
    clock.after(0, function() GameEventManagerExport.SendEvent("OnCloseCinematicMail") end)
end
Letter.clicks = { ["Touch"] = Letter.back }

whileStory(Nickname, "ShowNickNamePanel", function() Nickname:open() end)
interludes.on("OnOpenRoleName", function() Nickname:open() end)

--- Until somebody asks, the player has the name that stands in the letter.
places.entered(function(now)
    if now == "Garden" then RoleSelectExport.SuggestName(texts.of("Nickname_First")) end
end)

function Nickname:opened()
    local field = self:find("Sheet/Field")
    local player = {}
    LuaGamePlayExport.GetPlayerData(player)
    UIInputFieldExport.SetText(field, player.PlayerName)
    UIInputFieldExport.ActiveInputField(field)
end

--- Whoever writes nothing keeps the name that he has. Letters begin with it, and it is carved into wood: "leo" becomes "Leo".
function Nickname:back()
    RoleSelectExport.ConfirmName((UIInputFieldExport.GetText(self:find("Sheet/Field")):gsub("^%s*%l", string.upper)))
    self:close()
    interludes.goOn()
end
Nickname.clicks = { ["Sheet/Ok"] = Nickname.back }

--- The story tells of something to do, or of somebody new.
events.on("OnCinematicNewTipsObject", function(kind, _, id)
    if kind ~= TIP_OF_TASK then return popups.tell(texts.of("Story_Friend_" .. id)) end
    local task = {}
    TaskExport.LuaGetTaskInfoTable("staging", id, task)
    popups.tell(texts.of("Task_New", { name = task.name }))
end)

--- A scene leads into a level.
events.on("RequestStartGame", function() clock.after(0, GameLevelExport.RequestStartGame) end)
