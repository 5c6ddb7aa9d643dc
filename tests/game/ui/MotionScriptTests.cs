/*
 * Checks the script calls that play tweens, clips and panel animations, by what shows after a
 * number of frames and by the events that scripts hear. The tween tests open one shared panel
 * through Start, while the clip tests write their own clip files before Show, so that the panel
 * finds them. The frame counts rest on 60 frames making one second, so a change of the frame rate
 * would upset the expected values.
 */
using Engine.Ui;
using Xunit;

namespace Tests.Ui;

public class MotionScriptTests : PanelTest
{
    /// <summary>
    /// Every tween here starts disabled, so nothing moves until a test asks for it.
    /// </summary>
    const string APanel = """
        <Rect size="1000, 1000">
          <Rect name="A" size="100, 100"><Image/><TweenAlpha duration="0.2" enabled="false"/></Rect>
          <Rect name="B" size="100, 40"><TweenHeight enabled="false"/><TweenWidth enabled="false" from="99.7" to="-0.5"/></Rect>
        </Rect>
        """;

    SceneObject Start(out SceneObject a, out SceneObject b)
    {
        var panel = Show(APanel);
        // A is asked for before B, which gives them the window ids 2 and 3 after the panel's 1.
        // The expected messages depend on this order.
        Run("a, b = UIWindowExport.GetChildByName(panel, 'A'), UIWindowExport.GetChildByName(panel, 'B')");
        (a, b) = (panel.Transform.Child(0).Object, panel.Transform.Child(1).Object);
        return panel;
    }

    [Fact]
    public void A_script_that_fails_at_a_tweens_end_does_not_silence_the_others()
    {
        Start(out _, out _);
        // The replaced FireEvent notes the message first and fails afterwards, so A's event is
        // still heard. B runs for 0.4 seconds against A's 0.2, so its end comes after the failure
        // and would be missing if the error stopped the other tweens.
        Run("""
            local note = FireEvent
            function FireEvent(name, panelId, windowId, ...)
                note(name, panelId, windowId, ...)
                if windowId == a then error("A script fails.") end
            end
            UIWindowExport.BindEvent(a, "OnTweenerFinish")
            UIWindowExport.BindEvent(b, "OnTweenerFinish")
            UITweenAlphaExport.PlayForward(a)
            UITweenHeightExport.SetDuration(b, 0.4)
            UITweenHeightExport.Play(b, true, true)
            """);
        Lua.ReloadLua();
        Step(60);
        Assert.Equal("1 2 OnTweenerFinish; 1 3 OnTweenerFinish", Messages());
        Assert.Contains("A script fails.", Assert.Single(Errors));
    }

    [Fact]
    public void Sizes_are_whole_numbers_and_a_reset_shows_the_start()
    {
        Start(out _, out var b);
        Run("UITweenHeightExport.Reset(b, 1, 10, 20)");
        Assert.Equal(10, b.Rect.Height);
        // Fractions are cut off towards zero: 99.7 gives 99 where rounding would give 100, and
        // -0.5 gives 0 where rounding down would give -1. A window without a TweenScale answers 0,
        // and an unknown id answers false.
        Assert.Equal("99 0 1 0.0 false", Run<string>("""
            return string.format("%d %d %d %.1f %s", UITweenWidthExport.GetFrom(b), UITweenWidthExport.GetTo(b), UITweenHeightExport.GetDuration(b),
                UITweenScaleExport.GetXFrom(b), tostring(UITweenBaseExport.GetEnabled(99)))
            """));
    }

    /// <summary>
    /// Play keeps the direction of the last run in mind and PlayEx does not. After the broken-off
    /// way back, Play shows 1 and stays there, while PlayEx shows 0 and is half way after 6 of 12
    /// frames.
    /// </summary>
    [Theory]
    [InlineData("Play(a, true, true)", 1, 1)]      // it last ran backwards, so it begins at its end
    [InlineData("PlayEx(a, true, true)", 0, 0.5)]
    public void A_way_forward_after_one_back(string play, float before, float after)
    {
        Start(out var a, out _);
        Run("UITweenAlphaExport.Reset(a, 0.2, 0, 1) UITweenAlphaExport.PlayForward(a)");
        // 20 frames outlast the 12 of the tween, so the way back starts from a finished run.
        Step(20);
        Run("UITweenAlphaExport.PlayReverse(a)");
        Step(7);   // and not to the end
        // The long duration keeps the alpha close to its starting value while it is read.
        Run("UITweenAlphaExport.SetDuration(a, 10) UITweenAlphaExport." + play);
        Assert.Equal(before, a.Get<Image>()!.Alpha, 0.01f);
        Run("UITweenAlphaExport.SetDuration(a, 0.2)");
        Step(6);
        Assert.Equal(after, a.Get<Image>()!.Alpha, 0.11f);
    }

