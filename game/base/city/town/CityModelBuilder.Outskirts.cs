namespace Vantor;

/// <summary>Builds the edge of the city: a row of trees, houses behind it, and the bank of the river.</summary>
public static partial class CityModelBuilder
{
    /// <summary>The distance in metres from the city's centre to its eastern and western edge.</summary>
    const float EdgeX = 99.5f;

    /// <summary>The distance in metres from the city's centre to its northern and southern edge.</summary>
    const float EdgeZ = 81.5f;

    static readonly (string Model, string Skin)[] villageHouses =
        [("cottage", ""), ("town_house", "sage"), ("cottage", "blue"), ("town_house", "sand"),
            ("cottage", "green"), ("corner_shop", "mint"), ("town_house", "rose"), ("greenhouse", "")];

    static void BuildOutskirts(SceneObject outskirts, Random random)
    {
        AddModel(outskirts, "town_rim", Vector3.Zero, castsShadow: false);
        PlantTreesAroundCity(outskirts, random);
        BuildVillage(outskirts);
        BuildRiverBank(outskirts);
    }

    /// <summary>Adds a row of trees around the city. Leaves out the parking spots, because trees would hide the player's vehicles there.</summary>
    static void PlantTreesAroundCity(SceneObject outskirts, Random random)
    {
        var index = 0;
        for (var x = -96; x <= 96; x += 12)
            foreach (var side in (ReadOnlySpan<float>)[-EdgeZ, EdgeZ])
                if (side < 0 || x is <= -60 or >= 0)
                    Plant(new(x, 0, side));
        for (var z = -66; z <= 66; z += 12)
        {
            Plant(new(-EdgeX, 0, z));
            // plant trees only where z is positive, because the river promenade lies along the other half of this edge
            if (z > 0)
                Plant(new(EdgeX, 0, z));
        }

        void Plant(Vector3 place) =>
            AddModel(outskirts, index++ % 5 == 4 ? "blossom" : "tree_round", place, random.Next(360), 1.25f + random.NextSingle() * 0.4f);
    }

    /// <summary>Adds houses with gardens around the city, and also an airstrip and playing fields.</summary>
    static void BuildVillage(SceneObject outskirts)
    {
        var houseIndex = 0;
        foreach (var (x, z, angle) in (ReadOnlySpan<(float, float, float)>)[
            (-90, -92, 0), (-66, -92, 0), (-42, -92, 0), (78, -92, 0),
            (-90, 92, 180), (-66, 92, 180), (6, 92, 180), (34, 92, 180), (54, 92, 180),
            (-110, -54, 90), (-110, -30, 90), (-110, 30, 90), (-110, 54, 90)])
        {
            var (model, skin) = villageHouses[houseIndex++ % villageHouses.Length];
            AddModel(outskirts, "village_plot", new(x, 0, z), angle, castsShadow: false);
            AddChimneySmoke(AddModel(outskirts, model, new(x, 0.04f, z), angle, HouseScale, skin));
        }
        AddModel(outskirts, "airstrip", new(41, 0, -104));
        AddModel(outskirts, "playing_field", new(2, 0, -92), castsShadow: false);
        AddModel(outskirts, "playing_field", new(82, 0, 92), castsShadow: false);
    }

    /// <summary>Adds the promenade at the river, a beach and a pier with boats.</summary>
    static void BuildRiverBank(SceneObject outskirts)
    {
        for (var z = -64.5f; z < 0; z += 17)
            AddModel(outskirts, "promenade", new(105, 0, z));
        AddModel(outskirts, "beach", new(107, 0, 42));
        AddModel(outskirts, "pier", new(112, 0, 46.5f));
        foreach (var (model, skin, z) in (ReadOnlySpan<(string, string, float)>)[("sail_boat", "", -62),
            ("rowing_boat", "blue", -48), ("rowing_boat", "", -41), ("sail_boat", "", -20)])
            AddModel(outskirts, model, new(111.5f, 0.1f, z), 4, 1.1f, skin, movesConstantly: true)
                .Object.Add<FloatingObjectAnimation>(static boat => boat.IsMoored = true);
    }
}
