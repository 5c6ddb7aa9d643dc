using System.Numerics;
using System.Xml.Linq;
using Engine;
using Engine.Content;
using Engine.Drawing;
using SkiaSharp;
using tbl;
using VX.Core.QmCore.Data.TableHelper;
using Vxf;

namespace ContentBuild;

/// <summary>Draws all that people can wear, and the looks that it can take, as pictures for the dressing room: they are on the models, so that they always show what one gets. The faces of people stand beside what they write: "face_2003". Presents show what is in them, on who the player is: "present_8040", and "present_8040_2022" for who is somebody else than the main character.</summary>
static class Wardrobe
{
    const int Size = 128, FaceSize = 110, SwatchSize = 64, PresentSize = 216;   // interface units
    const float Line = 0.006f;
    const float Hanging = 0.22f;   // what hands hold may come down so far below a jumper
    const string Folder = "clothes";
    static readonly Color Pale = new(1, 0.86f, 0.74f), Plain = new(0.85f, 0.78f, 0.69f);

    /// <summary>People are larger than their parts: lines that count as nearer would else lie over small things.</summary>
    static readonly Matrix4x4
        Front = Matrix4x4.CreateScale(1.85f) * Matrix4x4.CreateRotationX(-0.06f),
        Side = Matrix4x4.CreateScale(1.85f) * Matrix4x4.CreateRotationY(-0.3f) * Matrix4x4.CreateRotationX(-0.16f);
    static readonly Portrait Heads = People(FaceSize, Side);
    static readonly Easel Small = new(Size, filled: 0.86f), Large = new(PresentSize, filled: 0.94f);

    /// <summary>The ways in which things are looked at, in pictures of one size.</summary>
    sealed class Easel(int size, float filled)
    {
        public int Size => size;
        public readonly Portrait
            Things = People(size, Side, filled),
            Backs = People(size, Matrix4x4.CreateRotationY(MathF.PI) * Side, filled),
            Hips = People(size, Matrix4x4.CreateRotationY(1.2f) * Side),
            Faces = People(size, Front),
            Features = People(size, Front, filled: 1.5f),
            Trinkets = People(size, Side, filled: 0.55f);
    }

    /// <summary>Light falls on faces from the front, or a chin in the shade would make their skin look darker than it is.</summary>
    static Portrait People(int size, Matrix4x4 view, float filled = 0.86f) => new(size, view, Line, filled) { Sun = Vector3.Normalize(new Vector3(-0.3f, 0.35f, -0.9f)) };

    public static readonly Step Step = new("tables/ClothingConfig.txt tables/ClothingTexture.txt tables/ClothingDefault.txt tables/ItemBase.txt art/people/*.svg art/outfits/*.svg", Run)
    {
        By = Grouping.All, Reads = $"{Palette.File} {Models.Parts} people/**.xml templates/people/*.xml", Code = [],
    };

    static void Run(Job job)
    {
        var sources = job.Sources.ToLookup(static source => source.Relative.EndsWith(".svg", StringComparison.Ordinal));
        if (Tables.ReadAll(sources[false]) is not { } tables) return;
        if (!HasAllParts(job, tables)) return;
        var drawn = sources[true].AsParallel().SelectMany(Art.DrawAll).ToDictionary(static picture => picture.Path["art/".Length..], static picture => picture.Bitmap);
        var looks = RowsOf<ClothingTexture>(tables).ToDictionary(static look => look.id);
        var people = RowsOf<ClothingDefault>(tables).ToDictionary(static person => person.id);
        var presents = RowsOf<ItemBase>(tables).Where(static item => item.item_type == (int)ItemTableHelper.ItemType.Clothing).ToList();
        var clothes = new Clothes(job.Source, RowsOf<ClothingConfig>(tables).ToDictionary(static thing => thing.id), looks, drawn);
        var players = people.Values.Where(static person => person.isSelectRole != 0).ToList();
        Portraits.Write(job, Folder,
        [
            .. clothes.All.Select(thing => Portraits.Square($"{Folder}/{thing.clothingIcon}", Size, () => clothes.Draw(thing))),
            .. people.Values.Select(person => Portraits.Square($"{Folder}/face_{person.id}", FaceSize, () => clothes.DrawFace(person))),
            .. players.Select(person => people.GetValueOrDefault(person.replace_id)).OfType<ClothingDefault>().Distinct().SelectMany(main => Presents(main, "")),
            .. looks.Values.Select(look => Portraits.Square($"{Folder}/{look.icon}", SwatchSize, () => Swatch(look, drawn.GetValueOrDefault(look.path)))),
        ]);
        foreach (var person in players) Portraits.Write(job, $"{Folder}_{person.id}", [.. Presents(person, $"_{person.id}")]);   // a player needs only one of these
        foreach (var picture in drawn.Values) picture.Dispose();

        IEnumerable<Func<Art.Picture>> Presents(ClothingDefault person, string ending) =>
            presents.Select(present => Portraits.Square($"{Folder}{ending}/present_{present.id}{ending}", PresentSize, () => clothes.DrawPresent(present.item_extents, person)));
    }

