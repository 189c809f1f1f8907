using System.Numerics;
using Engine;

namespace Vantor;

/// <summary>The edge of the town: trees along the last street, a village behind it, and the bank of the river.</summary>
public static partial class Town
{
    /// <summary>Half the size of what belongs to the town, its outskirts included.</summary>
    const float EdgeX = 98.5f, EdgeZ = 80.5f;

    static readonly (string Model, string Skin)[] villageHouses =
        [("cottage", ""), ("town_house", "sage"), ("cottage", "blue"), ("town_house", "sand"), ("cottage", "green"), ("corner_shop", "mint"), ("town_house", "rose"), ("greenhouse", "")];

    static void BuildOutskirts(SceneObject outskirts, Random chance)
    {
        Put(outskirts, "town_rim", Vector3.Zero, castsShadow: false);
        PlantAvenue(outskirts, chance);
        BuildVillage(outskirts, chance);
        BuildBank(outskirts, chance);
    }

    static void PlantAvenue(SceneObject outskirts, Random chance)
    {
        var index = 0;
        for (var x = -EdgeX; x <= EdgeX; x += 11)
            foreach (var side in (ReadOnlySpan<float>)[-EdgeZ, EdgeZ])
                Plant(new(x, 0.15f, side));
        for (var z = -EdgeZ + 11; z < EdgeZ - 5; z += 11)
            foreach (var side in (ReadOnlySpan<float>)[-EdgeX, EdgeX])
                if (side < 0 || MathF.Abs(z) > 7)
                    Plant(new(side, 0.15f, z));

        void Plant(Vector3 place) => Put(outskirts, index++ % 5 == 4 ? "blossom" : "tree_round", place, chance.Next(360), 1.25f + chance.NextSingle() * 0.4f);
    }

    static void BuildVillage(SceneObject outskirts, Random chance)
    {
        var next = 0;
        foreach (var (x, z, turn) in (ReadOnlySpan<(float, float, float)>)[
            (-88, -93, 4), (-70, -95, -6), (-4, -94, 3), (8, -110, -12), (56, -94, -4), (74, -97, 6), (92, -92, -8),
            (-90, 95, 176), (-72, 93, 184), (-50, 96, 178), (10, 94, 180), (26, 97, 186), (80, 94, 174),
            (-113, -70, 86), (-114, 14, 94), (-112, 66, 88)])
        {
            var (model, skin) = villageHouses[next++ % villageHouses.Length];
            Put(outskirts, "village_plot", new(x, 0, z), turn, castsShadow: false);
            Put(outskirts, model, new(x, 0.04f, z), turn, HouseScale, skin);
        }
        Put(outskirts, "playing_field", new(-28, 0, -96), castsShadow: false);
        Put(outskirts, "playing_field", new(52, 0, 97), 4, castsShadow: false);
    }

    /// <summary>Piers and benches by the water.</summary>
    static void BuildBank(SceneObject outskirts, Random chance)
    {
        foreach (var z in (ReadOnlySpan<float>)[-52, 46])
        {
            Put(outskirts, "pier", new(110, 0, z), chance.Next(-4, 4));
            Put(outskirts, "sail_boat", new(111.5f, 0.1f, z - 3.6f), 84, isRestless: true).Object.Add<Drift>(static boat => boat.IsMoored = true);
        }
        for (var z = -66; z <= 66; z += 12)
            if (MathF.Abs(z) > 8)
                Put(outskirts, z % 24 == 6 ? "lamp_post" : "bench", new(103.4f, 0.02f, z), 90, 1.2f);
    }
}
