namespace Vantor;

/// <summary>
/// Places fields, trees, mountains and other scenery on the land. The positions are always the same, because the random numbers have a fixed seed.
/// </summary>
static partial class MapLandscapeBuilder
{
    /// <summary>Space that scenery leaves free around the sign of a map pin and the house behind it, in metres for each direction.</summary>
    const float FreeSpaceWest = 4.5f, FreeSpaceEast = 12.5f, FreeSpaceNorth = 13.5f, FreeSpaceSouth = 1;

    /// <summary>Distance between the centres of neighbouring fields, in metres.</summary>
    static readonly Vector2 fieldSpacing = new(9.3f, 6.4f);

    static readonly string[] fieldSkins = ["", "", "green", "rape", "", "soil", "green", "lavender"];

    static readonly SceneryModel pines = new("map_pines", 2.6f), snowyPines = pines with { Skin = "snow" },
        grove = new("map_grove", 2.3f), tree = new("map_tree", 1.2f),
        peak = new("map_peak", 6.4f), range = new("map_range", 11, 0.9f), cacti = new("map_cacti", 1.8f),
        mesa = new("map_mesa", 5), butte = new("map_butte", 3), arch = new("map_arch", 3.4f),
        palm = new("map_palm", 0.9f), herd = new("map_herd", 2), farm = new("map_farm", 2.6f), bales = new("map_bale", 1.2f);

    /// <summary>The regions of the map that are filled with scenery, in this order.
    /// Some regions are listed twice: first with large models, then with smaller ones that fill the space between them.</summary>
    static readonly SceneryRegion[] sceneryRegions =
    [
        new("map_land_west", "peaks", 9, [range, peak, peak with { Scale = 0.8f }, range]),
        new("map_land_west", "peaks", 5, [snowyPines, peak with { Scale = 0.5f, OccupiedRadius = 3.4f }, snowyPines, snowyPines with { Scale = 0.8f }]),
        new("map_land_west", "pines", 17, [peak with { Scale = 0.75f }]),
        new("map_land_west", "pines", 4.9f, [pines, pines with { Scale = 1.15f }, pines, grove with { Scale = 0.8f }]),
        new("map_land_west", "desert", 12, [mesa, butte, mesa with { Scale = 0.75f }, arch, mesa with { Scale = 1.2f }]),
        new("map_land_west", "desert", 7, [cacti, butte with { Scale = 0.6f, OccupiedRadius = 2 }, cacti with { Scale = 0.8f }, cacti, palm]),
        new("map_land_middle", "fields", 15, [new("windmill", 2, 0.36f), farm, new("windmill", 2, 0.32f), farm], HasFields: true),
        new("map_land_middle", "fields", 7, [bales, tree, bales, farm with { Scale = 0.8f }, grove with { Scale = 0.6f, OccupiedRadius = 1.6f }]),
        new("map_land_middle", "marsh", 7, [grove with { Scale = 0.8f }, palm, tree, herd]),
        new("map_land_east", "pines", 4.9f, [pines, pines with { Scale = 1.15f }, grove, pines]),
        new("map_land_east", "groves", 5.4f, [grove, grove with { Skin = "autumn" }, grove, tree, grove with { Skin = "blossom", Scale = 0.8f }]),
    ];

    /// <summary>Scenery for the land that belongs to no region.</summary>
    static readonly SceneryRegion openLand = new("map_land", "coast", 7,
        [grove, tree, pines with { Scale = 0.9f }, tree, herd, grove with { Scale = 0.8f }, farm with { Scale = 0.8f }, palm]);

    /// <summary>Circles that cover the lakes, so that no scenery is placed there.</summary>
    static readonly GroundCircle[] lakeCircles = [new(34, -84, 11), new(48, -83, 11), new(26, -83, 7), new(41.5f, -64, 9), new(42, -50, 8),
        new(69, -68, 10), new(68, -55, 9), new(95, -41, 8), new(104, -40, 7), new(118, -47, 7), new(125, -47, 7)];

    /// <summary>Fills all regions with their scenery, and then the land between them.</summary>
    static void PlaceAllScenery(SceneObject parent, FreeGroundTracker freeGround)
    {
        foreach (var region in sceneryRegions)
        {
            var outlines = GetOutlines(region);
            foreach (var outline in outlines)
                FillAreaWithScenery(parent, freeGround, region, outline, excludedOutlines: []);
            if (region.HasFields)
                outlines.ForEach(outline => AddFields(parent, freeGround, outline));
        }

        List<Vector2[]> regionOutlines = [.. sceneryRegions.SelectMany(GetOutlines)];
        FillAreaWithScenery(parent, freeGround, openLand, freeGround.CoastOutline, excludedOutlines: regionOutlines);
    }

