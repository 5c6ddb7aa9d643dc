namespace Bench;

/// <summary>Where the help tells of a word. The bench tells what always counts when it is given no words.</summary>
enum Purpose { Always, Cost, Fault, Player }

/// <summary>Starts this method from the command line. Its parameters are what else is written there; numbers count from 1.</summary>
/// <param name="usage">As the help shows it: the word, and an example or a name for each parameter.</param>
/// <param name="help">What it tells; nothing for what measurements start in processes of their own.</param>
[AttributeUsage(AttributeTargets.Method)]
sealed class WordAttribute(string usage, Purpose purpose = default, string? help = null) : Attribute
{
    public string Word { get; } = usage.Split(' ')[0];
    public string Usage => usage;
    public Purpose Purpose => purpose;
    public string? Help => help;
}
