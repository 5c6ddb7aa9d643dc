-- A sample of a panel: 300 letters with gifts, a dialog to read one, and "take all", which glints while gifts wait. What the player
-- takes is presented with rays and sparkles. Opened by: require "letters" :open()
local panels = require "panels"
local rewards = require "rewards"

local FRIENDS = { "Mrs Willow", "Tom the baker", "The bees", "Rosie", "Old Barnaby" }
local TEXTS = {
    "The first tulips are out! I have put some coins into the envelope, for new seeds.",
    "Your garden smells all the way down to the bakery. Come by for a bun.",
    "Bzz! Bzzz bzz, bzz. Bzz?",
}

local letters = {}
for number = 1, 300 do
    letters[number] = { from = FRIENDS[number * 7 % #FRIENDS + 1], text = TEXTS[number % #TEXTS + 1], coins = 10 + number * 5 % 45 }
end

local Letters = panels.dialog { name = "samples/Letters" }
local Letter = panels.dialog { name = "samples/Letter" }

function Letters:loaded()
    self.rows = self:list("Sheet/Letters", function(row, letter)
        row:picture("Envelope", letter.isRead and "letter_open" or "letter")
        row:text("From", letter.from)
        row:text("Gift/Count", letter.coins)
        row:show("Gift", not letter.isTaken)
    end, function(letter) Letter:open(letter) end)
end

--- The coins in the letters that were not taken.
local function waitingCoins()
    local coins = 0
    for _, letter in ipairs(letters) do coins = coins + (letter.isTaken and 0 or letter.coins) end
    return coins
end

function Letters:opened()
    self.rows:show(letters)
    self:enable("Sheet/TakeAll", waitingCoins() > 0)
    self:glint("Sheet/TakeAll", waitingCoins() > 0)
end

Letters.clicks = { ["Sheet/TakeAll"] = function(self)
    rewards.show { { picture = "coin", count = waitingCoins() } }
    for _, letter in ipairs(letters) do letter.isTaken = true end
    self:opened()
end }

function Letter:opened(letter)
    self.letter, letter.isRead = letter, true
    self:text("Sheet/Heading/Title", letter.from)
    self:text("Sheet/Text", letter.text)
    self:text("Sheet/Gift/Count", letter.coins)
    self:enable("Sheet/Take", not letter.isTaken)
    Letters.rows:show(letters)
end

Letter.clicks = { ["Sheet/Take"] = function(self)
    self.letter.isTaken = true
    Letters:opened()
    self:close()
    rewards.show { { picture = "coin", count = self.letter.coins } }
end }

return Letters