    /// <summary>Returns the outlines of all areas that belong to a region.</summary>
    static List<Vector2[]> GetOutlines(SceneryRegion region)
    {
        var model = ModelLibrary.Shared.GetModel(region.LandModel);
        var pathNames = model.PathNames.Where(name => name.StartsWith(region.OutlinePrefix, StringComparison.Ordinal));
        return [.. pathNames.Select(name => GetOutline(model.GetPath(name)))];
    }

    /// <summary>Places the models of a region one after the other at irregular positions inside an outline, where the ground is free.</summary>
    /// <param name="excludedOutlines">The outlines of areas that must be left free.</param>
    static void FillAreaWithScenery(SceneObject parent, FreeGroundTracker freeGround,
        in SceneryRegion region, Vector2[] outline, List<Vector2[]> excludedOutlines)
    {
        var min = outline.Aggregate(Vector2.Min);
        var max = outline.Aggregate(Vector2.Max);
        var random = freeGround.PlacementRandom;

        // tries one position near each point of a grid that covers the whole area. The models of the region take turns
        var modelIndex = 0;
        for (var x = min.X; x < max.X; x += region.Spacing)
            for (var z = min.Y; z < max.Y; z += region.Spacing)
            {
                var position = DrawPositionNear(x, z, region.Spacing, random);
                var scenery = region.SceneryModels[modelIndex % region.SceneryModels.Length];

                // the model is a little smaller or larger than usual, and occupies less or more ground accordingly
                var scale = scenery.Scale * (0.85f + random.NextSingle() * 0.35f);
                var occupiedRadius = scenery.OccupiedRadius * scale / scenery.Scale;
                if (!IsInArea(position, outline, excludedOutlines) || !freeGround.IsGroundFree(position, occupiedRadius))
                    continue;

                AddScenery(parent, freeGround, scenery, position, scale);
                freeGround.MarkCircleOccupied(new(position.X, position.Y, occupiedRadius));
                modelIndex++;
            }
    }

    /// <summary>Returns whether a position is inside an outline, but not inside one of the excluded ones.</summary>
    static bool IsInArea(Vector2 position, Vector2[] outline, List<Vector2[]> excludedOutlines) =>
        IsInside(position, outline, margin: 0) && !excludedOutlines.Exists(other => IsInside(position, other, margin: 0));

    /// <summary>Returns a random position in the square of the grid around a point.</summary>
    static Vector2 DrawPositionNear(float x, float z, float gridSpacing, Random random)
    {
        var randomX = x + (random.NextSingle() - 0.5f) * gridSpacing;
        var randomZ = z + (random.NextSingle() - 0.5f) * gridSpacing;
        return new(randomX, randomZ);
    }

    /// <summary>Adds one scenery model to the ground, at a random angle.</summary>
    static void AddScenery(SceneObject parent, FreeGroundTracker freeGround, SceneryModel scenery, Vector2 position, float scale)
    {
        // windmills and mountain ranges are turned only a little, all other models by any angle
        var isWindmill = scenery.ModelName == "windmill";
        var isTurnedLittle = isWindmill || scenery.ModelName == "map_range";
        var angle = isTurnedLittle ? freeGround.PlacementRandom.Next(-25, 25) : freeGround.PlacementRandom.Next(360);

        // the model stands a little below the surface
        const float depth = 0.05f;
        var height = freeGround.GetGroundHeight(position) - depth;
        var view = AddModel(parent, scenery.ModelName, new(position.X, height, position.Y), angle, scale, scenery.Skin);
        if (isWindmill)
            MovingPartAnimator.AddToModel(view);
    }

    /// <summary>Fills the free ground inside an outline with adjacent fields.</summary>
    static void AddFields(SceneObject parent, FreeGroundTracker freeGround, Vector2[] outline)
    {
        var min = outline.Aggregate(Vector2.Min);
        var max = outline.Aggregate(Vector2.Max);
        List<GroundCircle> fields = [];
        for (var x = min.X; x < max.X; x += fieldSpacing.X)
            for (var z = min.Y; z < max.Y; z += fieldSpacing.Y)
            {
                var position = new Vector2(x, z);
                if (!CanPlaceField(position, freeGround, outline))
                    continue;

                var skin = fieldSkins[freeGround.PlacementRandom.Next(fieldSkins.Length)];
                AddModel(parent, "map_field", new(x, 0, z), skin: skin, castsShadow: false);
                fields.Add(new(x, z, Radius: 3.6f));
            }

        // marks the ground only now, because neighbouring fields may touch each other
        fields.ForEach(freeGround.MarkCircleOccupied);
    }

