namespace Vantor;

/// <summary>The sunny model town by the river: streets, houses, traffic and the hills around it.</summary>
public static partial class Town
{
    public const string SceneName = "Town";

    const float Pitch = TownLayout.Pitch, Road = 8, HouseScale = 1.22f, TreeScale = 1.5f, RiverX = 129;

    static readonly (string Model, string[] Skins)[] kerbThings =
    [
        ("kerb_tub", ["", "yellow", "white", "red"]), ("kerb_tub", ["", "yellow", "white", "red"]), ("news_stand", ["", "yellow", "green"]),
        ("mailbox", [""]), ("bike_rack", [""]), ("chalk_board", [""]), ("bench", [""]),
    ];

    /// <summary>The middle of a block.</summary>
    public static Vector3 PlaceOfBlock(int column, int row) => new(Column(column), 0, Row(row));

    static float Column(int column) => (column - (TownLayout.Columns - 1) / 2f) * Pitch;

    static float Row(int row) => (row - (TownLayout.Rows - 1) / 2f) * Pitch;

    /// <summary>Builds the town with houses on all its lots, and the camera that looks at it.</summary>
    public static CityCameraController Build()
    {
        var town = new SceneObject("town");
        BuildAround(town, hasHouses: true);
        return BuildCamera(new(4, 0, 4));
    }

    /// <summary>Builds the town but for what stands on its lots.</summary>
    public static void BuildLand(SceneObject town) => BuildAround(town, hasHouses: false);

    static void BuildAround(SceneObject town, bool hasHouses)
    {
        BuildCountry(new SceneObject("country", town), new Random(3));
        BuildStreets(new SceneObject("streets", town));
        BuildOutskirts(new SceneObject("outskirts", town), new Random(9));
        var chance = new Random(7);
        for (var row = 0; row < TownLayout.Rows; row++)
            for (var column = 0; column < TownLayout.Columns; column++)
                BuildBlock(new SceneObject($"block {column + 1}-{row + 1}", town) { LocalPosition = PlaceOfBlock(column, row) }, TownLayout.BlockAt(column, row), chance, hasHouses);
        BuildTraffic(new SceneObject("traffic", town));
        TownPeople.Build(new SceneObject("people", town));
        Flock.Build(new SceneObject("birds", town));
    }

    /// <summary>The camera over the town, looking at a place of it.</summary>
    public static CityCameraController BuildCamera(Vector3 start)
    {
        var target = new SceneObject("camera target") { LocalPosition = start };
        var eye = new SceneObject("camera", target).Add<TownCamera>();
        // as far as the vehicles stand that the player shows: on the meadow, at the pier and before the town
        var bounds = new Box3(new(Column(0), -1, Row(0) - Pitch / 2), new(RiverX - 8, 1, Row(TownLayout.Rows - 1) + Pitch / 2));
        return target.Add<CityCameraController>(camera =>
        {
            camera.cameraTarget = target;
            camera.cameraZoomControl = eye;
            camera.mapBoundingBox = bounds;
        });
    }

    static ModelView Put(SceneObject parent, string model, Vector3 at, float turn = 0, float scale = 1, string skin = "", bool castsShadow = true, bool isRestless = false) =>
        new SceneObject(model, parent) { LocalPosition = at, LocalAngles = new(0, turn, 0), LocalScale = new(scale) }
            .Add<ModelView>(view =>
            {
                view.ModelName = model;
                view.Skin = skin;
                view.CastsShadow = castsShadow;
                view.IsRestless = isRestless;
            });

    static void BuildStreets(SceneObject streets)
    {
        Put(streets, "asphalt_town", Vector3.Zero, castsShadow: false);
        for (var row = 0; row <= TownLayout.Rows; row++)
            for (var column = 0; column < TownLayout.Columns; column++)
                Put(streets, "road_marks", new(Column(column), 0.02f, Row(0) + (row - 0.5f) * Pitch), castsShadow: false);
        for (var row = 0; row < TownLayout.Rows; row++)
            for (var column = 0; column <= TownLayout.Columns; column++)
                Put(streets, "road_marks", new(Column(0) + (column - 0.5f) * Pitch, 0.02f, Row(row)), 90, castsShadow: false);
        for (var row = 1; row < TownLayout.Rows; row++)
            for (var column = 1; column < TownLayout.Columns; column++)
                for (var side = (row + column) % 2; side < 4; side += 2)
                {
                    var out_ = Vector3.Transform(new Vector3(0, 0, Road / 2 + 1.8f), Quaternion.CreateFromAxisAngle(Vector3.UnitY, side * MathF.PI / 2));
                    Put(streets, "zebra", new Vector3(Column(0) + (column - 0.5f) * Pitch, 0.02f, Row(0) + (row - 0.5f) * Pitch) + out_, side * 90, castsShadow: false);
                }
    }

