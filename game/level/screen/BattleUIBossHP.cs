using System.Collections;
using Engine.Motion;
using Engine.Ui;
using Lua;
using VX.Core.QmCore.Data;

/// <summary>What is left of a boss who has to be beaten bar by bar. It knows no rules: scripts tell it every hit, by <see cref="BattleUIBossHPExport"/>.</summary>
public sealed class BattleUIBossHP : Component
{
    const string TEXT_HP_ANIM_NORMAL = "UI_BossHP_lost2", TEXT_HP_ANIM_CRITICAL = "UI_BossHP_lost1";
    const int TEXT_HP_SEPERATE = 10;   // from so much on a hit is a big one

    List<int> _maxHP = [];   // of each bar, the first to be beaten first
    int _curHP, _curIndex, _dyingHP;
    int _accHP;   // lost since the last number was shown
    float _curDeltaTime, _startValue, _endValue;
    bool isCatchingUp;

    [Authored(Required = true)] public Slider _sliderHP = null!;

    /// <summary>Stays behind, so that one sees how much a hit took.</summary>
    [Authored(Required = true)] public Slider _sliderHPDelta = null!;

    /// <summary>The damage, which comes and goes by its clips.</summary>
    [Authored(Required = true)] public ClipPlayer _textHPAnim = null!;
    [Authored(Required = true)] public Text _textHP = null!;

    /// <summary>The bars that are still to go.</summary>
    [Authored(Required = true)] public Text _textHPIndex = null!;
    [Authored(Required = true)] public ClipPlayer _textHPIndexAnim = null!;

    /// <summary>What tells that the boss is nearly beaten, and the colours of the bar until then and from then on.</summary>
    [Authored] public SceneObject? _dyingBg;
    [Authored(Required = true)] public Gradient _dyingColor = null!;
    [Authored] public Color _normalTop = Color.White, _normalBottom = Color.White, _dyingTop = Color.White, _dyingBottom = Color.White;

    static float Seconds(uint ticks) => ticks * Time.FixedStep;

    public int GetBossCurTotalHP()
    {
        var total = _curHP;
        for (var i = _curIndex + 1; i < _maxHP.Count; i++) total += _maxHP[i];
        return total;
    }

    public bool isDying() => GetBossCurTotalHP() < _dyingHP;

    /// <summary>The fight begins.</summary>
    /// <param name="dyingHP">With less than this in all bars together he is nearly beaten.</param>
    public void InitHP(List<int> maxHP, int dyingHP)
    {
        StopRoutines();
        (_maxHP, _dyingHP, _accHP) = (maxHP, dyingHP, 0);
        _textHPAnim.Object.ActiveSelf = false;
        ShowBar(maxHP[0], 0);
        ShowDying(false);
    }

    /// <summary>The next bar.</summary>
    public void ResetCurHP(int curHP, int curIndex)
    {
        ShowBar(curHP, curIndex);
        _textHPIndexAnim.Stop();
        _textHPIndexAnim.Play();
    }

    void ShowBar(int curHP, int curIndex)
    {
        (_curHP, _curIndex, isCatchingUp) = (Math.Max(curHP, 0), curIndex, false);
        _sliderHP.Value = _sliderHPDelta.Value = (float)_curHP / _maxHP[curIndex];
        var bars = _maxHP.Count - curIndex;
        _textHPIndex.Content = bars > 1 ? "x" + bars : "";
    }

    /// <summary>The boss was hit. All hits of a moment make one number.</summary>
    public void SetCurHP(int curHP)
    {
        var lost = _curHP - Math.Max(curHP, 0);
        if (_accHP < 1 && lost > 0) StartRoutine(ShowLoss());
        (_accHP, _curHP) = (_accHP + lost, _curHP - lost);
        _sliderHP.Value = (float)_curHP / _maxHP[_curIndex];
        if (isDying()) ShowDying(true);
    }

    IEnumerator ShowLoss()
    {
        yield return Wait.Seconds(Seconds(QmConfig.Instance.LogicConfig.tick_boss_hp_inv));
        _textHPAnim.Object.ActiveSelf = true;
        _textHPAnim.Stop();
        _textHPAnim.Play(_accHP < TEXT_HP_SEPERATE ? TEXT_HP_ANIM_NORMAL : TEXT_HP_ANIM_CRITICAL);
        _textHP.Content = "-" + _accHP;
        _accHP = 0;
    }

    /// <summary>Lets what stays behind catch up, when no later hit has come.</summary>
    public void PlayHPDelta(int curHP)
    {
        if (curHP != _curHP) return;
        (isCatchingUp, _curDeltaTime, _startValue, _endValue) = (true, 0, _sliderHPDelta.Value, _sliderHP.Value);
    }

    protected override void OnUpdate()
    {
        if (!isCatchingUp) return;
        _curDeltaTime += Time.Delta;
        var done = Math.Clamp(_curDeltaTime / Seconds(QmConfig.Instance.LogicConfig.tick_boss_hp_delta), 0, 1);
        _sliderHPDelta.Value = Math.Max(float.Lerp(_startValue, _endValue, done), _sliderHP.Value);
        isCatchingUp = done < 1;
    }

    /// <summary>A number that was about to come is given up.</summary>
    protected override void OnDisable() => (_accHP, isCatchingUp) = (0, false);

    void ShowDying(bool isOn)
    {
        _dyingBg?.ActiveSelf = isOn;
        (_dyingColor.Top, _dyingColor.Bottom) = isOn ? (_dyingTop, _dyingBottom) : (_normalTop, _normalBottom);
    }
}

/// <summary>The bar of a boss, on the window that has it.</summary>
public static class BattleUIBossHPExport
{
    /// <param name="maxHP">A list with the hit points of each bar.</param>
    /// <inheritdoc cref="BattleUIBossHP.InitHP"/>
    public static void InitHP(uint windowId, LuaTable maxHP, int dyingHP) =>
        WindowParts.Expect<BattleUIBossHP>(windowId)?.InitHP([.. Enumerable.Range(1, maxHP.ArrayLength).Select(maxHP.Get<int>)], dyingHP);

    /// <inheritdoc cref="BattleUIBossHP.SetCurHP"/>
    public static void SetCurHP(uint windowId, int curHP) => WindowParts.Expect<BattleUIBossHP>(windowId)?.SetCurHP(curHP);

    /// <inheritdoc cref="BattleUIBossHP.PlayHPDelta"/>
    public static void PlayHPDelta(uint windowId, int curHP) => WindowParts.Expect<BattleUIBossHP>(windowId)?.PlayHPDelta(curHP);

    /// <summary>Shows another bar; the first one is 0.</summary>
    public static void ResetCurHP(uint windowId, int curHP, int curIndex) => WindowParts.Expect<BattleUIBossHP>(windowId)?.ResetCurHP(curHP, curIndex);

    public static int GetBossCurTotalHP(uint windowId) => WindowParts.Expect<BattleUIBossHP>(windowId)?.GetBossCurTotalHP() ?? 0;
}
