namespace Vantor;

/// <summary>Builds the edge of the city: a row of trees, houses behind it, and the bank of the river.</summary>
public static partial class CityModelBuilder
{
    /// <summary>The distance in metres from the city's centre to its eastern and western edge.</summary>
    const float EdgeX = 99.5f;

    /// <summary>The distance in metres from the city's centre to its northern and southern edge.</summary>
    const float EdgeZ = 81.5f;

    static readonly (string Model, string Skin)[] outskirtsHouses =
    [
        ("cottage", ""), ("town_house", "sage"), ("cottage", "blue"), ("town_house", "sand"),
        ("cottage", "green"), ("corner_shop", "mint"), ("town_house", "rose"), ("greenhouse", ""),
    ];

    static void BuildOutskirts(SceneObject outskirts, Random random)
    {
        AddModel(outskirts, "town_rim", Vector3.Zero, castsShadow: false);
        PlantTreesAroundCity(outskirts, random);
        BuildOutskirtsHouses(outskirts);
        BuildAirstripAndPlayingFields(outskirts);
        BuildRiverBank(outskirts);
    }

    /// <summary>Adds a row of trees around the city. Leaves out the parking spots, because trees would hide the player's vehicles there.</summary>
    static void PlantTreesAroundCity(SceneObject outskirts, Random random)
    {
        const int metresBetweenTrees = 12;
        var treeCount = 0;

        // along the northern edge, and along the southern one, where the parking spots are
        for (var x = -96; x <= 96; x += metresBetweenTrees)
        {
            PlantTree(x, -EdgeZ);
            var isParkingSpot = x is > -60 and < 0;
            if (!isParkingSpot)
                PlantTree(x, EdgeZ);
        }

        // along the western edge, and along the southern half of the eastern one; the other half is the promenade at the river
        for (var z = -66; z <= 66; z += metresBetweenTrees)
        {
            PlantTree(-EdgeX, z);
            var isSouthernHalf = z > 0;
            if (isSouthernHalf)
                PlantTree(EdgeX, z);
        }

        void PlantTree(float x, float z)
        {
            treeCount++;
            var model = treeCount % 5 == 0 ? "blossom" : "tree_round";
            AddModel(outskirts, model, new(x, 0, z), angle: random.Next(360), scale: 1.25f + random.NextSingle() * 0.4f);
        }
    }

    /// <summary>Adds houses with gardens north, south and west of the city.</summary>
    static void BuildOutskirtsHouses(SceneObject outskirts)
    {
        ReadOnlySpan<(float X, float Z, float Angle)> places =
        [
            (-90, -92, 0), (-66, -92, 0), (-42, -92, 0), (78, -92, 0),
            (-90, 92, 180), (-66, 92, 180), (6, 92, 180), (34, 92, 180), (54, 92, 180),
            (-110, -54, 90), (-110, -30, 90), (-110, 30, 90), (-110, 54, 90),
        ];
        for (var index = 0; index < places.Length; index++)
        {
            var (x, z, angle) = places[index];
            var (model, skin) = outskirtsHouses[index % outskirtsHouses.Length];
            AddModel(outskirts, "village_plot", new(x, 0, z), angle, castsShadow: false);
            var house = AddModel(outskirts, model, new(x, 0.04f, z), angle, HouseScale, skin);
            AddChimneySmoke(house);
        }
    }

    static void BuildAirstripAndPlayingFields(SceneObject outskirts)
    {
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

        AddMooredBoat(outskirts, "sail_boat", skin: "", z: -62);
        AddMooredBoat(outskirts, "rowing_boat", skin: "blue", z: -48);
        AddMooredBoat(outskirts, "rowing_boat", skin: "", z: -41);
        AddMooredBoat(outskirts, "sail_boat", skin: "", z: -20);
    }

    static void AddMooredBoat(SceneObject outskirts, string model, string skin, float z)
    {
        var boat = AddModel(outskirts, model, new(111.5f, 0.1f, z), angle: 4, scale: 1.1f, skin, movesConstantly: true);
        boat.Object.Add<FloatingObjectAnimation>(static animation => animation.IsMoored = true);
    }
}
