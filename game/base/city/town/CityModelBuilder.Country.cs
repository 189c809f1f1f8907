namespace Vantor;

/// <summary>Builds the land around the city: fields, a lake and wooded hills, and on the other side of the river a village and a farm.</summary>
public static partial class CityModelBuilder
{
    static readonly (string Model, string Skin, float X, float Z, float Turn, float Scale)[] countrysideModels =
    [
        // houses of the village on the other side of the bridge
        ("cottage", "green", 172, -17, 0, HouseScale), ("town_house", "sand", 188, -19, -4, HouseScale), ("church", "", 214, -31, 0, 1.1f),
        ("cottage", "blue", 236, -27, 4, HouseScale), ("town_house", "rose", 177, 14, 180, HouseScale), ("cottage", "", 216, 9, 184, HouseScale),
        ("town_house", "", 234, 9, 178, HouseScale), ("corner_shop", "mint", 252, -34, 14, HouseScale),
        // buildings, animals and fields of the farm on the other side of the river
        ("barn", "", 208, 60, -90, 1.2f), ("silo", "", 209, 49, 0, 1), ("silo", "", 214, 51, 0, 0.85f), ("cottage", "green", 182, 40, 100, HouseScale),
        ("hay_bale", "", 203, 70, 20, 1), ("hay_bale", "", 205, 72, 70, 1), ("hay_bale", "", 201, 73, 110, 1),
        ("cow", "", 171, 56, 40, 1.2f), ("cow", "brown", 175, 61, 200, 1.2f), ("cow", "", 167, 64, 120, 1.2f),
        ("field", "", 172, 84, 4, 1), ("field", "green", 172, 104, 4, 1), ("field", "lavender", 210, 92, 14, 1),
        ("field", "rape", 214, 112, 14, 1), ("orchard", "", 166, 36, 0, 1),
        // fields west of the city
        ("field", "", -136, -22, 4, 1), ("field", "lavender", -136, -42, 4, 1), ("field", "green", -164, -32, -4, 1), ("field", "soil", -166, -52, -4, 1),
        ("field", "rape", -138, 20, -3, 1), ("field", "", -138, 40, -3, 1), ("field", "green", -166, 18, 3, 1),
        ("orchard", "cherry", -166, 40, 3, 1), ("orchard", "", -138, -64, 4, 1),
        ("field", "rape", -130, -92, 6, 1), ("field", "green", -132, -112, 6, 1), ("field", "soil", -132, 88, -4, 1), ("field", "", -130, 108, -4, 1),
        // fields north of the city
        ("field", "green", -70, -126, 2, 1), ("field", "", -98, -128, -4, 1), ("field", "soil", -70, -146, 2, 1),
        ("barn", "", -48, -128, 90, 1), ("silo", "", -47, -139, 0, 0.9f),
        ("field", "lavender", 8, -128, -3, 1), ("field", "rape", 36, -128, 3, 1), ("field", "", 8, -148, -3, 1),
        ("orchard", "", 64, -130, 0, 1), ("field", "green", 38, -148, 3, 1), ("field", "lavender", 92, -126, -4, 1),
        ("jetty", "", 147, 30, 0, 1.1f), ("jetty", "", 146.5f, -70, 8, 1.1f),
        // tents, houses and fields at the lake
        ("tent", "", -10, 166, 20, 1.2f), ("tent", "blue", -2, 170, -10, 1.2f), ("tent", "green", 8, 167, 30, 1.2f), ("tent", "", 16, 172, -30, 1.2f),
        ("lighthouse", "", 116, 182, 0, 1), ("cottage", "blue", 84, 158, 190, HouseScale), ("orchard", "cherry", 40, 132, 0, 1),
        ("field", "", -70, 124, 3, 1), ("field", "lavender", -98, 126, -3, 1),
        ("field", "rape", 68, 130, 3, 1), ("field", "green", 96, 132, 3, 1),
    ];

    /// <summary>The height in metres up to which the land counts as a meadow, and not as a hill.</summary>
    const float MeadowHeight = 3;

    static readonly string[] directions = ["east", "north", "west", "south"];
    static readonly string[] hillModels = [.. directions.Select(static side => $"hills_{side}"), .. directions.Select(static side => $"ridge_{side}")];

