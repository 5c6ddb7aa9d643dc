namespace MatchCore;

/// <summary>Specials: what goes off, alone or with a partner, and the blasts that run over the board.</summary>
public sealed partial class Resolver
{
    /// <summary>The points of a rainbow whose beams are out: it cannot be set off again, and goes when they arrive.</summary>
    const short Charged = -1;

    Fire[] fires = new Fire[64];
    int fireCount;
    readonly int[] ring, scout;

    Flight[] flights = new Flight[16];
    int flightCount;

    int time;   // within the wave, in units of one cell of a blast

    /// <summary>Something that has gone off in this wave, and the blast that runs from it.</summary>
    struct Fire(Blast blast, CrashType type, int cell)
    {
        public readonly Blast Blast = blast;
        public readonly CrashType Type = type;
        public readonly int Cell = cell;
        public int Own = cell, Partner = cell;   // where its own pieces lay: they have paid for what lies below, the blast spares it
        public int Time, Reach, Beat;
        public byte Key;                         // the colour that a rainbow reaches
        public Special Turns;                    // what the rainbow turns that colour into
        public bool Papers;
        public int Strike;                       // the number of its hits, by which a thing that lies on several cells knows them
        public int Stops;                        // which of its lines something has stopped: two bits for its direction, two for its place beside the centre
    }

    readonly record struct Flight(Special Load, int Beat);

    /// <summary>After a swap: two specials join, one alone goes off on its new cell. The dragged piece lies on the first cell.</summary>
    void SetOffSwapped(int cell, int partner)
    {
        var (own, other) = (board.Piece(cell).Special, board.Piece(partner).Special);
        if (own == Special.None && other == Special.None) return;
        if (own != Special.None && other != Special.None) Combine(cell, partner);
        else if (own == Special.Rainbow) SendBeams(cell, board.Keys[partner]);
        else if (other == Special.Rainbow) SendBeams(partner, board.Keys[cell]);
        else SetOffAlone(own != Special.None ? cell : partner);
    }

    /// <summary>A special goes off as an impact of its own and not as part of the one that hits it.</summary>
    void SetOffAlone(int cell, int cause = -1, int distance = 0, int planes = 1)
    {
        BeginImpact((int)BlastOf(board.Piece(cell).Special).Type, cell, cause, distance);
        SetOff(cell, planes);
    }

    internal void SetOff(int cell, int planes = 1)
    {
        var special = board.Piece(cell).Special;
        if (board.Pieces[cell].Points == Charged) return;
        if (special == Special.Rainbow)
        {
            SendBeams(cell, MostFrequentKey(), ImpactBeat());
            return;
        }
        var (blast, type) = BlastOf(special);
        var (id, load) = (board.Pieces[cell].Id, board.Piece(cell).Id == PieceIds.RainbowPlane ? Special.Rainbow : Special.None);
        if (special == Special.Plane) Remove(cell);
        else Destroy(Layer.Piece, cell);
        var beat = Ignite(new(blast, type, cell), id, ImpactBeat());
        if (special == Special.Plane) TakeOff(load, cell, id, beat, planes);
    }

    static (Blast Blast, CrashType Type) BlastOf(Special special) => special switch
    {
        Special.Row => (Blast.Row, CrashType.Row),
        Special.Column => (Blast.Column, CrashType.Column),
        Special.Area => (Blast.Area, CrashType.Area),
        Special.BigArea => (Blast.BigArea, CrashType.BigArea),
        Special.Cross => (Blast.Cross, CrashType.Cross),
        Special.BigCross => (Blast.BigCross, CrashType.BigCross),
        Special.Plane => (Blast.Neighbours, CrashType.Plane),
        _ => (Blast.None, CrashType.None),
    };

