using Engine;
using Engine.Drawing;
using Engine.Sound;
using Engine.Ui;

namespace Bench;

/// <summary>A player who presses whatever there is, always what was pressed least, and notes what doesn't answer with a sound.</summary>
sealed class Presses : IDisposable
{
    const float Answers = 0.2f, Rests = 0.5f, Wonders = 2;   // seconds: in which a sound must come, until the next press, and for what is new
    const float Patience = 4;   // while specials that the player has earned fly to the board, it takes no presses
    const int Enough = 3;

    /// <summary>Buttons that lead out of the game, or to another player.</summary>
    public static readonly string[] Avoided = ["Leave", "Player", "Commands"];

    /// <summary>What is heard by itself.</summary>
    static readonly string[] Background = ["Ambience", "Night", "Step"];

    readonly Dictionary<(string Name, int Copy), int> pressed = [];
    readonly HashSet<string> silent = [], answered = [];
    readonly List<Hit> hits = [];
    int answers;

    public Presses() => SoundEngine.Current.Asked += Hear;

    /// <summary>How many things were pressed.</summary>
    public int Count => pressed.Count;

    /// <summary>What was pressed last.</summary>
    public string Last { get; private set; } = "";

    /// <summary>What never answered with a sound. One press may miss what is just moving.</summary>
    public IEnumerable<string> Silent => silent.Except(answered);

    /// <summary>Presses something; who knows all that is here goes back by Escape.</summary>
    public void Press()
    {
        Thread.Sleep(5);   // the server answers in its own time
        var next = Scenes.FindAll<IPointerClick>().Cast<Component>().Select(static one => one.Object).Distinct().Where(IsInReach).MinBy(TimesPressed);
        if (next is null || TimesPressed(next) >= Enough && !IsAtCrossroads) Road.Escape();
        else Press(next);
        Person.Wait(Rests);
    }

    void Press(SceneObject next)
    {
        var isNew = TimesPressed(next) == 0;
        Last = NameOf(next);
        pressed[KeyOf(next)] = TimesPressed(next) + 1;
        var isAnswered = Try(NameOf(next), () => Person.Click(Person.PlaceOf(next)));
        if (isNew || !isAnswered) Person.Wait(Wonders);
        if (isAnswered) return;
        for (var waited = 0f; waited < Patience && !IsInReach(next); waited += Rests) Person.Wait(Rests);
        if (IsInReach(next)) Try(NameOf(next), () => Person.Click(Person.PlaceOf(next)));   // something had just begun to move
    }

    /// <summary>Taps all people and things of a garden or of the home, wherever they are.</summary>
    public void TapAround()
    {
        foreach (var thing in Scenes.FindAll<ILogicObject>())
            if (thing is not LogicObjectEasterEggs) Tap((Component)thing, thing.OnClick);   // they lead to a scene, and that to a level
        foreach (var one in Scenes.FindAll<ITappedCharacter>()) Tap((Component)one, one.OnTapped);
    }

    void Tap(Component what, Action tap)
    {
        if (!what.IsRunning || what.Object.Layer == LayerUtil.Culling) return;
        Try($"{LevelManager.Instance.currentProcedureName()}: {what.Transform.Parent?.Object.Name}/{what.Object.Name}", tap);
        Person.Wait(Rests);
    }

    /// <returns>Whether it was answered with a sound.</returns>
    bool Try(string name, Action press)
    {
        answers = 0;
        press();
        Person.Wait(Answers);
        (answers == 0 ? silent : answered).Add(name);
        return answers > 0;
    }

    /// <summary>Nothing lies behind these places.</summary>
    static bool IsAtCrossroads => LevelManager.Instance.currentProcedureName() is "Login" or "Garden";

    int TimesPressed(SceneObject one) => pressed.GetValueOrDefault(KeyOf(one));

    static (string, int) KeyOf(SceneObject one) => (NameOf(one), one.Transform.SiblingIndex);

    /// <summary>The middle of it is seen, and a press there reaches it.</summary>
    bool IsInReach(SceneObject one)
    {
        if (one.GetAbove<BattleUIMainPanel>() is not null && !BattleUIMainPanel.TakesPresses) return false;   // the board moves
        if (Avoided.Contains(one.Name) || one.Get<Selectable>() is { IsInteractable: false } || !Person.Shows(one)) return false;
        var place = Person.PlaceOf(one);
        if (place.X < 0 || place.Y < 0 || place.X >= Screen.Width || place.Y >= Screen.Height) return false;
        EventSystem.RaycastAll(place, hits);
        var isFirst = hits.Count > 0 && hits[0].Object.Transform.IsUnder(one.Transform);
        hits.Clear();   // else their panel stays in memory
        return isFirst;
    }

    /// <summary>The way to it from its panel. Copies are alike.</summary>
    static string NameOf(SceneObject one)
    {
        var name = one.Name;
        for (var at = one.Transform.Parent; at is not null && at.Object.Name != "PanelRoot"; at = at.Parent) name = $"{at.Object.Name}/{name}";
        return name.Replace("(Clone)", "");
    }

    void Hear(string name, bool isKnown, uint id)
    {
        if (id != 0 && !Background.Contains(name)) answers++;
    }

    public void Dispose() => SoundEngine.Current.Asked -= Hear;
}
