-- Scenes of the story: who says what, what the player answers, and how he skips it all.
--
-- A line is a text of the catalogue: "Line_1011 = Tansy: It *glows*!" Words between stars have a colour of their own.
local clock = require "clock"
local events = require "events"
local layers = require "layers"
local panels = require "panels"
local places = require "places"
local texts = require "texts"
local views = require "views"
local voices = require "voices"

local LETTERS_A_SECOND = 38
local LETTERS_OF_BREATH = 6
local SHINING = "<color=#d9317f>%1</color>"
local NAME_EDGE = 460   -- from the middle of the frame
local STEP = 90         -- a name follows whoever has moved farther
local TIP_TO_RIBBON_END = 124
local NARROWEST_RIBBON, WIDEST_RIBBON, RIBBON_ENDS = 370, 600, 150
local SECONDS_TO_COME = 1.2

local story = {}

local Story = panels.screen { name = "Story", back = function(self) self:skip() end }

local function within(value, most) return math.max(-most, math.min(most, value)) end

--- What stands under the key, with the player's name in its gaps; an empty text where nothing does.
local function written(key)
    local text = texts.of(key)
    return text ~= key and GameCinematicExport.ReplacePlayerName(text) or ""
end

--- Who speaks, and what. Nobody's name belongs to a voice that tells.
local function read(text)
    local who, words = text:match("^([%a_]+): (.*)$")
    return who or "", ((words or text):gsub("%*(.-)%*", SHINING))
end

--- That of a text of the catalogue; empty words where there is none.
function story.said(key) return read(written(key)) end

--- That of a line. A joke about a letter only fits names that begin with it: "Line_1054_T" is said to these in place of "Line_1054".
function story.line(id)
    local text = written("Line_" .. id .. GameCinematicExport.ReplacePlayerName("_{Initial}"))
    return read(text ~= "" and text or written("Line_" .. id))
end

Story.clicks = {
    ["Touch"] = function(self) self:tapped() end,
    ["Skip"] = function(self) self:skip() end,
}

function Story:opened()
    self.leap, self.places = nil, {}
    self:show("Touch", true)
    self:show("Skip", true)
    self:quiet()
    self:film(false)
    self:show("Picture", false)
    self:show("Thing", false)
    self:show("Still", false)
end

function Story:closed()
    self:quiet()
    views.settle()      -- whoever taps to read on would press what lies there next
end

--- Leads to the end of the scene, or to where the scene wants it. Whatever must not be missed happens all the same.
function Story:skip()
    if self.leave then return self.leave() end
    self:quiet()
    events.raise("StorySkipped")
    if self.leap then GameCinematicExport.SkipMainToFrame(self.leap) else GameCinematicExport.SkipMainToFrameEnd() end
end

--- Lays the shade of a film over the upper and the lower edge, or takes it away.
function Story:film(isFilm)
    for _, shade in ipairs { "Upper", "Lower" } do UITweenScaleExport.Play(self:find(shade), isFilm, false) end
end

--- Taps go to the garden for a while.
function story.lend(isLent)
    if Story.isOpen then Story:show("Touch", not isLent) end
end

--- There is something to choose that nobody can skip, or no longer.
function story.hold(isHeld)
    if Story.isOpen then Story:show("Skip", not isHeld) end
end

--- Nobody speaks.
function Story:quiet()
    self.target = nil
    clock.cancel(self.voice)
    if self.isSpeaking then GameCinematicExport.Speak("", 0) end
    self.isSpeaking = false
    self:show("Speech", false)
    self:show("Answers", false)
end

--- Whether the player has to read the line before anything goes on.
local function waits(target) return target ~= nil and target ~= 0 end