    [Fact]
    public void A_tween_can_begin_at_what_shows_now()
    {
        Start(out var a, out _);
        a.Get<Image>()!.Alpha = 0.4f;
        // The tween has no start set by the script: it takes the 0.4 that the image shows, and 9
        // seconds keep it near there for the check.
        Run("UITweenAlphaExport.SetTo(a, 0) UITweenAlphaExport.SetDuration(a, 9) UITweenAlphaExport.PlayFromCurrentValue(a, true, true)");
        Assert.Equal(0.4f, a.Get<Image>()!.Alpha, 0.01f);
    }

    [Fact]
    public void Clips_play_by_name_and_in_the_time_that_is_asked_for()
    {
        Write("clips/Jump.xml", """<Clip Name="Jump" Length="1"><Track Member="Transform.LocalScale" Keys="0: 1 Linear; 1: 3"/></Clip>""");
        var panel = Show("""<Rect size="9, 9"><ClipPlayer clips="Jump" playsOnEnable="false"/></Rect>""");
        Assert.Equal(1, Run<float>("return UIPlayAnimationExport.GetAnimationLength(panel, 'Jump')"));
        // The clip of one second is stretched to two, so 60 frames are half of it and the scale is
        // half way from 1 to 3.
        Run("UIPlayAnimationExport.PlayAnimationByNameAndTime(panel, 'Jump', 2)");
        Step(60);
        Assert.Equal(2, panel.Transform.LocalScale.X, 0.05f);

        Run("UIPlayAnimationExport.StopAnimation(panel)");
        Step(60);
        Assert.Equal(2, panel.Transform.LocalScale.X, 0.05f);
        // An unknown clip gives a length of 0 and logs one error instead of throwing.
        Assert.Equal(0, Run<float>("return UIPlayAnimationExport.PlayAnimationByName(panel, 'Run')"));
        Assert.Equal($"[UIPlayAnimationExport][PlayAnimationByName]{panel.Name} 找不到animationclip文件 Run True", Assert.Single(Errors));
    }

    /// <summary>
    /// The parameter "Birth", spelled just so, has an event of its own; "BIRTH" gets the general
    /// event with the name attached. The call with event in its name uses the general one even for
    /// "Birth", and a close animation reports a crash end whichever parameter it plays.
    /// </summary>
    [Theory]
    [InlineData("PlayPanelAnimation(panel, 'Birth')", "1 1 OnPanelAnimationBirthEnd")]
    [InlineData("PlayPanelAnimation(panel, 'BIRTH')", "1 1 OnPanelAnimationEnd BIRTH")]
    [InlineData("PlayPanelWindowAnimationWithEvent(panel, 'Birth')", "1 1 OnPanelAnimationEnd Birth")]
    [InlineData("PlayPanelCloseAnimation(panel, 'Birth')", "1 1 OnPanelAnimationCrashEnd")]
    [InlineData("PlayPanelCloseAnimation(UIWindowExport.GetChildAt(panel, 0), 'Birth')", "2 2 OnPanelAnimationCrashEnd")]   // it has none
    public void Scripts_hear_when_a_panels_animation_is_over(string play, string heard)
    {
        Write("clips/Grow.xml", """<Clip Name="Grow" Length="0.5"/>""");
        Show("""
            <Rect size="9, 9">
              <ClipPlayer clips="Grow" playsOnEnable="false"/>
              <PanelAnimationWrapper/>
              <PanelAnimationOverall>
                <data>
                  <states><State name="birth" clip="Grow"/></states>
                  <parameters><Parameter parameter="Birth" state="birth"/><Parameter parameter="BIRTH" state="birth"/></parameters>
                </data>
              </PanelAnimationOverall>
              <Rect/>
            </Rect>
            """);
        Run("UIPlayAnimationExport." + play);
        // The window without an animation has nothing to wait for, so only the others must be
        // silent before their 30 frames are over.
        if (heard.StartsWith('1')) Assert.Equal("", Messages());
        Step(35);
        Assert.Equal(heard, Messages());
    }
}