    /// <summary>Returns whether a field at this position would lie inside the outline, on flat and free ground.</summary>
    static bool CanPlaceField(Vector2 position, FreeGroundTracker freeGround, Vector2[] outline)
    {
        if (!IsInside(position, outline, margin: 4))
            return false;

        var isFlat = freeGround.GetGroundHeight(position) <= 0.1f;
        return isFlat && freeGround.IsGroundFree(position, radius: 3.9f);
    }

    /// <summary>A 3D model for scenery with its scale and the radius in metres of the ground that it occupies.</summary>
    readonly record struct SceneryModel(string ModelName, float OccupiedRadius, float Scale = 1, string Skin = "");

    /// <summary>A region of the map with its own scenery.</summary>
    /// <param name="LandModel">Name of the 3D model whose paths contain the outlines of the region.</param>
    /// <param name="OutlinePrefix">Beginning of the names of these paths. A region can consist of several areas.</param>
    /// <param name="Spacing">Distance between two scenery models, in metres.</param>
    /// <param name="HasFields">True if fields fill the ground between the scenery models.</param>
    readonly record struct SceneryRegion(string LandModel, string OutlinePrefix, float Spacing, SceneryModel[] SceneryModels, bool HasFields = false);

    /// <summary>Remembers which ground is occupied, so that scenery models don't overlap.</summary>
    sealed class FreeGroundTracker(Vector2[] coast, HillsShape[] hills)
    {
        const float GridSize = 10;

        public readonly Random PlacementRandom = new(21);

        /// <summary>For each square of a grid, the circles of ground that are occupied there.</summary>
        readonly Dictionary<(int X, int Z), List<GroundCircle>> occupiedCircles = [];

        readonly Vector2[] pinPositions = PinPositionsOnMap;

        public Vector2[] CoastOutline => coast;

        public float GetGroundHeight(Vector2 position) => MathF.Max(0.02f, hills.Max(hill => hill.GetHeight(position.X, position.Y)));

        public void MarkCircleOccupied(GroundCircle circle)
        {
            foreach (var square in GetSquares(circle.Centre, circle.Radius))
            {
                if (!occupiedCircles.TryGetValue(square, out var circles))
                {
                    circles = [];
                    occupiedCircles.Add(square, circles);
                }

                circles.Add(circle);
            }
        }

        /// <summary>Returns the squares of the grid that a circle touches.</summary>
        static IEnumerable<(int X, int Z)> GetSquares(Vector2 position, float radius)
        {
            var min = (position - new Vector2(radius)) / GridSize;
            var max = (position + new Vector2(radius)) / GridSize;
            for (var x = (int)MathF.Floor(min.X); x <= max.X; x++)
                for (var z = (int)MathF.Floor(min.Y); z <= max.Y; z++)
                    yield return (x, z);
        }

        /// <summary>
        /// Returns whether a model with this radius fits at a position: on land, without covering a sign and without overlapping another model.
        /// </summary>
        public bool IsGroundFree(Vector2 position, float radius)
        {
            foreach (var pinPosition in pinPositions)
                if (IsTooCloseToPin(position - pinPosition, radius))
                    return false;

            foreach (var square in GetSquares(position, radius))
                foreach (var circle in occupiedCircles.GetValueOrDefault(square) ?? [])
                {
                    var minDistance = circle.Radius + radius;
                    if (Vector2.DistanceSquared(circle.Centre, position) < minDistance * minDistance)
                        return false;
                }

            const float minCoastDistance = 1.5f;
            return IsInside(position, coast, margin: radius + minCoastDistance);
        }

        /// <param name="offset">Offset from the map pin to the model. X increases to the east, and Y to the south.</param>
        static bool IsTooCloseToPin(Vector2 offset, float radius)
        {
            var isInColumn = offset.X > -FreeSpaceWest - radius && offset.X < FreeSpaceEast + radius;

            // a large model needs more distance to the south, because it could hide the sign
            var isInRow = offset.Y > -FreeSpaceNorth - radius * 0.6f && offset.Y < FreeSpaceSouth + radius * 1.7f;
            return isInColumn && isInRow;
        }
    }
}

/// <summary>A circle on the ground of the map. X and Z are the position of its centre.</summary>
readonly record struct GroundCircle(float X, float Z, float Radius)
{
    public Vector2 Centre => new(X, Z);
}
