using MatchCore;

return args switch
{
    ["boards", "--help" or "-h"] => Say(BoardCheck.Notation),
    ["boards", var file] => BoardFile.Check(file),
    ["speed"] => Run(Speed.Measure),
    _ => Say("match_bot boards FILE"),
};

static int Say(string text)
{
    Console.WriteLine(text);
    return 0;
}

static int Run(Action work)
{
    work();
    return 0;
}