    /// <summary>Two specials that were swapped make one greater thing, centred on the cell to which the player dragged.</summary>
    void Combine(int cell, int partner)
    {
        var (own, other) = (board.Piece(cell).Special, board.Piece(partner).Special);
        if (own == Special.Rainbow && other == Special.Rainbow)
        {
            Charge(cell);
            Charge(partner);
            var beat = Ignite(new(Blast.Everything, CrashType.TwoRainbows, cell) { Partner = partner }, board.Pieces[cell].Id, -1);
            if (trace != null) trace[beat].Value = board.Pieces[partner].Id;
        }
        else if (own == Special.Rainbow) SendBeams(cell, MostFrequentKey(), -1, partner);
        else if (other == Special.Rainbow) SendBeams(partner, MostFrequentKey(), -1, cell);
        else if (own == Special.Plane && other == Special.Plane) SendPlanes(cell, partner);
        else if (own == Special.Plane || other == Special.Plane) SendLoadedPlane(cell, partner, own == Special.Plane ? other : own);
        else if (own == Special.Area && other == Special.Area) MergeAreas(cell, partner);
        else
        {
            var type = own == Special.Area || other == Special.Area ? CrashType.BigCross : CrashType.Cross;
            BeginImpact((int)type, cell);
            var id = board.Pieces[cell].Id;
            Destroy(Layer.Piece, cell);
            Destroy(Layer.Piece, partner);
            Ignite(new(type == CrashType.Cross ? Blast.Cross : Blast.BigCross, type, cell) { Partner = partner }, id, ImpactBeat());
        }
    }

    void MergeAreas(int cell, int partner)
    {
        BeginImpact((int)CrashType.BigArea, cell);
        var (merged, beat) = Merge(cell, partner, PieceIds.BigArea);
        Ignite(new(Blast.BigArea, CrashType.BigArea, cell) { Partner = partner }, merged, beat);
    }

    void SendLoadedPlane(int cell, int partner, Special load)
    {
        var kind = load switch { Special.Row => PieceIds.PlaneWithRow, Special.Column => PieceIds.PlaneWithColumn, _ => PieceIds.PlaneWithArea };
        BeginImpact((int)CrashType.Plane, cell);
        var (merged, beat) = Merge(cell, partner, kind);
        TakeOff(load, cell, merged, beat, 1);
    }

    void SendPlanes(int cell, int partner)
    {
        BeginImpact((int)CrashType.TwoPlanes, cell);
        var id = board.Pieces[cell].Id;
        Destroy(Layer.Piece, partner);
        Remove(cell);
        var beat = Ignite(new(Blast.Neighbours, CrashType.TwoPlanes, cell) { Partner = partner }, id, ImpactBeat());
        TakeOff(Special.None, cell, id, beat, 3);
    }

    /// <summary>Both pieces become one that is never part of the board: it goes off or flies at once.</summary>
    (int Id, int Beat) Merge(int cell, int partner, int kindId)
    {
        var (id, kind) = (board.NewId(), kinds.Number(kindId));
        var beat = trace?.Add(BeatKind.Merge, id, cell, partner, board.Pieces[cell].Id, board.Pieces[partner].Id, kind) ?? -1;
        Remove(cell);
        Remove(partner);
        return (id, beat);
    }

    /// <summary>Takes a special off the board of which the eye has not seen the end yet.</summary>
    void Remove(int cell)
    {
        var kind = board.Pieces[cell].Kind;
        Tally[kind]++;
        Cleared[cell] = true;
        board.Put(Layer.Piece, cell, default);
        HurtFloor(cell, kind);
    }

    void Charge(int cell) => board.Put(Layer.Piece, cell, board.Pieces[cell] with { Points = Charged });

    /// <summary>A rainbow reaches for every piece of a colour. Swapped with another special it turns them into that.</summary>
    void SendBeams(int rainbow, byte key, int cause = -1, int partner = Layout.Nowhere)
    {
        Charge(rainbow);
        var fire = new Fire(Blast.Colour, CrashType.Rainbow, rainbow) { Key = key };
        if (partner != Layout.Nowhere)
        {
            Charge(partner);
            (fire.Partner, fire.Turns) = (partner, board.Piece(partner).Special);
        }
        Ignite(fire, board.Pieces[rainbow].Id, cause);
        NoteBeams(key);
    }

    void NoteBeams(byte key)
    {
        for (var cell = 0; trace != null && key != 0 && cell < layout.Count; cell++)
        {
            if (board.Keys[cell] == key) trace.Add(BeatKind.Beam, board.Pieces[cell].Id, cell);
        }
    }

