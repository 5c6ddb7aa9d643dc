using System.Numerics;

/// <summary>Darkness with a line of text. Scripts draw it.</summary>
public sealed class FBlackMaskEvent : FEvent
{
    /// <summary>The line; 0 for none.</summary>
    [Authored] public int DialogueID { get; set; }

    /// <summary>In seconds.</summary>
    [Authored] public float DelayTime { get; set; }
    [Authored] public float FadeTime { get; set; } = 0.5f;

    /// <summary>The darkness comes; else it is there already and goes.</summary>
    [Authored] public bool In_Out { get; set; } = true;

    protected override void OnTrigger(float time) => LuaService.Instance.FireEvent("BlackTextScript", DialogueID, DelayTime, FadeTime, In_Out);
    protected override void OnFinish() => LuaService.Instance.FireEvent("HideBlackScript", DialogueID, FadeTime, In_Out);
}

/// <summary>Shows the room under a roof or the floor above it, wherever the camera is.</summary>
public sealed class FSequenceSceneMaskEvent : FTemporaryEvent
{
    [Authored] public bool HideSceneLevel { get; set; }

    protected override void Change() => SceneMaskController.Instance?.SetSequencerState(HideSceneLevel);
    protected override void Undo() => SceneMaskController.Instance?.ResetSequencerState();
}

/// <summary>Darkness with a round hole in it that grows or closes.</summary>
public sealed class FBlackMaskRoleEvent : FEvent
{
    /// <summary>From the middle of the screen, in interface units; so are the radii.</summary>
    [Authored] public Vector2 Pos { get; set; }
    [Authored] public float DelayTime { get; set; }
    [Authored] public float Start_radius { get; set; }
    [Authored] public float End_radius { get; set; }
    [Authored] public bool Is_need_disable { get; set; }

    protected override void OnTrigger(float time) => LuaService.Instance.FireEvent("BlackHoleScript", Pos.X, Pos.Y, DelayTime, Start_radius, End_radius);

    protected override void OnFinish()
    {
        if (Is_need_disable) LuaService.Instance.FireEvent("HideHoleScript");
    }
}