    static void BuildLandscape(SceneObject parent, Random random)
    {
        AddModel(parent, "meadow", Vector3.Zero, castsShadow: false);
        var bridge = AddModel(parent, "bridge", new(RiverX, 0, 0));
        AddWindmill(parent);
        var river = AddModel(parent, "river", Vector3.Zero, castsShadow: false).Model.GetPath("bed");
        var lake = AddModel(parent, "lake", Vector3.Zero, castsShadow: false);
        var roads = BuildCountryRoads(parent);
        ModelView[] housesAndFields = [.. AddCountrysideModels(parent)];
        HillsShape[] hills = [.. hillModels.Select(model => AddHills(parent, model))];

        // no trees are planted in these places
        Vector3[] treelessAreas =
        [
            .. roads.SelectMany(static road => GetCirclesAlong(road, radius: 9)),
            .. GetCirclesAlong(river, radius: 27),
            .. GetCirclesBelow(lake),
            .. housesAndFields.SelectMany(GetCirclesBelow),
        ];
        PlantWoods(parent, hills, treelessAreas, random);
        PlantReeds(parent, random);

        AddBoatsAndBalloon(parent);
        BuildThroughTraffic(new SceneObject("visitors", parent), roads, bridge);
    }

    /// <summary>Adds the four roads that lead from the city to the edge of the visible land, where each ends in a tunnel.</summary>
    static Path3D[] BuildCountryRoads(SceneObject parent)
    {
        var model = AddModel(parent, "country_roads", Vector3.Zero, castsShadow: false).Model;
        Path3D[] roads = [.. directions.Select(model.GetPath)];
        foreach (var road in roads)
            PlaceTunnel(parent, road);
        return roads;
    }

    static HillsShape AddHills(SceneObject parent, string model) =>
        AddModel(parent, model, Vector3.Zero, castsShadow: false).Model.GetHills("range");

    static void AddWindmill(SceneObject parent)
    {
        var windmill = AddModel(parent, "windmill", new(168, 0, -50), angle: -60, scale: 1.3f, movesConstantly: true);
        windmill.FindPart("sails")?.Add<AutoRotate>(static sails =>
        {
            sails.rotation = Vector3.UnitZ;
            sails.speed = 24;
        });
    }

    /// <summary>Adds the village, the farm, and all fields around the city.</summary>
    static IEnumerable<ModelView> AddCountrysideModels(SceneObject parent) => countrysideModels.Select(item =>
    {
        var castsShadow = item.Model != "field";
        return AddModel(parent, item.Model, new(item.X, 0, item.Z), item.Turn, item.Scale, item.Skin, castsShadow);
    });

    /// <summary>Adds reeds on the eastern bank of the river.</summary>
    static void PlantReeds(SceneObject parent, Random random)
    {
        ReadOnlySpan<int> places = [-98, -88, -52, -44, -40, -18, 12, 18, 44, 66, 71, 76, 98, 122];
        foreach (var z in places)
            AddModel(parent, "reeds", new(149.5f, 0, z), angle: random.Next(-8, 8), scale: 0.8f + random.NextSingle() * 0.6f, castsShadow: false);
    }

    static void AddBoatsAndBalloon(SceneObject parent)
    {
        ReadOnlySpan<(float X, float Z, float Angle)> boats = [(130, -60, 20), (136, 62, -30), (70, 250, 50), (150, 270, 10), (10, 280, 80)];
        foreach (var (x, z, angle) in boats)
            AddModel(parent, "sail_boat", new(x, 0.1f, z), angle, movesConstantly: true).Object.Add<FloatingObjectAnimation>();
        AddModel(parent, "balloon", new(152, 8, -112), movesConstantly: true).Object.Add<FloatingObjectAnimation>();
    }

    /// <summary>Adds the tunnel in which a road ends at the edge of the visible land.</summary>
    static void PlaceTunnel(SceneObject parent, Path3D road)
    {
        // the tunnel begins 31 metres before the end of the road
        var entrance = road.GetPoint(1 - 31 / road.Length);
        var pointBefore = road.GetPoint(1 - 35 / road.Length);
        AddModel(parent, "tunnel", entrance, castsShadow: false).Object.LocalRotation = Maths.DirectionToRotation(pointBefore - entrance);
    }

