-- The dance at the party: all leave the table, and the player leads. With each great present they learn another step; whoever calls some has
-- all of them do these on the next beats. One after the other shows a row of steps, each a step longer, for the player to repeat. Then there is applause.
local clock = require "clock"
local guests = require "guests"
local music = require "music"
local panels = require "panels"
local rewards = require "rewards"
local sights = require "sights"
local story = require "story"
local texts = require "texts"
local voices = require "voices"

local BEAT = 60 / 116       -- seconds, of the tune at the coffee house. Steps and lights keep to it, too
local FIGURE = 4        -- beats, after each of which there is something to see
local ROWS = 3          -- of one step, of two and of three, until the applause
local OWN = 3           -- steps of a dance that the player makes
local SHOWN = 2         -- beats for a step that somebody shows; who calls several has each of them for one
local PLEASED = 4       -- beats from a row that all have danced to the next; so long whoever has shown it is glad
local PATIENT = 12      -- beats without a call, until somebody says which step comes next,
local REMINDERS = 10       -- and so many times as long until the dance ends by itself
local APPLAUSE, FREE, BOW = 10, 16, 6       -- beats; without a call for who has led the dance and may go on; and of the last bow, which ends that
local RISES = 0.08      -- seconds from one to the next of the notes for a right step, one more for each
local IN_A_ROW, ACROSS, DOWN = 4, 264, 152          -- buttons in upright windows, and from one to the next
local THINGS = 20       -- that the party can have
local GROUPS = { 5, 6, 8 }          -- guests who can dance together: rows of tables/TableTaskPrefab.txt
local GROUP = 2200      -- the row before theirs
local CONFETTI = 10004      -- in tables/CommonEffectConfig.txt
local MOMENT, FIRST_WORDS = 4, 6        -- beats that a great dance has for what its night brings, or half of one for each stroke; and from then to the first row
local GROWN = 2         -- how large that becomes in the middle,
local MIDDLE = 60       -- and how high that is,
local SETTLES = 0.7     -- and the seconds for both and for the way to its place
local LIGHTS = 7        -- pictures on the floor
local NIGHTLY = { "Floor/Lights", "Light", "Dark", "Sign" }         -- what only great dances have
local PLACES = { "Left", "Right", "Middle" }
local STEPS = {         -- states of their animator, after "Dance"; what flies about, one of the "effects" of sights.lua; and the stage of the party with which they learn it: at the first dance they know three
    { name = "Sway", effect = "Hearts", stage = 1 }, { name = "Whirl", effect = "Petals", stage = 1 }, { name = "Hop", effect = "Notes", stage = 5 }, { name = "Twist", effect = "Notes", stage = 8 },
    { name = "Star", effect = "Stars", stage = 12 }, { name = "Glide", effect = "Stars", stage = 15 }, { name = "Rocket", effect = "Rocket", stage = 20 },
}

-- The nights of the great dances, by the stage that brings them: the picture that grows, where it hangs then, and how large, and whether it becomes the party's
-- own thing there; the colour of the light; what flies about, one of the "effects" of sights.lua; what shines on the floor; what is heard, and how many
-- strokes of that. The first words stand in the texts ("Party_Night_5").
local NIGHTS = {
    [5] = { picture = "nights/clover", x = 0, y = 420, size = 1.1, light = { 0.2, 0.8, 0.1 }, flies = "Leaves", floor = "green", sound = "LeafRustle", strokes = 3 },
    [8] = { picture = "nights/strawberry", x = 0, y = 420, size = 1.1, light = { 1, 0.25, 0.45 }, flies = "Petals", floor = "red", sound = "Bounce", strokes = 3 },
    [12] = { picture = "nights/midnight", x = 320, y = 450, size = 1, light = { 0.15, 0.05, 0.5 }, flies = "Rocket", floor = "star", sound = "Midnight", strokes = 12 },
    [15] = { picture = "party/part_15", x = 0, y = 355, size = 2.16, isThing = true, light = { 1, 0.75, 0.3 }, flies = "Butterflies", floor = "pieces/rainbow", sound = "Harp", strokes = 1 },
    [18] = { picture = "nights/moon", x = 350, y = 460, size = 1.1, light = { 0.05, 0.15, 0.75 }, flies = "Stars", floor = "effects/starlet", sound = "MusicBox", strokes = 1 },
    [20] = { picture = "nights/fireworks", x = 0, y = 480, size = 1.2, light = { 0.8, 0.2, 0.9 }, flies = "Rocket", floor = "star", sound = "Firework", strokes = 4 },
    [23] = { picture = "nights/balloons", x = -250, y = 450, size = 1.1, light = { 1, 0.45, 0.75 }, flies = "Hearts", floor = "heart", sound = "Bounce", strokes = 3 },
    [25] = { picture = "nights/heart_rocket", x = 0, y = 480, size = 1.2, light = { 1, 0.2, 0.3 }, flies = "Rocket", floor = "heart", sound = "Firework", strokes = 4 },
}