    static bool HasAllParts(Job job, List<TableFile> tables)
    {
        var parts = job.Source.In("people").ToDictionary(static part => part.Path);
        foreach (var table in tables.Where(static table => table.Kind.Row == typeof(ClothingConfig)))
            foreach (var thing in table.Rows.Cast<ClothingConfig>().Where(static thing => thing.prefab != ""))
                if (!parts.TryGetValue(thing.prefab, out var part))
                    job.Report(table.Reader.Error(thing, nameof(thing.prefab), $"There is no part \"{thing.prefab}\".{Guess.Of(thing.prefab, parts.Keys)}"));
                else if (thing.textureId.Count == 0 && part.Xml.DescendantsAndSelf().Attributes("dye").Any())
                    job.Report(table.Reader.Error(thing, nameof(thing.textureId), $"{thing.prefab} is dyed, so {thing.id} needs a look: name rows of {nameof(ClothingTexture)} in textureId."));
        return job.Mistakes.Count == 0;
    }

    static IEnumerable<T> RowsOf<T>(List<TableFile> tables) => tables.SelectMany(static table => table.Rows).OfType<T>();

    /// <summary>A round piece of the middle of its front, or only its colour where it is one.</summary>
    static SKBitmap Swatch(ClothingTexture look, SKBitmap? picture) => Round(SwatchSize, (color, pixels) =>
    {
        if (look.addColor is [var r, var g, var b, _]) color.ColorF = new SKColorF(r, g, b);
        else if (picture is not null) color.Shader = Middle(picture, picture.Width / 4f, pixels / (Math.Min(picture.Width / 2f, picture.Height) * 1.2f), pixels);
    });

    /// <summary>A disc with a line around it.</summary>
    /// <param name="fill">Gives the paint what fills the disc, which is so many pixels wide.</param>
    static SKBitmap Round(int size, Action<SKPaint, float> fill)
    {
        var pixels = size * Art.Density;
        var (bitmap, edge) = (new SKBitmap(new SKImageInfo((int)pixels, (int)pixels, SKColorType.Rgba8888, SKAlphaType.Premul)), pixels * 0.04f);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear();
        using var color = new SKPaint { IsAntialias = true };
        fill(color, pixels);
        canvas.DrawCircle(pixels / 2, pixels / 2, pixels / 2 - edge, color);
        using var line = new SKPaint { Style = SKPaintStyle.Stroke, StrokeWidth = edge * 1.4f, Color = new SKColor(0x6b, 0x34, 0x16), IsAntialias = true };
        canvas.DrawCircle(pixels / 2, pixels / 2, pixels / 2 - edge, line);
        return bitmap;
    }

