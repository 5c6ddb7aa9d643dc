using System.Globalization;
using System.Xml.Linq;
using Engine.Content;

namespace Engine.Motion;

/// <summary>What an animator can do: its parameters, and for each layer its states and the ways between them.</summary>
/// <remarks>
/// <code>
/// &lt;Animator&gt;
///   &lt;Float Name="Speed" /&gt; &lt;Trigger Name="Jump" /&gt;
///   &lt;Any&gt;&lt;To State="Jump" When="Jump" /&gt;&lt;/Any&gt;
///   &lt;State Name="Idle" Clip="cat_idle"&gt;&lt;To State="Walk" When="Speed above 0.1 and not Tired" Fade="0.2" /&gt;&lt;/State&gt;
///   &lt;State Name="Jump" Clip="cat_jump"&gt;&lt;To State="Idle" After="1" /&gt;&lt;/State&gt;
/// &lt;/Animator&gt;
/// </code>
/// Animators with several layers put states and Any into Layer elements; later layers pose over earlier ones.
/// </remarks>
public sealed class AnimatorData
{
    public required IReadOnlyList<AnimatorParameter> Parameters { get; init; }

    /// <summary>The states of each layer; it starts in its first one.</summary>
    public required IReadOnlyList<AnimatorState[]> Layers { get; init; }

    /// <param name="clip">Finds the clip that is named at this place.</param>
    public static AnimatorData Read(XElement xml, Func<XObject, string, Clip?> clip)
    {
        AnimatorParameter[] parameters =
        [
            .. from kind in Enum.GetValues<ParameterKind>()
               from parameter in xml.Elements(kind.ToString())
               select new AnimatorParameter(parameter.Text("Name"), kind, kind == ParameterKind.Bool ? parameter.Flag("Value") ? 1 : 0 : parameter.Number("Value", 0)),
        ];
        var layers = xml.Elements("Layer").DefaultIfEmpty(xml).Select(layer => ReadLayer(layer, clip, parameters)).ToArray();
        xml.RefuseUnread();
        return new AnimatorData { Parameters = parameters, Layers = layers };
    }

    static AnimatorState[] ReadLayer(XElement xml, Func<XObject, string, Clip?> clip, AnimatorParameter[] parameters)
    {
        var states = xml.Elements("State").Select(state => new AnimatorState(
            state.Text("Name"), state.Take("Clip") is { } name && clip(name, name.Value) is { } found ? found : Clip.None, state.Number("Speed", 1))).ToArray();
        if (states.Length == 0) throw new ContentException(xml, $"<{xml.Name.LocalName}> has no <State>.");

        var fromAny = ReadWays(xml.Element("Any"), fromAny: true);
        foreach (var (state, element) in states.Zip(xml.Elements("State"))) state.Ways = [.. fromAny, .. ReadWays(element, fromAny: false)];
        return states;

        IEnumerable<AnimatorWay> ReadWays(XElement? from, bool fromAny) => from?.Elements("To").Select(to => new AnimatorWay(
            to.Named("State", states, static state => state.Name),
            to.Parse("When", when => AnimatorCondition.ParseAll(when, parameters), ""),
            to.Number("After", to.Attribute("When") is null ? 1 : 0), to.Number("Fade", 0), fromAny)).ToArray() ?? [];
    }
}

public enum ParameterKind
{
    Bool, Int, Float,

    /// <summary>True until a change of state has used it.</summary>
    Trigger,
}

public sealed record AnimatorParameter(string Name, ParameterKind Kind, float Value);

public sealed record AnimatorState(string Name, Clip Clip, float Speed)
{
    internal AnimatorWay[] Ways = [];
}

/// <summary>A change of state that happens by itself, once that part of the clip has played and all conditions hold.</summary>
sealed record AnimatorWay(AnimatorState To, AnimatorCondition[] Conditions, float After, float Fade, bool FromAny)
{
    /// <summary>From any state it leads back into the same one only by a trigger, or it would restart for ever.</summary>
    public bool Repeats => !FromAny || Array.Exists(Conditions, static condition => condition.Parameter.Kind == ParameterKind.Trigger);
}

/// <summary>Such as "Jump", "not Tired", "Speed above 0.1", "Speed below 2" or "Kind is 3".</summary>
sealed record AnimatorCondition(AnimatorParameter Parameter, string Relation, float Value)
{
    public bool Holds(float value) => Relation switch
    {
        "above" => value > Value,
        "below" => value < Value,
        _ => value == Value,
    };

    public static AnimatorCondition[] ParseAll(string text, AnimatorParameter[] parameters) =>
        [.. text.Split(" and ", StringSplitOptions.RemoveEmptyEntries).Select(condition => Parse(condition, parameters))];

    static AnimatorCondition Parse(string text, AnimatorParameter[] parameters)
    {
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var (name, relation, value) = words switch
        {
            [var flag] => (flag, "is", 1),
            ["not", var flag] => (flag, "is", 0),
            [var first, "above" or "below" or "is", var last] when float.TryParse(last, CultureInfo.InvariantCulture, out var number) => (first, words[1], number),
            _ => throw new FormatException($"The condition \"{text}\" is not understood. Write \"Jump\", \"not Tired\", \"Speed above 0.1\" or \"Kind is 3\"."),
        };
        var parameter = Array.Find(parameters, parameter => parameter.Name == name)
            ?? throw new FormatException($"The condition \"{text}\" names no parameter of this animator.");
        return new AnimatorCondition(parameter, relation, value);
    }
}
