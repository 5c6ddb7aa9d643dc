/*
 * Moves effects along reusable curves to a target block. AddQuestionBoxFly starts a flight;
 * Update, run once per frame, ages it, places its effect and plays the hit effect on landing. End
 * then recycles the effect and frees the curve, while Battle_end does this for all flights at
 * once, without hit effects.
 */
using System.Numerics;
using MatchCore;
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Common;

namespace VX.Game.Effect;

/// <summary>What boxes of a board throw out and is still in the air: an effect flies, and another shows where it lands.</summary>
public sealed class QuestionBoxService(IMapController board)
{
    [RowOf(typeof(CurveConfigBase))] const int curveId = 21;
    [RowOf(typeof(QmEffectInfo))] const int fly_effect = 1104, hit_effect = 1105, fly_dropbox_effect = 1020, hit_dropbox_effect = 1023;
    const int Order = 1000;
    const float fly_life_time = 0.5f;   // seconds that the flying effect stays after it has landed

    readonly List<Flight> questionBoxFlyDataList = [];
    readonly Stack<IFlyCurve> curves = [];   // free ones

    /// <param name="fly_time">Seconds.</param>
    /// <param name="type">What it flies out of, as <see cref="ThrowingBoxes"/> numbers it.</param>
    public void AddQuestionBoxFly(QmVector2 from, float fly_time, QmVector2 to, uint type)
    {
        // Checked before a curve is taken, so leaving here has nothing to give back.
        if (board.GetLayoutBlock(to) is not { } block) return;
        if (!curves.TryPop(out var curve)) curve = QmFlyCurveHelper.CreateCurveByID(curveId);
        if (curve is null) return;
        var step = board.GetMap().Grid.Step;
        // For a drop box the start is moved by one grid step: with a step of 1, (3, 2) becomes (2,
        // 3).
        var start = board.GetLayoutPosition(from) + (type == ThrowingBoxes.Drop ? new Vector3(-step, step, 0) : default);
        // A curve from the stack still has the ends of its last flight, so each one is set up
        // anew.
        curve.Init(QmFlyCurveHelper.InitCurveVector3Params(start, block.Position), QmFlyCurveHelper.InitCurveParamWithID(curveId));
        var effect = EffectItem.Play(new EffectParams(type == ThrowingBoxes.Drop ? fly_dropbox_effect : fly_effect, block.Object, Order, board));
        // Play has put the effect at the target block, so it is moved to the start at once.
        effect.EffectComp?.Transform.Position = start;
        questionBoxFlyDataList.Add(new Flight(curve, effect, type == ThrowingBoxes.Drop ? hit_dropbox_effect : hit_effect, block, fly_time));
    }

    /// <summary>One frame.</summary>
    public void Update()
    {
        // Backwards, because End removes entry i and shifts only those behind it, which are done
        // already.
        for (var i = questionBoxFlyDataList.Count - 1; i >= 0; i--)
        {
            var flight = questionBoxFlyDataList[i];
            flight.Age += Time.Delta;
            // At 0.3 of 0.6 seconds this is 0.5; a flight time of 0 counts as landed at once
            // instead of dividing by zero.
            var part = flight.Time > 0 ? Math.Min(flight.Age / flight.Time, 1) : 1;
            flight.Effect.EffectComp?.Transform.Position = flight.Curve.GetPosition(part);
            if (part >= 1 && !flight.HasLanded)
            {
                flight.HasLanded = true;
                EffectItem.Play(new EffectParams(flight.Hit, flight.Target.Object, Order, board));
            }
            // Flight is a struct, so the copy must be written back or its age would be lost, and
            // before End, which removes the entry.
            questionBoxFlyDataList[i] = flight;
            if (flight.Age >= flight.Time + fly_life_time) End(i);
        }
    }

    /// <summary>The board is cleared.</summary>
    public void Battle_end()
    {
        for (var i = questionBoxFlyDataList.Count - 1; i >= 0; i--) End(i);
    }

    void End(int flight)
    {
        questionBoxFlyDataList[flight].Effect.Recycle();
        // Freed just once, as the entry goes right after; pushed twice, one curve would serve two
        // flights.
        curves.Push(questionBoxFlyDataList[flight].Curve);
        questionBoxFlyDataList.RemoveAt(flight);
    }

    record struct Flight(IFlyCurve Curve, EffectItem Effect, int Hit, Transform Target, float Time)
    {
        public float Age;
        public bool HasLanded;
    }
}