    /// <summary>Of the colours that no other rainbow's beams are on their way to, the one that most pieces show.</summary>
    byte MostFrequentKey()
    {
        Span<int> counts = stackalloc int[kinds.KeyCount + 1];
        counts.Clear();
        foreach (var key in board.Keys) counts[key]++;
        foreach (ref readonly var fire in fires.AsSpan(0, fireCount))
        {
            if (fire.Blast == Blast.Colour && time - fire.Time < Blasts.RainbowDelay) counts[fire.Key] = 0;
        }
        var most = 0;
        for (var key = 1; key < counts.Length; key++)
        {
            if (counts[key] > 0 && (most == 0 || counts[key] > counts[most])) most = key;
        }
        return (byte)most;
    }

    /// <summary>Returns the fire's beat, from which all that it does takes its time.</summary>
    int Ignite(Fire fire, int id, int cause)
    {
        if (fireCount == fires.Length) Array.Resize(ref fires, fireCount * 2);
        (fire.Time, fire.Reach) = (time, Blasts.Reach(fire.Blast, layout, fire.Cell));
        fire.Beat = trace?.Add(BeatKind.Fire, id, fire.Cell, fire.Partner, cause, type: (int)fire.Type) ?? -1;
        Pay(fire.Type, fire.Cell);
        fire.Papers = level.HasWallpaper && TouchesPaper(fire);
        if (fire.Papers)
        {
            var isPartOfImpact = cause >= 0 && (trace == null || trace[cause].Kind == BeatKind.Impact);
            if (!isPartOfImpact) BeginImpact((int)fire.Type, fire.Cell, fire.Beat);
            Paper(fire.Cell);
        }
        fire.Strike = ++strikes;
        fires[fireCount++] = fire;
        return fire.Beat;
    }

    bool TouchesPaper(in Fire fire)
    {
        if (HasPaper([fire.Cell])) return true;
        for (var distance = 0; distance <= fire.Reach; distance++)
        {
            if (HasPaper(scout.AsSpan(0, FindRing(fire, distance, scout)))) return true;
        }
        return false;
    }

    int FindRing(in Fire fire, int distance, int[] cells)
    {
        if (fire.Blast != Blast.Colour) return Blasts.Ring(fire.Blast, layout, fire.Cell, distance, cells);
        var count = 0;
        for (var cell = 0; distance == Blasts.RainbowDelay && fire.Key != 0 && cell < layout.Count; cell++)
        {
            if (board.Keys[cell] == fire.Key) cells[count++] = cell;
        }
        return count;
    }

    /// <summary>Lets all blasts run out, one cell in a unit of time. What they set off joins them at once. False when there was none.</summary>
    bool Burn()
    {
        for (var burns = fireCount + fuses.Count > 0; burns; time++)
        {
            burns = LightFuse();
            for (var number = 0; number < fireCount; number++)
            {
                var distance = time - fires[number].Time;
                if (distance > fires[number].Reach) continue;
                burns = true;
                (burning, strike) = (number, fires[number].Strike);
                Spread(fires[number], distance);
            }
        }
        time = 0;
        fuses.Clear();
        if (trace != null) NoteTremors();
        var any = fireCount > 0;
        fireCount = 0;   // not before: what goes off after a wave, on the way of a vacuum cleaner, burns in the next one
        return any;
    }

    void Spread(Fire fire, int distance)
    {
        var count = FindRing(fire, distance, ring);
        BeginImpact((int)fire.Type, fire.Cell, fire.Beat, distance);
        if (fire.Blast is Blast.Colour or Blast.Everything)
        {
            if (distance < Blasts.RainbowDelay) return;
            if (fire.Own != Layout.Nowhere) Destroy(Layer.Piece, fire.Own);
            if (fire.Partner != fire.Own) Destroy(Layer.Piece, fire.Partner);
        }
        if (fire.Turns != Special.None)
        {
            TurnAndSetOff(fire, count);
            return;
        }
        for (var at = 0; at < count; at++)
        {
            var cell = ring[at];
            if (cell != fire.Own && cell != fire.Partner && !IsStopped(cell)) HitByBlast(cell);
        }
        for (var at = 0; fire.Papers && at < count; at++) Paper(ring[at]);
    }