    /// <summary>Adds woods on the hills, and small groups of trees on the meadows.</summary>
    /// <param name="treelessAreas">Areas without trees, such as roads and houses. Each is a circle with the centre (X, Y) and the radius Z, in metres.</param>
    static void PlantWoods(SceneObject parent, HillsShape[] hills, Vector3[] treelessAreas, Random random)
    {
        const int randomPlaceCount = 540;
        string[] trees = ["birch", "tree_round", "tree", "pine_tree"];
        for (var index = 0; index < randomPlaceCount; index++)
        {
            var x = random.Next(-330, 400);
            var z = random.Next(-330, 400);
            var isInCity = Math.Abs(x) < 125 && Math.Abs(z) < 108;
            if (isInCity || IsInAnyCircle(treelessAreas, x, z))
                continue;

            // most of the meadows stay free
            var canHaveTreeGroup = index % 3 == 0;
            var height = GetHillHeight(hills, x, z);
            if (height > MeadowHeight)
                PlantWood(parent, new(x, height, z), random);
            else if (canHaveTreeGroup)
                PlantTreeGroup(trees[index / 3 % trees.Length], x, z);
        }

        void PlantTreeGroup(string tree, int centreX, int centreZ)
        {
            const int maxDistance = 7;
            var treeCount = random.Next(2, 6);
            for (var index = 0; index < treeCount; index++)
            {
                var treeX = centreX + random.Next(-maxDistance, maxDistance + 1);
                var treeZ = centreZ + random.Next(-maxDistance, maxDistance + 1);
                var isFreeMeadow = !IsInAnyCircle(treelessAreas, treeX, treeZ) && GetHillHeight(hills, treeX, treeZ) < MeadowHeight;
                if (isFreeMeadow)
                    AddModel(parent, tree, new(treeX, 0, treeZ), angle: random.Next(360), scale: TreeScale + random.NextSingle() * 0.8f);
            }
        }
    }

    /// <summary>Adds a wood on a hill. The higher it is, the more probably it consists of pines.</summary>
    static void PlantWood(SceneObject parent, Vector3 position, Random random)
    {
        var model = position.Y + random.Next(20) > 30 ? "pine_wood" : "wood";
        // sink the model into the ground, because a hill isn't level
        position.Y -= 1.5f;
        AddModel(parent, model, position, angle: random.Next(360), scale: 1.2f + random.NextSingle() * 1.2f, castsShadow: false);
    }

    /// <summary>Returns the height of the highest hill at this place, or 0 if there is none.</summary>
    static float GetHillHeight(HillsShape[] hills, float x, float z)
    {
        var height = 0f;
        foreach (var range in hills)
            height = MathF.Max(height, range.GetHeight(x, z));
        return height;
    }

    /// <param name="circles">The centre (X, Y) and the radius (Z) of each circle.</param>
    static bool IsInAnyCircle(Vector3[] circles, float x, float z)
    {
        foreach (var circle in circles)
            if (Vector2.DistanceSquared(new(circle.X, circle.Y), new(x, z)) < circle.Z * circle.Z)
                return true;
        return false;
    }

    /// <summary>Returns overlapping circles that together cover a road or river. X and Y are the centre, and Z is the radius.</summary>
    static IEnumerable<Vector3> GetCirclesAlong(Path3D path, float radius)
    {
        for (var distance = 0f; distance < path.Length; distance += radius)
        {
            var centre = path.GetPoint(distance / path.Length);
            yield return new Vector3(centre.X, centre.Z, radius);
        }
    }

    /// <summary>Returns circles that together cover most of the ground below a model. X and Y are the centre, and Z is the radius.</summary>
    static IEnumerable<Vector3> GetCirclesBelow(ModelView model)
    {
        // four circles, a little wider than the model's shorter side, from one end of the longer side to the other
        const float margin = 2;
        var box = model.WorldBounds;
        var radius = MathF.Min(box.Size.X, box.Size.Z) / 2;
        var firstCentre = new Vector2(box.Min.X, box.Min.Z) + new Vector2(radius);
        var lastCentre = new Vector2(box.Max.X, box.Max.Z) - new Vector2(radius);
        for (var index = 0; index < 4; index++)
        {
            var centre = Vector2.Lerp(firstCentre, lastCentre, index / 3f);
            yield return new Vector3(centre, radius + margin);
        }
    }
}