--- @param target The frame to go on with once the player has read the line, or outside of scenes what happens then; 0 when it goes on by itself.
function Story:say(who, words, target)
    local said = words:gsub("<.->", "")
    local seconds = math.max(#said / LETTERS_A_SECOND, 0.1)
    local isNew = not self.isSpeaking
    self.isSpeaking, self.target, self.isRead = true, target, false
    self:show("Speech", true)
    self:show("Speech/Next", false)
    self:show("Speech/Name", who ~= "")
    self:text("Speech/Name/Title", GameCinematicExport.ReplacePlayerName(texts.of(who)))
    self.ribbon = math.max(NARROWEST_RIBBON, math.min(WIDEST_RIBBON, UILayoutUtilityExport.GetPreferredWidth(self:find("Speech/Name/Title")) + RIBBON_ENDS))
    UIWindowExport.SetWidth(self:find("Speech/Name"), self.ribbon)
    self:show("Speech/Name/Tip", false)
    self.who = who
    GameCinematicExport.Speak(who, seconds)
    if isNew then UITweenScaleExport.Play(self:find("Speech"), true, true) end

    local text = self:find("Speech/Words")
    UITweenTextExport.SetTotalText(text, words)
    UITweenTextExport.SetDuration(text, seconds)
    UITweenTextExport.Play(text, true, true)
    self:speak(who, said)
end

--- The name stands below the head of who speaks and points there. It stays where it was until its speaker has clearly moved.
--- @param at Where the speaker is seen, from 0 at the left to 1; -1 for who isn't.
function Story:stand(at)
    local who, half = self.who, self.ribbon / 2
    local away, before = (at - 0.5) * UIWindowExport.GetWidth(self.id), self.places[who]
    local name = at < 0 and (before or half - NAME_EDGE) or within(away, NAME_EDGE - half)
    if before and math.abs(name - before) < STEP then name = before end
    self.places[who] = name
    UIWindowExport.SetLocalPosX(self:find("Speech/Name"), name)
    self:show("Speech/Name/Tip", at >= 0)
    UIWindowExport.SetLocalPosX(self:find("Speech/Name/Tip"), within(away - name, half - TIP_TO_RIBBON_END))
end

--- Voices sound as long as letters come, with a breath wherever the line has a comma or ends a sentence.
function Story:speak(who, said)
    clock.cancel(self.voice)
    local words = self:find("Speech/Words")
    local voice, tempo = voices.of(who)
    SoundEngineAudioServiceExport.Play(voice)
    self.voice = clock.every(tempo, function()
        local come = UITweenTextExport.GetTweenFactor(words)
        if come < 1 then
            local last = math.floor(come * #said)
            if not said:sub(math.max(last - LETTERS_OF_BREATH, 1), last):find("[.,;:!?]") then SoundEngineAudioServiceExport.Play(voice) end
            return
        end
        clock.cancel(self.voice)
        self:read()
    end)
end

--- All letters are there.
function Story:read()
    self.isRead = true
    self:show("Speech/Next", waits(self.target) and not self.isAsking)
end

function Story:tapped()
    if not self.isSpeaking or self.isAsking then return end
    views.readOn()
    if not self.isRead then
        UITweenTextExport.SetTweenFactor(self:find("Speech/Words"), 1)
        GameCinematicExport.Speak(self.who, 0)
        return self:read()
    end
    self:goOn()
end

function Story:goOn()
    local target = self.target
    if not waits(target) then return end
    self.target = nil
    if type(target) == "function" then target() else GameCinematicExport.SkipMainToFrame(target) end
end

--- Lets people in the garden tell the player something as in a scene, where everybody is: nothing lies over them, and each line waits to be read.
--- @param lines Each says who speaks, and the words.
--- @param after Called when the player has read all of it, or doesn't want to.
function story.tell(lines, after)
    local coming
    local function leave()
        clock.cancel(coming)
        Story.leave = nil
        Story:close()
        Story.covers = nil
        after()
    end
    local function say(place)
        local line = lines[place]
        if line then Story:say(line.who, line.words, function() say(place + 1) end) else leave() end
    end
    Story.covers = true
    Story:open()
    Story.leave = leave
    Story:film(true)
    coming = clock.after(SECONDS_TO_COME, function() say(1) end)
end

--- Lets the player say one of several lines. What was said before stays to be read.
function Story:ask(options, target)
    self.isAsking, self.target = true, target
    views.settle()
    self:show("Speech/Next", false)
    self:show("Answers", true)
    self:each("Answers/Answer", options, function(button, line)
        local _, words = story.line(line)
        button:text("Label", (words:gsub("<.->", "")))
        button:listen("", "OnClick", function()
            self.isAsking = false
            self:show("Answers", false)
            GameCinematicExport.SelectCinematic(line)
            self:goOn()
        end)
    end)
end

events.on("ShowDialogueGroup", function(group, line, target)
    if not Story.isOpen then return end
    local options = {}
    GameCinematicExport.GetDialogueOptions(group, line, options)
    Story.isAsking = false
    if #options > 0 then return Story:ask(options, target) end
    local who, words = story.line(line)
    Story:say(who, words, target)
end)
events.on("OnSpeakerSeen", function(at) if Story.isSpeaking then Story:stand(at) end end)
events.on("HideDialogueGroup", function() if Story.isOpen then Story:quiet() end end)

events.on("EnableMovieStyle", function() if Story.isOpen then Story:film(true) end end)
events.on("DisableMovieStyle", function() if Story.isOpen then Story:film(false) end end)

events.on("ShowSkipButton", function(frame) Story.leap = frame end)
events.on("HideSkipButton", function() Story.leap = nil end)

events.on("ShowDialogueBg", function(picture)
    if not Story.isOpen then return end
    Story:show("Picture", true)
    Story:picture("Picture", picture)
end)
events.on("HideDialogueBg", function() if Story.isOpen then Story:show("Picture", false) end end)
events.on("ShowDialogueIcon", function(picture, x, y)
    if not Story.isOpen then return end
    Story:show("Thing", true)
    Story:picture("Thing/Icon", picture)
    Story:text("Thing/Carved", written("Carved_" .. picture))
    UIWindowExport.SetAnchoredPosition(Story:find("Thing"), x, y)
end)
events.on("HideDialogueIcon", function() if Story.isOpen then Story:show("Thing", false) end end)
events.on("OnGotoShowStaticImage", function(still)
    if not Story.isOpen then return end
    local picture = Story:find("Still/Picture")
    Story:show("Still", true)
    UIWindowExport.SetAnchoredPosition(Story:find("Still"), still.offsetXY.x, still.offsetXY.y)
    UIImageExport.SetImageName(picture, still.imageName, not still.useSetSize)
    if not still.useSetSize then return end
    UIWindowExport.SetWidth(picture, still.setSize.x)
    UIWindowExport.SetHeight(picture, still.setSize.y)
end)
events.on("OnHideStaticImage", function() if Story.isOpen then Story:show("Still", false) end end)

--- Whatever dialog is still open would stand before the scene, and take Escape from it.
events.on("OnMainCinematicStart", function()
    if Story.leave then Story.leave() end
    layers.closeDialogs()
    LuaGamePlayExport.DisableCameraInGarden()
    Story:open()
end)

local function ended()
    Story:close()
    LuaGamePlayExport.ResetCameraInGarden()
end

events.on("OnMainCinematicFinish", ended)
events.on("OnMainCinematicStop", ended)
places.entered(function() if Story.leave then Story.leave() end end)

return story