    static void BuildBlock(SceneObject block, string lots, Random chance, bool hasHouses)
    {
        if (lots == "****")
        {
            BuildPark(block, chance, hasHouses);
            return;
        }
        if (lots == "ffff")
        {
            BuildPlaza(block);
            return;
        }
        Put(block, "block", Vector3.Zero, castsShadow: false);
        for (var lot = 0; hasHouses && lot < 4; lot++)
        {
            var (east, south) = (lot % 2, lot / 2);
            // fronts look at the street that runs north or south of the block
            var place = new Vector3(east * 13 - 6.5f, 0.26f, south * 13.4f - 6.7f);
            if (lots[lot] == 'M')
            {
                if (east == 0)
                    BuildHouse(block, "museum", "", new(0, 0.26f, -6.4f), 180, chance);
                continue;
            }
            if (TownLayout.Building(lots[lot]) is var (model, skin))
                BuildHouse(block, model, skin, place, south == 0 ? 180 : 0, chance);
        }
        for (var index = 0; index < 3; index++)
        {
            // slender ones at the kerb: neither houses nor passers-by touch them
            var (x, z) = (chance.Next(2) * 27.2f - 13.6f, index * 9 - 9 + chance.Next(2));
            var tree = chance.Next(4) switch { 0 => "blossom", 1 => "tree_tall", _ => "tree" };
            // close-ups of the north-western house look past here
            if (index == 1 && x < 0)
                tree = "bush";
            Put(block, tree, new(x, 0.2f, z), chance.Next(360), 1.1f + chance.NextSingle() * 0.25f);
        }
        if (hasHouses)
        {
            Put(block, "tree_round", new(0.4f, 0.26f, chance.Next(-3, 3)), chance.Next(360), 0.9f);
            Put(block, "bush", new(-11, 0.26f, 0.6f), chance.Next(360));
            Put(block, "bush", new(11, 0.26f, -0.6f), chance.Next(360));
        }
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(13.4f, 13.4f), (-13.4f, -13.4f)])
            Put(block, "lamp_post", new(x, 0.2f, z));
        FurnishKerb(block);
        Put(block, chance.Next(2) == 0 ? "hydrant" : "bin", new(3, 0.2f, 13.8f));
    }

    /// <summary>Small things between pavement and street, so that no two blocks look alike.</summary>
    static void FurnishKerb(SceneObject block)
    {
        var place = block.LocalPosition;
        var chance = new Random((int)(place.X * 31 + place.Z));
        foreach (var (x, z, turn) in (ReadOnlySpan<(float, float, float)>)[(-8.6f, 13.7f, 0), (8.8f, 13.7f, 0), (-5.4f, -13.7f, 180), (6.2f, -13.7f, 180), (13.7f, 4.6f, 90), (-13.7f, 5.2f, -90)])
        {
            var (model, skins) = kerbThings[chance.Next(kerbThings.Length)];
            Put(block, model, new(x, 0.2f, z), turn, 1.1f, skins[chance.Next(skins.Length)]);
        }
        Put(block, "traffic_light", new(13.8f, 0.2f, -13.8f), 90);
        Put(block, "traffic_light", new(-13.8f, 0.2f, 13.8f), -90);
    }

    static void BuildHouse(SceneObject block, string model, string skin, Vector3 place, float turn, Random chance)
    {
        var view = Put(block, model, place, turn, HouseScale, skin);
        MakeTappable(view.Object);
        if (chance.Next(3) == 0)
            AddSmoke(view);
    }

    /// <summary>Smoke rises from the chimney of a house that has one.</summary>
    internal static void AddSmoke(ModelView house)
    {
        if (house.GetPoint("smoke") is { } smoke)
            new SceneObject("smoke", house.Object) { Position = smoke.Translation }.Add<Particles>();
    }

    static void MakeTappable(SceneObject building)
    {
        building.Layer = (int)LayerType.BUILDING;
        building.Add<BoxCollider>().FitToModels();
        building.Add<TownHouse>();
    }

    static void BuildPark(SceneObject block, Random chance, bool isWhole)
    {
        Put(block, "park", Vector3.Zero, castsShadow: false);
        string[] trees = ["tree", "tree_round", "birch", "blossom", "pine_tree"];
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-10, -10), (-6, -9), (-10.5f, -5), (10, -10), (10.5f, 9.5f), (6, 10.5f), (-9.5f, 9), (-5.5f, 5.5f), (-10.5f, 5), (11, 4.5f), (3, -11)])
            if (isWhole || z < 0)
                Put(block, trees[chance.Next(trees.Length)], new(x, 0.28f, z), chance.Next(360), 1 + chance.NextSingle() * 0.5f);
        Put(block, "rock", new(10.6f, 0.3f, -2.4f), 40, 0.9f);
        // the monuments of the player's collections take the other half
        if (!isWhole)
            return;
        Put(block, "bench", new(-4, 0.28f, 2.4f), 180);
        Put(block, "bench", new(5, 0.28f, 3.4f), 160);
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-3, -8), (-7, -3.5f), (7.5f, 6.5f), (-8, 7)])
            Put(block, "flowers", new(x, 0.28f, z), chance.Next(360), 1.6f);
    }

    static void BuildPlaza(SceneObject block)
    {
        Put(block, "plaza", Vector3.Zero, castsShadow: false);
        var tower = Put(block, "clock_tower", new(8.6f, 0.2f, -8.6f));
        MakeTappable(tower.Object);
        LivingBuilding.Wake(tower);
        var fountain = Put(block, "fountain", new(5, 0.24f, 4.5f));
        new SceneObject("spray", fountain.Object) { LocalPosition = new(0, 2.9f, 0) }.Add<Particles>(static water => water.Style = ParticleStyle.Spray);
        foreach (var (x, z, turn) in (ReadOnlySpan<(float, float, float)>)[(5, 9.8f, 180), (10.2f, 4.5f, -90), (-0.6f, 4.5f, 90)])
            Put(block, "bench", new(x, 0.24f, z), turn);
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-11, 10.5f), (-6.5f, 10.5f), (-11, -10.5f), (-6.5f, -10.5f), (-2, -10.5f), (-11, 6)])
        {
            Put(block, "planter", new(x, 0.24f, z));
            Put(block, "blossom", new(x, 0.7f, z), x * 40, 0.85f);
        }
        string[] cloths = ["", "teal", "yellow"];
        ReadOnlySpan<(float X, float Z, float Turn)> tables = [(-10, -5.5f, 60), (-5.6f, -6, 190), (-9.6f, -1, 70), (-5, -1.8f, 210), (-0.8f, -5.6f, -25)];
        for (var index = 0; index < tables.Length; index++)
            Put(block, "cafe_table", new(tables[index].X, 0.24f, tables[index].Z), tables[index].Turn, 1.15f, cloths[index % cloths.Length]);
        TownPeople.BuildPlaza(block, tables);
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-4, 5.4f), (-4.9f, 6.1f), (-3.4f, 6.6f), (-5.6f, 4.8f), (2.2f, -2), (3.1f, -1.4f)])
            Put(block, "pigeon", new(x, 0.22f, z), x * 70, 1.3f, isRestless: true).Object.Add<Pigeon>();
        Put(block, "bus_stop", new(1, 0.2f, 11.2f), scale: 1.1f);
        Put(block, "lamp_post", new(-1.6f, 0.24f, 1), scale: 1.3f);
        Put(block, "lamp_post", new(11.6f, 0.24f, 10.8f), scale: 1.3f);
    }

    static void BuildTraffic(SceneObject traffic)
    {
        // each car circles some blocks of its own, always turning right, so that no two ways cross
        var chance = new Random(11);
        (string Model, string Skin)[] cars = [("car", ""), ("car", "blue"), ("van", ""), ("car", "yellow"), ("bus", ""), ("car", "green"), ("van", "mail"), ("car", "white"), ("truck", "blue"), ("cyclist", ""), ("cyclist", "blue")];
        var next = 0;
        foreach (var (column, row, columns, rows) in (ReadOnlySpan<(int, int, int, int)>)[(0, 0, 2, 1), (2, 0, 1, 2), (3, 0, 2, 2), (0, 1, 2, 1), (0, 2, 1, 2), (1, 2, 2, 1), (1, 3, 2, 1), (3, 2, 2, 2)])
            for (var index = 0; index < columns + rows - 1; index++)
            {
                var (model, skin) = cars[next++ % cars.Length];
                var reach = new Vector2(columns * Pitch - Road / 2, rows * Pitch - Road / 2) / 2;
                var centre = new Vector2(Column(column) + (columns - 1) * Pitch / 2, Row(row) + (rows - 1) * Pitch / 2);
                var view = Put(traffic, model, new(0, 0.02f, 0), scale: model == "cyclist" ? 1.15f : 1, skin: skin, isRestless: true);
                view.Object.Add<BlockLoop>(car =>
                {
                    car.Walker = view;
                    car.IsOnRoad = true;
                    car.Centre = centre;
                    car.Reach = reach;
                    car.Way = index / (float)(columns + rows - 1) + chance.NextSingle() * 0.1f;
                    car.Speed = 6.5f;
                });
            }
    }
}
