/*
 * Sends photos or notes one after another along a curve from an object that stays on the board,
 * and counts each on arrival. Step runs once a frame: it turns the numbers waiting on the view
 * into couriers, then moves them all and takes out those that have arrived. The couriers share one
 * way and one flightTime, so aim has to run before a new series is added. Clear recycles what is
 * still under way and ends a pose.
 */
using System.Numerics;
using QmCore.Data;
using tbl;
using VX.Game.Effect;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>What a collected object does that stays on the board: a camera sends its photos to the target, a phonograph its notes. Each counts one.</summary>
/// <param name="way">The way to the target.</param>
/// <param name="aim">Lays it from a point, and says how many seconds it takes.</param>
/// <param name="counted">One has arrived.</param>
sealed class CollectSender(IFlyCurve way, Func<Vector3, float> aim, Action counted)
{
    const int ArrivalOrder = 1003;
    [RowOf(typeof(AudioEventBase))] const int ArrivalAudio = 40325;
    [RowOf(typeof(QmEffectInfo))] const int ArrivalEffect = 1094, PhotoEffect = 1087, NoteEffect = 1213, FlashEffect = 1088;
    const int PhotoOrder = 1003, PhotoInterval = 20, MostPhotos = 21;
    const float CameraHeight = 0.7f;
    const int NoteOrder = 104, NoteInterval = 60;
    [RowOf(typeof(AudioEventBase))] const int ShutterAudio = 40251, PhotoAudio = 40225;

    readonly List<Courier> couriers = [];
    float flightTime;
    float posing;   // seconds until the camera goes off
    bool isPosing;

    public static bool Is(QMEntityController view) => view.IsCrashCollect || view.IsPhonoGraph;

    /// <summary>One frame.</summary>
    public void Step(QMEntityController view)
    {
        if (view.IsCrashCollect) TakePhotos(view);
        else if (view.PhonoGraphEffectNum > 0)
        {
            flightTime = aim(view.PositionV3);
            Add(view.PhonoGraphEffectNum, NoteInterval);
            view.PhonoGraphEffectNum = 0;
        }
        Fly(view);
        // With its last note gone the phonograph leaves the state by itself; a camera isn't sent
        // to Idle here.
        if (view.IsPhonoGraph && couriers.Count == 0) view.ChangeStateForce(EEntityState.Idle);
    }

    /// <summary>When all photos have arrived, the camera poses for the next.</summary>
    void TakePhotos(QMEntityController view)
    {
        // Aiming again would bend the way of photos still in flight, so a new series waits for an
        // empty list.
        if (couriers.Count > 0 || view.CrashCollectNum == 0) return;
        if (!isPosing)
        {
            (isPosing, posing) = (true, GameHelper.EntityPlayAnimation(view, Collected));
            EffectItem.Play(new EffectParams(FlashEffect, view) { Order = PhotoOrder });
            AudioManager.Instance.PlayAudio(ShutterAudio);
            AudioManager.Instance.PlayAudio(PhotoAudio);
        }
        posing -= Time.Delta;
        if (posing > 0) return;
        isPosing = false;
        GameHelper.EntityPlayAnimation(view, BigObstacoLoop);
        flightTime = aim(view.PositionV3 + new Vector3(0, CameraHeight, 0));
        // With 50 to collect, three series of 21, 21 and 8 go out, each after a pose of its own.
        var photos = Math.Min(view.CrashCollectNum, MostPhotos);
        Add(photos, PhotoInterval);
        view.CrashCollectNum -= photos;
    }

    void Add(int count, int interval)
    {
        // Ages below 0 make the delay. Into an empty list, three photos get 0, -20 and -40 fixed
        // steps. If the last courier already flies, its age counts as 0, so the next still waits a
        // full interval.
        for (var i = 0; i < count; i++) couriers.Add(new Courier { Age = couriers.Count > 0 ? Math.Min(couriers[^1].Age, 0) - interval * Time.FixedStep : 0 });
    }

    void Fly(QMEntityController view)
    {
        // Backwards, so that RemoveAt doesn't shift couriers that are still to be visited.
        for (var i = couriers.Count - 1; i >= 0; i--)
        {
            var courier = couriers[i];
            if (courier.Age >= 0 && !courier.HasStarted)
            {
                var (effect, order) = view.IsCrashCollect ? (PhotoEffect, PhotoOrder) : (NoteEffect, NoteOrder);
                (courier.HasStarted, courier.Effect) = (true, EffectItem.Play(new EffectParams(effect, view) { Order = order }));
                if (view.IsPhonoGraph) GameHelper.EntityPlayAnimation(view, Shrink_Crash2);
            }
            courier.Age += Time.Delta;
            // A flight of no time puts the courier at the end at once and avoids dividing by zero.
            courier.Effect.EffectComp?.Transform.Position = way.GetPosition(flightTime > 0 ? Math.Clamp(courier.Age / flightTime, 0, 1) : 1);
            // Courier is a struct, so the changed copy has to be written back or its age would
            // never grow.
            couriers[i] = courier;
            if (courier.Age < flightTime) continue;
            // Out of the list before Arrive, so that counted no longer finds it among the
            // couriers.
            couriers.RemoveAt(i);
            Arrive(courier, view);
        }
    }

    void Arrive(Courier courier, QMEntityController view)
    {
        courier.Effect.Recycle();
        var arrival = EffectItem.Play(new EffectParams(ArrivalEffect, view) { Order = ArrivalOrder });
        arrival.EffectComp?.Transform.Position = way.GetPosition(1);
        AudioManager.Instance.PlayAudio(ArrivalAudio);
        // Needs the view's piece info, so the view must still have it when the last courier lands.
        QmEntityCollectState.TellReached(view.GetPieceInfo()!.PropCollectId.IntValue);
        counted();
    }

    public void Clear()
    {
        foreach (var courier in couriers) courier.Effect.Recycle();
        couriers.Clear();
        // Without this the next series would go on with the rest of an old pose instead of
        // starting its own.
        isPosing = false;
    }

    struct Courier
    {
        public float Age;   // seconds that it has flown; below 0 it still waits
        public bool HasStarted;
        public EffectItem Effect;
    }
}
