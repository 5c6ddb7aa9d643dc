using QmCore.Data;
using VX.Core.QmCore.Data;

/// <summary>Turns what the player does with the pointer into commands for the core, and asks for hints when nothing is done.</summary>
public sealed partial class QmInputManager : Component
{
    /// <summary>The one of this world, or null.</summary>
    public static QmInputManager? Instance => PerWorld<Place>.Current.Instance.OrNone();

    /// <summary>A long press waits for as long as this is set.</summary>
    public bool DisableNewbie;

    bool enableInput = true;

    public bool EnableInput { get => enableInput; set => enableInput = value; }

    protected override void OnCreate() => PerWorld<Place>.Current.Instance = this;

    protected override void OnFixedStep() => CountDownToHints();

    static QmConfigLogicConfig Config => QmConfig.Instance.LogicConfig;

    public IMapController? GetMapController() => Boards.Current;

    sealed class Place
    {
        public QmInputManager? Instance;
    }
}
