using Engine.Drawing;
using Engine.Motion;
using Vxf.UI;
using static WindowParts;

/// <summary>Clips on windows. Where the component or the clip is missing, an operation does nothing and answers 0 or false.</summary>
public static partial class UIPlayAnimationExport
{
    const string Class = "[UIPlayAnimationExport]";

    /// <summary>Plays what the window's <see cref="Vxf.UI.PlayAnimation"/> is set up for.</summary>
    public static void Play(uint windowId)
    {
        if (On<PlayAnimation>(windowId) is not { } play) return;
        play.Object.Call("OnAnimationPlay", "");
        play.Play(true, onlyIfDifferent: false);
    }

    /// <summary>In seconds; that of the default clip for an empty name.</summary>
    public static float GetAnimationLength(uint windowId, string animName) => On<ClipPlayer>(windowId)?.Find(animName)?.Length ?? 0;

    /// <summary>Plays the default clip.</summary>
    public static void PlayAnimation(uint windowId)
    {
        if (On<ClipPlayer>(windowId) is { } anim && anim.Find() is { } clip) Start(anim, clip);
    }

    public static void PlayAnimation(uint windowId, bool forward)
    {
        if (On<ClipPlayer>(windowId)?.Find() is { } clip) clip.Speed = forward ? MathF.Abs(clip.Speed) : -MathF.Abs(clip.Speed);
        PlayAnimation(windowId);
    }

    public static void StopAnimation(uint windowId)
    {
        if (On<ClipPlayer>(windowId) is not { } anim) return;
        anim.Stop();
        anim.Enabled = false;
    }

    /// <summary>The length of the clip, or of the default one for an empty name; 0 when it does not play.</summary>
    public static float PlayAnimationByName(uint windowId, string animName) =>
        On<ClipPlayer>(windowId) is { } anim ? PlayByName(anim, animName) : 0;

    /// <summary>Stretches or squeezes the clip to last so many seconds, now and in later plays.</summary>
    public static void PlayAnimationByNameAndTime(uint windowId, string animName, float time)
    {
        if (PlayAnimationByName(windowId, animName) > 0 && time > 0 && On<ClipPlayer>(windowId)!.Find(animName) is { } clip) clip.Speed = clip.Length / time;
    }

    /// <summary>Plays a part of the default clip: 0 is its start, 1 its end.</summary>
    public static void PlayAnimationWithSpecificLength(uint windowId, float from, float to)
    {
        if (On<AnimationPlay>(windowId) is not { } part) return;
        (part.from, part.to) = (from, to);
        part.PlayAnimation();
    }

    public static bool SetDefaultAnimationByName(uint windowId, string animName)
    {
        var anim = On<ClipPlayer>(windowId);
        if (anim?.Find(animName) is null)
        {
            VXDebug.LogError(Class + "[SetDefaultAnimationByName] " + (anim is null ? "未找到Animation控件" : "找不到animationclip文件 " + animName));
            return false;
        }
        (anim.Default, anim.PlaysOnEnable) = (animName, true);
        return true;
    }

    /// <summary>Has no effect; kept for scripts that call it.</summary>
    public static float PlayCinematicAnimationByName(uint windowId, string eventName) => 0;

    /// <summary>The same as by name, on the main camera.</summary>
    public static float PlayCameraAnimation(string animName)
    {
        if (Camera.Main is { } camera) return camera.Get<ClipPlayer>() is { } anim ? PlayByName(anim, animName) : 0;
        VXDebug.LogError(Class + "[PlayCameraAnimation]");
        return 0;
    }

    /// <summary>How many seconds the window's film takes.</summary>
    /// <param name="videoSource">0 for one of the content, 1 for one from the folder "Video".</param>
    public static float GetVideoClipLength(uint windowId, int videoSource) => VideoClipLength(On<FilmPlayer>(windowId), videoSource);

    public static float VideoClipLength(FilmPlayer? player, int videoSource) => videoSource is 0 or 1 ? player?.Film?.Length ?? 0 : 0;

    /// <summary>Asks the window's figure for one of its states.</summary>
    public static void PlayAnimationWithSkeletonStateController(uint windowId, string stateName)
    {
        if (On<QmSkeletonStateController>(windowId) is { } figure) figure.ChangeState(stateName);
        else VXDebug.LogError(Class + "[PlayAnimationWithSkeletonStateController] 未找到QmSkeletonStateController控件");
    }

    static float PlayByName(ClipPlayer anim, string name)
    {
        var clip = anim.Find(name);
        if (clip is not null && name != "") anim.Object.ActiveSelf = true;
        if (clip is not null && Start(anim, clip)) return clip.Length;
        if (name == "") return 0;
        var reason = clip is null ? " 找不到animationclip文件 " : " 播放animationclip文件失败 ";
        VXDebug.LogError($"{Class}[PlayAnimationByName]{anim.Object.Name}{reason}{name} {anim.Object.ActiveInHierarchy}");
        return 0;
    }

    /// <summary>Tells the object's other components which clip begins. Nothing plays on an object that can't be seen.</summary>
    static bool Start(ClipPlayer anim, ClipState clip)
    {
        anim.Enabled = true;
        if (!anim.IsRunning) return false;
        anim.Object.Call("OnAnimationPlay", clip.Clip.Name);
        return anim.Play(clip.Clip.Name);
    }
}