-- What lights up, flies and shines in its place for whoever dances in such a night again: each day something else.
local EVENINGS = {
    { light = { 1, 0.45, 0.75 }, flies = "Hearts", floor = "heart" },
    { light = { 0.2, 0.5, 1 }, flies = "Stars", floor = "star" },
    { light = { 1, 0.75, 0.3 }, flies = "Butterflies", floor = "yellow" },
    { light = { 0.6, 0.3, 0.9 }, flies = "Notes", floor = "blue" },
    { light = { 1, 0.25, 0.3 }, flies = "Petals", floor = "pink" },
}

local Dance = panels.dialog { name = "CollectDance", sound = "Harp" }

--- @param party What is there: things, the number of the last one; people, in the order in which they come, and guests, how many of them have;
--- feast, the stage whose night it is, and isAgain, whether they have danced in it before; treat, the coins for who dances all the rows, or nil;
--- the function pay, which gives these; and the function after, which hears whether they have danced all.
function Dance:opened(party)
    self.party, self.began = party, clock.now
    self.danced, self.row, self.asker, self.own = 0, nil, nil, nil
    self.calls, self.isDancing, self.isShowing, self.hasLed, self.isHelped, self.isPerfect = {}, false, false, false, false, true
    UIWindowExport.SetCanvasOrder(self:find("Said"), self.order + rewards.BEFORE_PETALS)
    self:title("Party_Dance_" .. party.feast)
    self:show("Said/Round", false)
    for number = 1, THINGS do
        local thing = self:find("Scene/Things/Part" .. number)
        UIImageExport.DisableOneSingleColor(thing)
        UIWindowExport.SetVisible(thing, number <= party.things)
    end
    self.dancers = GROUPS[1]
    for _, count in ipairs(GROUPS) do
        if count <= party.guests then self.dancers = count end
        self:show("Scene/Dancers" .. count, false)
    end
    clock.later(function() self:show("Scene/Dancers" .. self.dancers, true) end)     -- whoever leaves the stage of portraits darkens it
    SoundEngineAudioServiceExport.Play("Music_Coffee")
    self:offer()
    self:light()
    self.night = NIGHTS[party.feast]
    self.lights = party.isAgain and EVENINGS[clock.weekday(0) % #EVENINGS + 1] or self.night
    self:fall()
end

--- A great dance begins in the dark: what its night brings grows large in the middle.
function Dance:fall()
    local night, sign = self.night, self:find("Scene/Sign")
    local lasts = math.max(MOMENT, night.strokes / 2)
    for stroke = 0, night.strokes - 1 do
        clock.after(stroke * BEAT / 2, function() if self.isOpen then SoundEngineAudioServiceExport.Play(night.sound) end end)
    end
    UIWindowExport.SetColor(self:find("Scene/Light"), table.unpack(self.lights.light))
    UITweenAlphaExport.SetEnabled(self:find("Scene/Dark"), false)       -- who left another night early may have stopped them on their way
    UITweenPositionExport.SetEnabled(sign, false)
    UITweenAlphaExport.ResetToBeginning(self:find("Scene/Dark"))
    self:picture("Scene/Sign/Picture", night.picture)
    UIWindowExport.SetAnchoredPosition(sign, 0, MIDDLE)
    UITweenScaleExport.Reset(sign, SETTLES, 0, 0, 1, GROWN, GROWN, 1)
    UITweenScaleExport.Play(sign, true, true)
    for i = 1, LIGHTS do self:picture("Scene/Floor/Lights/" .. i, self.lights.floor) end
    for _, part in ipairs(NIGHTLY) do self:show("Scene/" .. part, true) end
    if night.isThing then self:show("Scene/Things/Part" .. self.party.feast, false) end
    self.coming = self:onBeat(lasts, function() self:dawn() end)
    self:afterwards(lasts + FIRST_WORDS, self.ask)
end

--- Then it takes its place over the trees, there is light, and somebody has the first words.
function Dance:dawn()
    local night, sign, stage = self.night, self:find("Scene/Sign"), self.party.feast
    UITweenAlphaExport.Play(self:find("Scene/Dark"), true, true)
    UITweenScaleExport.Reset(sign, SETTLES, GROWN, GROWN, 1, night.size, night.size, 1)
    UITweenScaleExport.Play(sign, true, true)
    UITweenPositionExport.Reset(sign, SETTLES, 0, MIDDLE, 0, night.x, night.y, 0)
    UITweenPositionExport.Play(sign, true, true)
    if night.isThing then
        clock.after(SETTLES, function()
            self:show("Scene/Sign", false)
            self:show("Scene/Things/Part" .. stage, true)
        end)
    end
    SoundEngineAudioServiceExport.Play("Firework")
    OuesideLevelGuideExport.AllDo(GROUP + self.dancers, "Happy")
    self:figure(0)
    local speaker, words = story.said("Party_Night_" .. stage)
    self.asker, self.row, self.right = speaker, {}, 0
    self:say(words)
    voices.greet(speaker)
end

--- A button for each step that they know, and a lock for the next that they will learn, with the dance that brings it.
function Dance:offer()
    local steps = {}
    self.known, self.buttons = {}, {}
    for _, step in ipairs(STEPS) do
        steps[#steps + 1] = step
        if step.stage > self.party.things then break end
        self.known[#steps] = step
    end
    self:each("Steps/Step", steps, function(button, step)
        local isKnown = step.stage <= self.party.things
        self.buttons[#self.buttons + 1] = button
        button:text("Label", isKnown and "Party_Step_" .. step.name or "")
        button:show("Lock", not isKnown)
        if not isKnown then button:text("Lock/Opens", "Party_Dance_" .. step.stage) end
        button:picture("", isKnown and "button_blue" or "inset")        -- flat: nobody takes it for what comes next
        button:listen("", "OnPointerClick", function()       -- however soon one follows the other
            SoundEngineAudioServiceExport.Play("Tock")
            if isKnown then return self:call(step) end
            self:promise(step)
        end)
    end)
    self:inEveryWindow(function() self:lay() end)
end

--- The buttons stand in lines that are about equally long, each in the middle; wide windows have room for all in one.
function Dance:lay()
    local count = #self.buttons
    local lines = panels.areWide() and 1 or math.ceil(count / IN_A_ROW)
    local most = math.ceil(count / lines)
    for i, button in ipairs(self.buttons) do
        local line = math.ceil(i / most)
        local inLine = math.min(most, count - (line - 1) * most)
        UIWindowExport.SetAnchoredPosition(button.id, ((i - 1) % most - (inLine - 1) / 2) * ACROSS, ((lines + 1) / 2 - line) * DOWN)
    end
end

function Dance:title(words)
    self:text("Said/Words", words)
    self:show("Said/Words", true)
    self:show("Said/Row", false)
end

--- Somebody says something, above a heart for each step of their row; those that the player knew are full.
function Dance:say(words)
    self:text("Said/Row/Words", words)
    self:picture("Said/Row/Face", guests.face(self.asker))
    for i = 1, ROWS do
        self:show("Said/Row/Hearts/" .. i, i <= #self.row)
        self:show("Said/Row/Hearts/" .. i .. "/Full", i <= self.right)
    end
    self:show("Said/Words", false)
    self:show("Said/Row", true)
end

--- Tells which dance brings a step, until there is something else to say.
function Dance:promise(step)
    local words = texts.of("Party_Step_Later", { dance = texts.of("Party_Dance_" .. step.stage) })
    if self.row then self:say(words) else self:title(words) end
end

--- Calls the function on one of the next beats.
function Dance:onBeat(beats, action)
    local now = (clock.now - self.began) / BEAT
    return clock.after((math.floor(now + 0.1) + beats - now) * BEAT, action)        -- a frame may come a little early
end

--- Says what comes when nobody has called a step for so many beats.
function Dance:afterwards(beats, action)
    self.pause, self.next = beats, action
    if not self.isDancing then self:wait() end
end

function Dance:wait()
    clock.cancel(self.waiting)
    self.waiting = self:onBeat(self.pause, function() self:next() end)
end

--- One of the first of a list at random, but not the same again.
local function another(list, count, last)
    local drawn = list[math.random(last and count - 1 or count)]
    return drawn == last and list[count] or drawn
end

--- Somebody shows a row of steps; the first one is that which has come with the night.
function Dance:ask()
    self.asker = another(self.party.people, self.dancers, self.asker)
    self.row, self.right, self.isShowing = {}, 0, true
    for i = 1, self.danced + 1 do
        local newest = self.danced == 0 and not self.party.isAgain and self.known[#self.known]
        self.row[i] = newest or another(self.known, #self.known, self.row[i - 1])
        self:follow(self.row[i])
    end
    self:light()
    self:showRound()
    self:say("Party_Shows_" .. self.asker)
    voices.greet(self.asker)
    self:afterwards(0, self.hear)
end

--- Which row it is, and what all of them bring.
function Dance:showRound()
    self:text("Said/Round/Words", texts.of("Party_Round", { round = self.danced + 1, all = ROWS }))
    self:show("Said/Round/Treat", self.party.treat ~= nil)
    self:text("Said/Round/Treat/Count", "+" .. (self.party.treat or ""))
    self:show("Said/Round", true)
    UITweenScaleExport.Play(self:find("Said/Round/Words"), true, true)
end

--- Now the player repeats it.
function Dance:hear()
    self.isShowing, self.isHelped, self.reminders = false, false, 0
    self:light()
    self:say("Party_Your_Turn")
    self:afterwards(PATIENT, self.remind)
end

--- The button of a step lights up and leaps; without one all are as usual. While somebody shows a row all others are grey.
function Dance:light(step)
    for i, known in ipairs(self.known) do
        local button, isLit = self.buttons[i], known == step
        button:picture("", isLit and "button_green" or "button_blue")
        button:glint("", isLit)
        button:enable("", isLit or not self.isShowing)
        if isLit then UITweenScaleExport.Play(button.id, true, true) end
    end
end

function Dance:remind()
    self.reminders = self.reminders + 1
    if self.reminders == REMINDERS then return self:applaud() end
    self:prompt("")
    self:wait()
end

--- Somebody says which step comes next, after a word of their own, and its button lights up. From then on they lead through the row.
function Dance:prompt(word)
    self.isHelped = true
    local wanted = self.row[self.right + 1]
    self:say(texts.of(self.right == 0 and "Party_First" or "Party_Then", { laugh = word, step = texts.of("Party_Step_" .. wanted.name):lower() }))
    self:light(wanted)
end

--- The player calls a step. While somebody shows a row, only who has seen all of it is heard.
function Dance:call(step)
    self.hasLed = true
    if self.isShowing then
        if #self.calls > 0 or step ~= self.row[1] then return end
        self:hear()
    end
    self:follow(step)
    if self.own then self:choose(step) elseif self.row and self.right < #self.row then self:judge(step) end
end

--- Who may choose makes a dance of their own, which gets a name.
function Dance:choose(step)
    table.insert(self.own, texts.of("Party_Step_" .. step.name))
    if #self.own == OWN then self:afterwards(1, self.christen) end
end

function Dance:christen()
    self:title(texts.of("Party_Own", { steps = table.concat(self.own, "-", 1, OWN) }))
    self.own = {}
    SoundEngineAudioServiceExport.Play("Win")
    self:cheer()
    self:afterwards(FREE, self.bow)
end

--- Each right step fills a heart. After a wrong one somebody laughs and says what comes.
function Dance:judge(step)
    self.reminders = 0
    if step ~= self.row[self.right + 1] then
        voices.greet(self.asker)
        self.isPerfect = false
        return self:prompt(texts.of("Party_Laughs_" .. self.asker) .. " ")
    end
    self.right = self.right + 1
    self:light(self.isHelped and self.row[self.right + 1])
    self:say(self.right < #self.row and "Party_Right" or "Party_Danced_" .. self.asker)
    UITweenScaleExport.Play(self:find("Said/Row/Hearts/" .. self.right), true, true)
    for i = 1, self.right do
        clock.after((i - 1) * RISES, function() SoundEngineAudioServiceExport.Play("Gather") end)
    end
    if self.right < #self.row then return end
    self.danced = self.danced + 1
    if self.danced == ROWS and self.party.treat then self:pay() end
    SoundEngineAudioServiceExport.Play("Heart")
    voices.greet(self.asker)
    self:afterwards(PLEASED, self.danced < ROWS and self.ask or self.applaud)
end

--- The treat is the player's at once, also if they leave now.
function Dance:pay()
    self.party.pay()
    self:text("Said/Round/Words", "Collect_Take_It")
    UITweenScaleExport.Play(self:find("Said/Round/Words"), true, true)
end

--- All throw up their arms. Whoever likes goes on leading; then the dance is over.
function Dance:applaud()
    self:light()
    self:show("Said/Round", self.danced == ROWS and self.party.treat ~= nil)
    self.row, self.own = nil, {}
    local isOver = self.danced < ROWS        -- nobody has called a step for long
    self:title(not self.hasLed and "Party_Watched" or isOver and "Party_Tired" or self.isPerfect and "Party_Applause_Perfect" or "Party_Applause")
    SoundEngineAudioServiceExport.Play("Win")
    self:cheer()
    if isOver then self:afterwards(APPLAUSE, self.close) else self:afterwards(FREE, self.bow) end
end

function Dance:bow()
    self:title("Party_Bow")
    self:cheer()
    self:afterwards(BOW, self.close)
end

function Dance:cheer()
    OuesideLevelGuideExport.AllDo(GROUP + self.dancers, "Happy")
    self:fly("Hearts")
end

--- All will do the step, after those that were called before.
function Dance:follow(step)
    table.insert(self.calls, step)
    if self.isDancing then return end
    self.isDancing = true
    clock.cancel(self.waiting)
    self.stepping = self:onBeat(1, function() self:step() end)
end

function Dance:step()
    local step = table.remove(self.calls, 1)
    self.isDancing = step ~= nil
    if not step then return self:wait() end
    if self.isShowing then self:light(step) end
    OuesideLevelGuideExport.AllDo(GROUP + self.dancers, "Dance" .. step.name)
    self:fly(step.effect)
    self.stepping = self:onBeat(self.isShowing and SHOWN or 1, function() self:step() end)
end

--- Petals fly and notes rise, or what the night has.
function Dance:figure(beat)
    if beat % (2 * FIGURE) == 0 then UIEffectExport.PlayByID(self:find("Scene/Confetti"), CONFETTI, 0, false, "") end
    self:fly(self.lights.flies)
    self.coming = clock.after(FIGURE * BEAT, function() self:figure(beat + FIGURE) end)
end

function Dance:fly(effect)
    for i, place in ipairs(PLACES) do
        clock.after((i - 1) * BEAT, function() self:burst(place, effect) end)
    end
end

function Dance:burst(place, effect)
    if not self.isOpen then return end
    UIEffectExport.PlayByID(self:find("Scene/" .. place), sights.effects[effect], 0, false, "")
    if effect == "Rocket" then SoundEngineAudioServiceExport.Play("Firework") end
end

function Dance:closed()
    clock.cancel(self.coming)
    clock.cancel(self.stepping)
    clock.cancel(self.waiting)
    music.goOn()
end

--- The guests may wear something else at the next one. Only now others can stand on their stage.
function Dance:gone()
    OuesideLevelGuideExport.ForgetPics()
    self.party.after(self.danced == ROWS, self.danced > 0)
end

Dance.clicks = { ["Leave"] = function(self) self:close() end }

return Dance
