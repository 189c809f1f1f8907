namespace Vantor;

/// <summary>Places fields, trees, mountains and other scenery on the land.</summary>
static partial class MapLandscapeBuilder
{
    /// <summary>Distances in metres around a map sign, and the house behind it, that scenery keeps free.</summary>
    const float West = 4.5f, East = 12.5f, North = 13.5f, South = 1;

    /// <summary>Distance between the centres of neighbouring fields, in metres.</summary>
    static readonly Vector2 fieldSpacing = new(9.3f, 6.4f);

    static readonly string[] crops = ["", "", "green", "rape", "", "soil", "green", "lavender"];

    /// <summary>A scenery model, the radius in metres that it occupies, and its scale.</summary>
    readonly record struct SceneryModel(string Model, float Radius, float Scale = 1, string Skin = "");

    /// <summary>A region with its own scenery: the model that contains its outlines, the distance between scenery models in metres, and these models.</summary>
    /// <param name="OutlinePrefix">Prefix of the names of its outlines.</param>
    /// <param name="HasFields">True when fields fill the space between the models.</param>
    readonly record struct SceneryRegion(string LandModel, string OutlinePrefix, float Spacing, SceneryModel[] Models, bool HasFields = false);

    static readonly SceneryModel pines = new("map_pines", 2.6f), snowyPines = pines with { Skin = "snow" },
        grove = new("map_grove", 2.3f), tree = new("map_tree", 1.2f),
        peak = new("map_peak", 6.4f), range = new("map_range", 11, 0.9f), cacti = new("map_cacti", 1.8f),
        mesa = new("map_mesa", 5), butte = new("map_butte", 3), arch = new("map_arch", 3.4f),
        palm = new("map_palm", 0.9f), herd = new("map_herd", 2), farm = new("map_farm", 2.6f), bales = new("map_bale", 1.2f);

    /// <summary>Regions with large models come first; smaller models fill the remaining space.</summary>
    static readonly SceneryRegion[] regions =
    [
        new("map_land_west", "peaks", 9, [range, peak, peak with { Scale = 0.8f }, range]),
        new("map_land_west", "peaks", 5, [snowyPines, peak with { Scale = 0.5f, Radius = 3.4f }, snowyPines, snowyPines with { Scale = 0.8f }]),
        new("map_land_west", "pines", 17, [peak with { Scale = 0.75f }]),
        new("map_land_west", "pines", 4.9f, [pines, pines with { Scale = 1.15f }, pines, grove with { Scale = 0.8f }]),
        new("map_land_west", "desert", 12, [mesa, butte, mesa with { Scale = 0.75f }, arch, mesa with { Scale = 1.2f }]),
        new("map_land_west", "desert", 7, [cacti, butte with { Scale = 0.6f, Radius = 2 }, cacti with { Scale = 0.8f }, cacti, palm]),
        new("map_land_middle", "fields", 15, [new("windmill", 2, 0.36f), farm, new("windmill", 2, 0.32f), farm], HasFields: true),
        new("map_land_middle", "fields", 7, [bales, tree, bales, farm with { Scale = 0.8f }, grove with { Scale = 0.6f, Radius = 1.6f }]),
        new("map_land_middle", "marsh", 7, [grove with { Scale = 0.8f }, palm, tree, herd]),
        new("map_land_east", "pines", 4.9f, [pines, pines with { Scale = 1.15f }, grove, pines]),
        new("map_land_east", "groves", 5.4f, [grove, grove with { Skin = "autumn" }, grove, tree, grove with { Skin = "blossom", Scale = 0.8f }]),
    ];

    /// <summary>Scenery for the land outside all regions.</summary>
    static readonly SceneryRegion openLand = new("map_land", "coast", 7,
        [grove, tree, pines with { Scale = 0.9f }, tree, herd, grove with { Scale = 0.8f }, farm with { Scale = 0.8f }, palm]);

    /// <summary>Circles that cover the five lakes: x, z and radius.</summary>
    static readonly Vector3[] lakes = [new(34, -84, 11), new(48, -83, 11), new(26, -83, 7), new(41.5f, -64, 9), new(42, -50, 8),
        new(69, -68, 10), new(68, -55, 9), new(95, -41, 8), new(104, -40, 7), new(118, -47, 7), new(125, -47, 7)];

    /// <summary>Tracks which ground is still free for scenery.</summary>
    sealed class FreeGroundTracker(Vector2[] coast, HillsShape[] hills)
    {
        const float Cell = 10;

        public readonly Random Random = new(21);

        /// <summary>Occupied circles (x, z and radius), listed for each grid square that they touch.</summary>
        readonly Dictionary<(int X, int Z), List<Vector3>> occupiedCircles = [];

        readonly Vector2[] signs = SignPositions;

