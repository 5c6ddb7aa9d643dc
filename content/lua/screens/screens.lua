-- All screens. Each listens for its own moment.
require "loading"
require "title"
require "map"
require "popups"
