namespace Vantor;

/// <summary>What stands on the land, and what moves over it.</summary>
static partial class MapCountry
{
    /// <summary>The houses of the thirty cities, in the order of <see cref="CityLocation"/>: the manner of their region, and where.</summary>
    static readonly (string Manner, float X, float Z)[] homes =
    [
        ("coast", -124.1f, 25.6f), ("coast", -131.6f, 15.1f), ("desert", -110.6f, 24.5f), ("desert", -85, 45.7f), ("mountain", -90.4f, -7.2f),
        ("desert", -46, 22.8f), ("desert", -65.5f, 42.9f), ("mountain", -41, -4.5f), ("plains", -19.3f, 50.5f), ("south", -19.8f, 75.5f),
        ("south", -34.8f, 64.2f), ("south", 11.7f, 64.5f), ("plains", -1.9f, 25.5f), ("plains", 4.8f, 0.4f), ("lakes", 28.9f, 4.7f),
        ("plains", 12.4f, -49.7f), ("lakes", 32, -34.6f), ("east", 51.6f, -22), ("south", 30, 31.8f), ("south", 58.1f, 28.1f),
        ("lakes", 84, -32.4f), ("lakes", 96.1f, -7.3f), ("lakes", 110.6f, -57.2f), ("east", 129.6f, -10.1f), ("east", 134.2f, -35.2f),
        ("east", 153.8f, -28.8f), ("lakes", 154.9f, -55.5f), ("lakes", 168.5f, -37.6f), ("east", 175.2f, -62.7f), ("lakes", 188.1f, -87.7f),
    ];

    /// <summary>The five lakes: x, z and how far around.</summary>
    static readonly Vector3[] lakes = [new(34, -84, 10), new(48, -83, 10), new(41.5f, -62, 7), new(41.5f, -50, 7), new(69, -67, 9), new(69, -56, 9), new(99, -41, 8), new(122, -47, 7)];

    /// <summary>What grows where: the corners of a region, how many, what, and its size.</summary>
    static readonly (Vector2 From, Vector2 To, int Count, string[] Models, float Scale)[] nature =
    [
        (new(-158, -92), new(-112, -40), 60, ["pine_wood", "pine_wood", "map_peak"], 0.62f),
        (new(-112, -96), new(-52, -4), 46, ["map_peak", "map_peak", "pine_wood"], 0.86f),
        (new(-146, -6), new(-34, 58), 46, ["map_mesa", "map_cactus", "map_cactus", "map_cactus"], 1),
        (new(-160, -40), new(-120, 40), 26, ["map_palm", "tree_round", "map_hill"], 0.8f),
        (new(-48, -92), new(16, 18), 64, ["map_field", "map_field", "map_bale", "tree_round", "windmill"], 0.9f),
        (new(-36, 18), new(60, 78), 50, ["map_field", "tree_round", "tree", "wood", "map_bale"], 0.6f),
        (new(16, -98), new(200, -20), 110, ["pine_wood", "wood", "map_hill", "birch"], 0.56f),
        (new(44, -20), new(180, 60), 90, ["wood", "wood", "map_hill", "tree_round", "blossom"], 0.6f),
        (new(70, 40), new(112, 130), 24, ["map_palm", "tree_round"], 0.9f),
    ];

    static void BuildHomes(SceneObject land, List<Vector3> taken)
    {
        foreach (var (manner, x, z) in homes)
        {
            Put(land, $"map_homes_{manner}", new(x, 0, z));
            taken.Add(new(x, z, 5));
        }
    }

    static void PlantLand(SceneObject land, Vector2[] outline, List<Vector3> taken, Random chance)
    {
        Put(land, "lighthouse", new(-166, -0.4f, -32), scale: 0.5f);
        foreach (var (from, to, count, models, scale) in nature)
            for (var index = 0; index < count; index++)
            {
                var place = from + (to - from) * new Vector2(chance.NextSingle(), chance.NextSingle());
                var (model, size) = (models[index % models.Length], scale * (0.8f + chance.NextSingle() * 0.45f));
                var width = model is "map_field" or "map_peak" or "map_mesa" or "map_hill" ? 4.4f * size : model is "windmill" ? 2 : 2.4f;
                if (!IsInside(place, outline, width + 3) || !IsFree(place, width, taken))
                    continue;
                Put(land, model, new(place.X, 0.02f, place.Y), model == "map_field" ? chance.Next(-12, 12) : chance.Next(360), model == "windmill" ? 0.36f : size,
                    model == "map_field" ? fields[chance.Next(fields.Length)] : "", castsShadow: model != "map_field");
                taken.Add(new(place.X, place.Y, width * 0.8f));
            }
    }

    static readonly string[] fields = ["", "green", "rape"];

    static void BuildTraffic(SceneObject land, Path3 coast, Path3 river)
    {
        var traffic = new SceneObject("traffic", land);
        // each wagon follows the one before it
        var rails = new Path3([new(-116, 0.1f, -36), new(-66, 0.1f, -50), new(-28, 0.1f, -46), new(-20, 0.1f, -22), new(26, 0.1f, -18), new(66, 0.1f, -16), new(112, 0.1f, -4)], PathType.CatmullRom);
        for (var wagon = 0; wagon < 5; wagon++)
            Go(Put(traffic, wagon == 0 ? "map_engine" : "map_wagon", Vector3.Zero, scale: 1.2f, skin: wagon switch { 2 => "yellow", 3 => "green", _ => "" }, isRestless: true), rails, 5, -3.4f * wagon, turnsBack: false);
        Rails(traffic, rails);
        Go(Put(traffic, "map_steamer", Vector3.Zero, scale: 0.8f, isRestless: true), Raised(river, 0.1f), 1.6f, 60, turnsBack: true);
        foreach (var (model, x, z, turn) in (ReadOnlySpan<(string, float, float, float)>)[("map_ship", -186, 24, 8), ("map_ship", 214, -6, 190), ("map_ship", 10, 104, 80), ("sail_boat", -182, -60, 30), ("sail_boat", 196, 16, -20), ("sail_boat", 128, 66, 60), ("sail_boat", -100, 66, 100), ("map_ship", 60, -122, 90)])
            Put(traffic, model, new(x, -1.3f, z), turn, isRestless: true).Object.Add<Drift>();
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-130, -104), (-60, -106), (14, -104), (92, -118), (168, -122), (-176, -4), (208, -66), (146, 40), (52, 92), (-70, 76)])
            Put(traffic, "map_cloud", new(x, 11, z), x % 40, 0.8f, isRestless: true).Object.Add<Drift>();
    }

    static void Rails(SceneObject traffic, Path3 rails)
    {
        Vector3[] points = [.. Enumerable.Range(0, 81).Select(step => rails.At(step / 80f) with { Y = 0.15f })];
        new SceneObject("rails", traffic).Add<LineView>(static line =>
        {
            line.Width = 1.3f;
            line.IsFlat = true;
            line.Colour = Colour.FromHex("8A6A4E");
        }).SetPoints(points);
    }

    static Path3 Raised(Path3 way, float height) => new([.. Enumerable.Range(0, 41).Select(step => way.At(step / 40f) with { Y = height })]);

    static void Go(ModelView thing, Path3 way, float speed, float from, bool turnsBack) => thing.Object.Add<AlongWay>(one =>
    {
        one.Way = way;
        one.Speed = speed;
        one.From = from;
        one.TurnsBack = turnsBack;
    });
}
