using System.Collections;
using coremsg;
using Engine.Ui;
using QmCore.Data;
using tbl;
using Vxf.UI;
using static GameEventDefine;

/// <summary>How a level has ended that is played by itself, and the way to the same or the next one.</summary>
public sealed class BoardResult : Component
{
    [RowOf(typeof(AudioEventBase))] const int WinAudio = 50022, LossAudio = 20001;

    [Authored(Required = true)] public PlayTween Result = null!;
    [Authored(Required = true)] public GraphicRaycaster Touches = null!;
    [Authored(Required = true)] public Text Title = null!;
    [Authored(Required = true)] public Image Star = null!;
    [Authored(Required = true)] public SceneObject Glory = null!;   // rays and sparkles for a win
    [Authored(Required = true)] public Button Again = null!, Next = null!;

    static MapIndividualController Board => MapIndividualController.Instance!;

    protected override void OnCreate()
    {
        Again.Clicked += () => Go(Board.MapId);
        Next.Clicked += () => Go(GameHelper.GetNextLevelID(Board.MapId));
        Listen(true);
    }

    protected override void OnDestroy() => Listen(false);

    void Listen(bool isOn)
    {
        var events = GameEventManager.Instance;
        events.Listen(isOn, GAME_MAP_INIT, OnMapInit);
        events.Listen(isOn, GAME_RESULT, OnResult);
    }

    void Go(int level)
    {
        Hide();
        Board.Play(level);
    }

    void OnMapInit(GameEventArgs? argument)
    {
        StopRoutines();
        Hide();
    }

    /// <summary>While it leaves it takes no more clicks.</summary>
    void Hide()
    {
        Touches.Enabled = false;
        if (Result.Object.ActiveSelf) Result.Play(false);
    }

    void OnResult(GameEventArgs? argument)
    {
        if (argument is GameResultArg { result: var isWon }) StartRoutine(Show(isWon));
    }

    /// <summary>A win is celebrated first: what is left of the moves turns into blasts.</summary>
    IEnumerator Show(bool isWon)
    {
        while (isWon && Board.Context.State < (uint)QmEnumLevelStateType.EN_ELST_RESULT_WIN) yield return null;
        Title.Content = isWon ? "Well done!" : "Out of moves";
        Star.Grey = isWon ? 0 : 1;
        Glory.ActiveSelf = false;
        Next.Object.ActiveSelf = isWon && GameHelper.GetNextLevelID(Board.MapId) != Board.MapId;
        AudioManager.Instance.PlayAudio(isWon ? WinAudio : LossAudio);
        Touches.Enabled = true;
        Result.Play(true);
        Glory.ActiveSelf = isWon;
    }
}