    /// <summary>The beams turn their pieces into specials, and all of those go off together. Lines take turns in their direction.</summary>
    void TurnAndSetOff(in Fire fire, int count)
    {
        var turned = 0;
        for (var at = 0; at < count; at++)
        {
            var cell = ring[at];
            if (board.Coverings[cell].Exists)
            {
                HitByBlast(cell);
                continue;
            }
            var isLine = fire.Turns is Special.Row or Special.Column;
            var old = board.Pieces[cell];
            Tally[old.Kind]++;
            Cleared[cell] = true;
            Count(level.GoalOf[old.Kind], old.Id, cell);
            Turn(cell, isLine ? turned % 2 == 0 ? PieceIds.Row : PieceIds.Column : IdOf(fire.Turns), CreateType.ByRainbow);
            ring[turned++] = cell;
        }
        for (var at = 0; at < turned; at++) SetOffAlone(ring[at], fire.Beat, Blasts.RainbowDelay + 1);
    }

    static int IdOf(Special special) => special switch
    {
        Special.Row => PieceIds.Row,
        Special.Column => PieceIds.Column,
        Special.Area => PieceIds.Area,
        Special.Plane => PieceIds.Plane,
        _ => PieceIds.Rainbow,
    };

    /// <summary>Puts a new piece in the place of one that is not destroyed.</summary>
    internal void Turn(int cell, int kindId, int how, int flight = Layout.Nowhere)
    {
        var (old, kind) = (board.Pieces[cell].Id, kinds.Number(kindId));
        board.Put(Layer.Piece, cell, new Thing { Id = board.NewId(), Kind = kind, Points = (short)kinds[kind].Points });
        trace?.Add(BeatKind.Turned, old, cell, flight, other: board.Pieces[cell].Id, type: kind, value: how);
    }

    void TakeOff(Special load, int cell, int id, int cause, int planes)
    {
        for (; planes > 0; planes--)
        {
            if (flightCount == flights.Length) Array.Resize(ref flights, flightCount * 2);
            flights[flightCount++] = new(load, trace?.Add(BeatKind.Flight, id, cell, other: cause, type: (int)load) ?? -1);
        }
    }

    /// <summary>Planes choose their target and hit it when the board has come to rest, so they never miss.</summary>
    bool LandPlanes()
    {
        var landing = flightCount;
        if (landing == 0) return false;
        aim.Forget();
        for (var number = 0; number < landing; number++)
        {
            var (load, flight) = flights[number];
            var cell = aim.Choose(position);
            if (cell == Layout.Nowhere) continue;
            var root = board.Root(board.Coverings[cell].Exists ? Layer.Covering : Layer.Piece, cell);
            if (trace != null) (trace[flight].To, trace[flight].Value) = (root, root != cell || board.Piece(cell).Is(Trait.Wide) ? 1 : 0);
            cell = root;
            var arrival = trace?.Add(BeatKind.Strike, cell: cell, other: flight) ?? -1;
            if (load == Special.Rainbow && board.Keys[cell] is > 0 and var key)
            {
                Ignite(new(Blast.Colour, CrashType.Rainbow, cell) { Own = Layout.Nowhere, Partner = Layout.Nowhere, Key = key }, 0, arrival);
                NoteBeams(key);
                continue;
            }
            if (load is Special.None or Special.Rainbow)
            {
                strike = ++strikes;
                BeginImpact((int)CrashType.Landing, cell, arrival);
                HitByBlast(cell);
                if (level.HasWallpaper) Paper(cell);   // planes bring some along, for the last bare corner
                continue;
            }
            var blast = BlastOf(load).Blast;
            var type = load switch { Special.Row => CrashType.LandingRow, Special.Column => CrashType.LandingColumn, _ => CrashType.LandingArea };
            Ignite(new(blast, type, cell) { Own = Layout.Nowhere, Partner = Layout.Nowhere }, 0, arrival);
        }
        flightCount -= landing;   // what the strikes sent up lands in the next wave
        Array.Copy(flights, landing, flights, 0, flightCount);
        return true;
    }
}