        public Vector2[] Coast => coast;

        public float GetHeight(Vector2 place) => MathF.Max(0.02f, hills.Max(hill => hill.HeightAt(place.X, place.Y)));

        public void Occupy(Vector3 circle)
        {
            foreach (var square in GetSquares(new(circle.X, circle.Y), circle.Z))
                (occupiedCircles.TryGetValue(square, out var circles) ? circles : occupiedCircles[square] = []).Add(circle);
        }

        static IEnumerable<(int X, int Z)> GetSquares(Vector2 place, float reach)
        {
            var (least, most) = ((place - new Vector2(reach)) / Cell, (place + new Vector2(reach)) / Cell);
            for (var x = (int)MathF.Floor(least.X); x <= most.X; x++)
                for (var z = (int)MathF.Floor(least.Y); z <= most.Y; z++)
                    yield return (x, z);
        }

        /// <summary>Returns whether a model fits at a place without hiding a sign or overlapping another model.</summary>
        public bool IsFree(Vector2 place, float reach)
        {
            foreach (var sign in signs)
                if (place - sign is var offset && offset.X > -West - reach && offset.X < East + reach
                    && offset.Y > -North - reach * 0.6f && offset.Y < South + reach * 1.7f)
                    return false;
            foreach (var square in GetSquares(place, reach))
                foreach (var one in occupiedCircles.GetValueOrDefault(square) ?? [])
                    if (Vector2.DistanceSquared(new(one.X, one.Y), place) < (one.Z + reach) * (one.Z + reach))
                        return false;
            return IsInside(place, coast, reach + 1.5f);
        }
    }

    static void PlaceScenery(SceneObject land, FreeGroundTracker growing)
    {
        foreach (var region in regions)
        {
            var outlines = GetOutlines(region);
            foreach (var outline in outlines)
                PlaceScenery(land, growing, region, outline, []);
            if (region.HasFields)
                outlines.ForEach(outline => PlaceFields(land, growing, outline));
        }
        PlaceScenery(land, growing, openLand, growing.Coast, [.. regions.SelectMany(GetOutlines)]);
    }

    static List<Vector2[]> GetOutlines(SceneryRegion region) => ModelLibrary.Content.Get(region.LandModel) is var model
        ? [.. model.Paths.Where(name => name.StartsWith(region.OutlinePrefix, StringComparison.Ordinal)).Select(name => GetOutline(model.GetPath(name)))] : [];

    static void PlaceScenery(SceneObject land, FreeGroundTracker growing, in SceneryRegion region, Vector2[] outline, List<Vector2[]> others)
    {
        var (least, most) = (outline.Aggregate(Vector2.Min), outline.Aggregate(Vector2.Max));
        var (chance, next) = (growing.Random, 0);
        for (var x = least.X; x < most.X; x += region.Spacing)
            for (var z = least.Y; z < most.Y; z += region.Spacing)
            {
                var place = new Vector2(x + (chance.NextSingle() - 0.5f) * region.Spacing, z + (chance.NextSingle() - 0.5f) * region.Spacing);
                var thing = region.Models[next % region.Models.Length];
                var size = thing.Scale * (0.85f + chance.NextSingle() * 0.35f);
                if (!IsInside(place, outline, 0) || others.Exists(other => IsInside(place, other, 0))
                    || !growing.IsFree(place, thing.Radius * size / thing.Scale))
                    continue;
                next++;
                var isMill = thing.Model == "windmill";
                var view = AddModel(land, thing.Model, new(place.X, growing.GetHeight(place) - 0.05f, place.Y),
                    isMill || thing.Model == "map_range" ? chance.Next(-25, 25) : chance.Next(360), size, thing.Skin);
                if (isMill)
                    MovingPartAnimator.AddTo(view);
                growing.Occupy(new(place.X, place.Y, thing.Radius * size / thing.Scale));
            }
    }

    /// <summary>Fills the free ground inside an outline with fields that lie side by side.</summary>
    static void PlaceFields(SceneObject land, FreeGroundTracker growing, Vector2[] outline)
    {
        var (least, most) = (outline.Aggregate(Vector2.Min), outline.Aggregate(Vector2.Max));
        List<Vector3> laid = [];
        for (var x = least.X; x < most.X; x += fieldSpacing.X)
            for (var z = least.Y; z < most.Y; z += fieldSpacing.Y)
            {
                var place = new Vector2(x, z);
                if (!IsInside(place, outline, 4) || growing.GetHeight(place) > 0.1f || !growing.IsFree(place, 3.9f))
                    continue;
                AddModel(land, "map_field", new(x, 0, z), skin: crops[growing.Random.Next(crops.Length)], castsShadow: false);
                laid.Add(new(x, z, 3.6f));
            }
        laid.ForEach(growing.Occupy);
    }
}
