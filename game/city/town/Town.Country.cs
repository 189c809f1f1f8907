using System.Numerics;
using Engine;

namespace Vantor;

/// <summary>The valley around the town: fields, a village and a farm on the other bank, a lake, and wooded hills that close the view.</summary>
public static partial class Town
{
    static readonly (string Model, string Skin, float X, float Z, float Turn, float Scale)[] country =
    [
        // the village behind the bridge
        ("cottage", "green", 172, -17, 0, HouseScale), ("town_house", "sand", 188, -19, -4, HouseScale), ("church", "", 214, -31, 0, 1.1f),
        ("cottage", "blue", 236, -27, 4, HouseScale), ("town_house", "rose", 177, 14, 180, HouseScale), ("cottage", "", 216, 9, 184, HouseScale),
        ("town_house", "", 234, 9, 178, HouseScale), ("corner_shop", "mint", 252, -34, 14, HouseScale),
        // the farm
        ("barn", "", 208, 60, -90, 1.2f), ("silo", "", 209, 49, 0, 1), ("silo", "", 214, 51, 0, 0.85f), ("cottage", "green", 182, 40, 100, HouseScale),
        ("hay_bale", "", 203, 70, 20, 1), ("hay_bale", "", 205, 72, 70, 1), ("hay_bale", "", 201, 73, 110, 1),
        ("cow", "", 171, 56, 40, 1.2f), ("cow", "brown", 175, 61, 200, 1.2f), ("cow", "", 167, 64, 120, 1.2f),
        ("field", "", 172, 84, 4, 1), ("field", "green", 172, 104, 4, 1), ("field", "lavender", 210, 92, 14, 1), ("field", "rape", 214, 112, 14, 1), ("orchard", "", 166, 36, 0, 1),
        // west of the town
        ("field", "", -136, -22, 4, 1), ("field", "lavender", -136, -42, 4, 1), ("field", "green", -164, -32, -4, 1), ("field", "soil", -166, -52, -4, 1),
        ("field", "rape", -138, 20, -3, 1), ("field", "", -138, 40, -3, 1), ("field", "green", -166, 18, 3, 1), ("orchard", "cherry", -166, 40, 3, 1), ("orchard", "", -138, -64, 4, 1),
        // north
        ("field", "green", -70, -126, 2, 1), ("field", "", -98, -128, -4, 1), ("field", "soil", -70, -146, 2, 1), ("barn", "", -48, -128, 90, 1), ("silo", "", -47, -139, 0, 0.9f),
        ("field", "lavender", 8, -128, -3, 1), ("field", "rape", 36, -128, 3, 1), ("field", "", 8, -148, -3, 1), ("orchard", "", 64, -130, 0, 1), ("field", "green", 38, -148, 3, 1),
        ("jetty", "", 147, 30, 0, 1.1f), ("jetty", "", 146.5f, -70, 8, 1.1f),
        // the shore of the lake
        ("tent", "", -10, 166, 20, 1.2f), ("tent", "blue", -2, 170, -10, 1.2f), ("tent", "green", 8, 167, 30, 1.2f), ("tent", "", 16, 172, -30, 1.2f),
        ("lighthouse", "", 116, 182, 0, 1), ("cottage", "blue", 84, 158, 190, HouseScale), ("orchard", "cherry", 40, 132, 0, 1), ("field", "", -70, 124, 3, 1), ("field", "lavender", -98, 126, -3, 1),
    ];

    static void BuildCountry(SceneObject land, Random chance)
    {
        Put(land, "meadow", Vector3.Zero, castsShadow: false);
        var bridge = Put(land, "bridge", new(RiverX, 0, 0));
        Put(land, "windmill", new(168, 0, -50), -60, 1.3f, isRestless: true).GetPart("sails")?.Add<AutoRotate>(static sails => (sails.rotation, sails.speed) = (Vector3.UnitZ, 24));
        var roads = Put(land, "country_roads", Vector3.Zero, castsShadow: false);
        List<ModelView> taken = [roads, Put(land, "river", Vector3.Zero, castsShadow: false)];
        foreach (var road in (ReadOnlySpan<string>)["east", "north", "west", "south"])
        {
            var way = roads.Model.GetWay(road);
            var (end, before) = (way.At(1 - 31 / way.Length), way.At(1 - 35 / way.Length));
            taken.Add(Put(land, "tunnel", end, castsShadow: false));
            taken[^1].Object.LocalRotation = Maths.LookAlong(before - end);
        }
        foreach (var (model, skin, x, z, turn, scale) in country)
            taken.Add(Put(land, model, new(x, 0, z), turn, scale, skin, castsShadow: model != "field"));
        ModelView[] hills = [.. new[] { "north", "east", "south", "west" }.Select(side => Put(land, $"hills_{side}", Vector3.Zero, castsShadow: false))];
        PlantWoods(land, hills, taken, chance);
        foreach (var z in (ReadOnlySpan<int>)[-98, -88, -52, -44, -40, -18, 12, 18, 44, 66, 71, 76, 98, 122])
            Put(land, "reeds", new(149.5f, 0, z), chance.Next(-8, 8), 0.8f + chance.NextSingle() * 0.6f, castsShadow: false);
        foreach (var (x, z, turn) in (ReadOnlySpan<(float, float, float)>)[(130, -60, 20), (136, 62, -30), (70, 250, 50), (150, 270, 10), (10, 280, 80)])
            Put(land, "sail_boat", new(x, 0.1f, z), turn, isRestless: true).Object.Add<Drift>();
        Put(land, "balloon", new(152, 8, -112), isRestless: true).Object.Add<Drift>();
        BuildVisitors(new SceneObject("visitors", land), roads, bridge);
    }

    /// <summary>Woods cover the hills, single trees the meadows.</summary>
    static void PlantWoods(SceneObject land, ModelView[] hills, List<ModelView> taken, Random chance)
    {
        string[] trees = ["birch", "tree_round", "tree", "pine_tree"];
        for (var index = 0; index < 560; index++)
        {
            var place = new Vector3(chance.Next(-330, 400), 0, chance.Next(-330, 400));
            if (MathF.Abs(place.X) < 125 && MathF.Abs(place.Z) < 108 || taken.Any(view => HeightAt(view, place) > 0))
                continue;
            var height = hills.Max(hill => HeightAt(hill, place));
            if (height > 3)
                Put(land, height + chance.Next(20) > 30 ? "pine_wood" : "wood", place with { Y = height - 1 }, chance.Next(360), 1.2f + chance.NextSingle() * 1.2f, castsShadow: false);
            else
                Put(land, trees[index % trees.Length], place with { Y = height }, chance.Next(360), TreeScale + chance.NextSingle() * 0.8f);
        }
    }

    /// <summary>How high a model reaches at a place; 0 where it isn't.</summary>
    static float HeightAt(ModelView view, Vector3 place) => view.Meet(new Ray(place with { Y = 100 }, -Vector3.UnitY)) is { } way ? 100 - way : 0;
}
