using Engine.Ui;
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Data;
using VX.Game.Effect;
using Vxf.UI;
using static GameEventDefine;

/// <summary>The place beside the board where the player's friend stands. He counts the coins that the board gives, and celebrates a won level in the middle of the screen.</summary>
public sealed class UIBattleCharacterStagePanel : Component
{
    const int EffectOrder = 450;
    const float Way = 0.45f;   // seconds to the place of the celebration
    [RowOf(typeof(AudioEventBase))] const int WinAudio = 20002, CoinsAudio = 20003;
    [RowOf(typeof(QmEffectInfo))] const int CollectEffectID = 102;

    int totalCoin;
    bool moneyEnd;   // the number is final

    /// <summary>The friend with all that belongs to him, where he usually stands and where he celebrates.</summary>
    [Authored(Required = true)] public BoxFitter Stage = null!;
    [Authored(Required = true)] public Transform Party = null!;
    [Authored] public BattleAvatarAnimator? Avatar;

    /// <summary>What he celebrates on.</summary>
    [Authored] public SceneObject? Result;

    /// <summary>The coins that he has caught. Unseen until there are some.</summary>
    [Authored] public SceneObject? Money;
    [Authored] public Text? MoneyLabel;

    public static bool IsCoin(int id) => id == QmConfig.Instance.ItemIdConfig.CoinId;

    protected override void OnEnable()
    {
        Listen(true);
        Reset();
    }

    protected override void OnDisable() => Listen(false);

    void Listen(bool isOn)
    {
        var events = GameEventManager.Instance;
        events.Listen(isOn, GAME_MAP_INIT, OnMapInit);
        events.Listen(isOn, GAME_MONEY_CHANGED_EVENT, OnMoneyChanged);
        events.Listen(isOn, GAME_COLLECT_REACHED, OnReached);
        events.Listen(isOn, GAME_RESULT, OnResult);
    }

    void OnMapInit(GameEventArgs? argument) => Reset();

    void Reset()
    {
        (totalCoin, moneyEnd) = (0, false);
        Money?.ActiveSelf = false;
        Result?.ActiveSelf = false;
        Stage.Get<TweenTransform>()?.Enabled = false;
        Stage.Enabled = true;
    }

    void OnMoneyChanged(GameEventArgs? argument)
    {
        if (argument is not MoneyChangeArg money) return;
        moneyEnd |= money.IgnoreCollect;
        AudioManager.Instance.PlayAudio(CoinsAudio);
        ShowCoins(money.Count);
    }

    /// <summary>Every coin counts for as many as the rules say.</summary>
    void OnReached(GameEventArgs? argument)
    {
        if (argument is not CollectReachedArg reached || !IsCoin(reached.CollectID)) return;
        if (!moneyEnd) ShowCoins(totalCoin + (int)QmConfig.Instance.ResultConfig.CoinCountDiv);
        if (Money is not null) EffectItem.Play(new EffectParams(CollectEffectID, Money, EffectOrder, 1, 1, 0, null, 0, ""));
    }

    void ShowCoins(int coins)
    {
        totalCoin = coins;
        Money?.ActiveSelf = true;
        MoneyLabel?.Content = coins.ToString();
        LuaService.Instance.FireEvent(LuaEventDefine.GAME_MATCH_COIN_COLLECTED, coins);
    }

    void OnResult(GameEventArgs? argument)
    {
        if (argument is not GameResultArg { result: true }) return;
        AudioManager.Instance.PlayAudio(WinAudio);
        Result?.ActiveSelf = true;
        Stage.Enabled = false;
        TweenTransform.Begin(Stage.Object, Way, Party);
        Avatar?.Play("Birth");
    }
}