    static SKShader Middle(SKBitmap picture, float middle, float scale, float pixels) =>
        picture.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear),
            SKMatrix.CreateScaleTranslation(scale, scale, pixels / 2 - middle * scale, (pixels - picture.Height * scale) / 2));

    /// <summary>The rows with all that is needed to draw them.</summary>
    sealed class Clothes(Source content, Dictionary<int, ClothingConfig> rows, Dictionary<int, ClothingTexture> looks, Dictionary<string, SKBitmap> pictures)
    {
        /// <summary>What a face needs to look like one, besides the thing itself.</summary>
        readonly ClothingConfig[] face = [.. new[] { Kind.Head, Kind.Eyes, Kind.Brows }.Select(kind => rows.Values.FirstOrDefault(thing => thing.type == (int)kind)).OfType<ClothingConfig>()];

        enum Kind
        {
            Suit = 1, Hair = 110, Hat = 111, Head = 120, Brows = 130, Eyes = 140, EyeColor = 141, Shadow = 150, Blusher = 151, Lipstick = 152,
            Glasses = 212, Top = 220, Dress = 221, Bottoms = 230, Held = 251, EarRings = 252, Slung = 254,
        }

        public IEnumerable<ClothingConfig> All => rows.Values;

        public SKBitmap Draw(ClothingConfig thing) => (Kind)thing.type switch
        {
            Kind.Suit => Small.Things.Draw([.. face.Select(Worn), .. Pieces(thing).Select(InUsualHair)]),
            Kind.Hair or Kind.Hat => Small.Things.Draw([.. face.Select(Worn), InUsualHair(thing)]),
            Kind.Head => Small.Faces.Draw(WithFace(face, thing)),
            > Kind.Head and < Kind.Glasses => CloseUp(WithFace(face, thing)),
            _ => DrawAlone(thing, Small),
        };

        SKBitmap DrawAlone(ClothingConfig thing, Easel easel) => (Kind)thing.type switch
        {
            Kind.EarRings => easel.Trinkets.Draw(Paint(thing.prefab, LookOf(thing), static corner => corner.Position.X > 0)),
            _ => Paint(thing.prefab, LookOf(thing), static corner => corner.Uv != PartColors.Skin) switch
            {
                var alone when IsBehind(alone.Mesh) => easel.Backs.Draw(alone),
                var alone when (Kind)thing.type == Kind.Slung && IsAtHip(alone.Mesh) => easel.Hips.Draw(alone),   // from the front it is a stick
                var alone => easel.Things.Draw(alone),
            },
        };

        public SKBitmap DrawFace(ClothingDefault person) => Heads.Draw([.. Rows([person.head, person.eye, person.eyebrow, person.hair, person.glass]).Select(Worn)]);

        /// <summary>Somebody wears all of it, but for what has no room beside the others; what is made for them comes first. The rest is what they came in, without its colours: it doesn't come with the present. Of what is for the head, only that is seen; of what is worn above the waist, no legs; and what hangs on the back is seen from there.</summary>
        public SKBitmap DrawPresent(IEnumerable<int> present, ClothingDefault person)
        {
            List<ClothingConfig> things =
            [
                .. Rows(present).Where(thing => thing.roleId.Count == 0 || thing.roleId.Contains(person.id)).OrderByDescending(static thing => thing.roleId.Count > 0)
                    .SelectMany(thing => Pieces(thing).DefaultIfEmpty(thing)).DistinctBy(PlaceOf),
            ];
            ClothingConfig[] own = [.. Rows([person.head, person.eye, person.eyebrow]), HairOf(person), .. Rows([person.topBody, person.bottomBody, person.feet])];
            if (things.TrueForAll(IsForFace)) return Large.Faces.Draw([.. WithFace([.. own.Where(IsForFace)], [.. things]), .. own.Where(static part => (Kind)part.type == Kind.Hair).Select(Worn)]);
            ClothingConfig[] paints = [.. things.Where(IsPaint)];
            things.RemoveAll(IsForFace);
            var isForHead = things.TrueForAll(static thing => (Kind)thing.type is <= Kind.Glasses or Kind.EarRings);
            var skin = LookOf(own[0]) is { addColor: [var r, var g, var b, _] } ? new Color(r, g, b) : Pale;
            var figure = own.Where(part => !(isForHead && (Kind)part.type >= Kind.Top)
                && !things.Exists(thing => PlaceOf(thing) == PlaceOf(part) || ((Kind)thing.type, (Kind)part.type) is (Kind.Dress, Kind.Bottoms)));
            var hair = LookOf(own.Last(static part => (Kind)part.type == Kind.Hair));   // other hair keeps its colour
            var waist = own.Where(static part => (Kind)part.type is Kind.Top or Kind.Dress).Select(LowestOf).FirstOrDefault() - Hanging;
            if (things.TrueForAll(thing => LowestOf(thing) > waist)) figure = figure.Where(static part => (Kind)part.type < Kind.Bottoms);
            Portrait.Thing[] worn =
            [
                .. figure.Select(part => (Kind)part.type switch
                {
                    Kind.Head => MadeUp(part, paints),
                    Kind.Hair => Paint(part.prefab, hair),
                    _ => Paint(part.prefab, LookOf(part), skin: skin, isPlain: (Kind)part.type >= Kind.Top),
                }),
                .. things.Select(thing => Paint(thing.prefab, (Kind)thing.type is Kind.Hair or Kind.Hat ? hair : LookOf(thing), skin: skin)),
            ];
            return (things.Count == 1 && IsBehind(worn[^1].Mesh) ? Large.Backs : Large.Things).Draw(worn);
        }

        /// <summary>Who comes in a hat has the first hair that is made for them.</summary>
        ClothingConfig HairOf(ClothingDefault person) =>
            Rows([person.hair]).Concat(rows.Values.Where(thing => thing.roleId.Contains(person.id))).First(static thing => (Kind)thing.type == Kind.Hair);

        float LowestOf(ClothingConfig thing) => Part.AtRest(content.Beside(thing.prefab + ".xml")).Vertices.Min(static corner => corner.Position.Y);

        /// <summary>All that comes with a suit; nothing for other things.</summary>
        IEnumerable<ClothingConfig> Pieces(ClothingConfig thing) => Rows(thing.suit).SelectMany(piece => Rows(piece.addObj).Prepend(piece));

        static bool IsPaint(ClothingConfig thing) => (Kind)thing.type is Kind.Shadow or Kind.Blusher or Kind.Lipstick;

        static bool IsForFace(ClothingConfig thing) => (Kind)thing.type is > Kind.Hat and < Kind.Glasses;

        /// <summary>Things of one place can't be worn together; of what hangs on people, each kind has its own.</summary>
        static int PlaceOf(ClothingConfig thing) => (Kind)thing.type is Kind.EyeColor or >= Kind.Shadow and <= Kind.Lipstick or >= Kind.Held ? thing.type : thing.type / 10;

        /// <summary>A face with such features, and its own for the rest.</summary>
        Portrait.Thing[] WithFace(ClothingConfig[] face, params ClothingConfig[] things)
        {
            var (color, paints) = (Array.Find(things, static thing => (Kind)thing.type == Kind.EyeColor), Array.FindAll(things, IsPaint));
            return
            [
                .. face.Where(own => !Array.Exists(things, other => other.type == own.type)).Concat(things).Where(static thing => thing.prefab.Contains('/')).Select(thing => (Kind)thing.type switch
                {
                    Kind.Eyes when color is not null => Paint(thing.prefab, LookOf(color)),
                    Kind.Head => MadeUp(thing, paints),
                    _ => Worn(thing),
                }),
            ];
        }

        static SKBitmap CloseUp(Portrait.Thing[] face)
        {
            using var drawn = Small.Features.Draw(face);
            return Round(Size, (color, pixels) => color.Shader = Middle(drawn, drawn.Width / 2f, 1, pixels));
        }

        /// <summary>Rows that don't exist are told of where all tables are compared.</summary>
        IEnumerable<ClothingConfig> Rows(IEnumerable<int> things) => things.Select(id => rows.GetValueOrDefault(id)).OfType<ClothingConfig>();

        ClothingTexture? LookOf(ClothingConfig thing) => looks.GetValueOrDefault(thing.textureId.ElementAtOrDefault(thing.currTextureIndex));

        Portrait.Thing Worn(ClothingConfig thing) => Paint(thing.prefab, LookOf(thing));

        /// <summary>Below all hats is the same hair: players keep their own.</summary>
        Portrait.Thing InUsualHair(ClothingConfig thing) => Paint(thing.prefab, LookOf((Kind)thing.type == Kind.Hat ? rows.Values.First(static other => (Kind)other.type == Kind.Hair) : thing));

        /// <param name="isShown">Leaves out what is not to be seen, such as the hands that come with clothes.</param>
        /// <param name="skin">Of whoever wears it.</param>
        /// <param name="isPlain">Leaves out its colours.</param>
        Portrait.Thing Paint(string prefab, ClothingTexture? look, Func<MeshVertex, bool>? isShown = null, Color? skin = null, bool isPlain = false)
        {
            var mesh = Part.AtRest(content.Beside(prefab + ".xml"));
            if (isPlain)
                foreach (ref var corner in mesh.Vertices.AsSpan())
                    if (corner.Uv != PartColors.Skin) (corner.Uv, corner.Color) = (PartColors.Own, Plain.Pack());
            var shown = isShown is null ? mesh.Indices : [.. mesh.Indices.Chunk(3).Where(face => isShown(mesh.Vertices[face[0]])).SelectMany(static face => face)];
            var picture = look is null ? null : pictures.GetValueOrDefault(look.path);
            var dye = look?.addColor is [var r, var g, var b, _] ? new Color(r, g, b) : skin ?? Pale;
            mesh.Fill(PartColors.Lay(mesh.Vertices, dye, picture is null ? null : (Vector2.Zero, Vector2.One)), shown);
            return new(mesh, picture);
        }

        /// <summary>A head with make-up on its face, as the game lays it there.</summary>
        Portrait.Thing MadeUp(ClothingConfig head, ClothingConfig[] paints)
        {
            var bare = Worn(head);
            if (bare.Picture is not { } face || paints.Length == 0) return bare;
            var made = face.Copy();
            using var canvas = new SKCanvas(made);
            foreach (var paint in paints)
            {
                if (LookOf(paint) is not { addColor: [var r, var g, var b, var a], offset: [var x, var y] } look || !pictures.TryGetValue(look.path, out var layer)) continue;
                using var filter = SKColorFilter.CreateBlendMode((SKColor)new SKColorF(r, g, b, a), SKBlendMode.Modulate);
                using var color = new SKPaint { ColorFilter = filter };
                var place = SKRect.Create((x / 1024 - 0.25f) * face.Width, (0.75f - y / 1024) * face.Height, face.Width / 2f, face.Height / 2f);
                canvas.DrawBitmap(layer, place, new SKSamplingOptions(SKFilterMode.Linear), color);
            }
            return bare with { Picture = made };
        }

        static bool IsAtHip(Mesh mesh) => mesh.Indices.Average(corner => mesh.Vertices[corner].Position.X) > 0.05f;

        static bool IsBehind(Mesh mesh) => mesh.Indices.Average(corner => mesh.Vertices[corner].Position.Z) > 0.1f;
    }
}
