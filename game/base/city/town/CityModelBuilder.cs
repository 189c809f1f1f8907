namespace Vantor;

/// <summary>Builds the 3D model of the city: its streets, houses, people and traffic, and the land around it.</summary>
public static partial class CityModelBuilder
{
    public const string SceneName = "Town";

    const float BlockSpacing = CityLayout.MetresBetweenBlockCentres, RoadWidth = 8, HouseScale = 1.22f, TreeScale = 1.5f, RiverX = 129;

    static readonly (string Model, string[] Skins)[] kerbObjects =
    [
        ("kerb_tub", ["", "yellow", "white", "red"]), ("kerb_tub", ["", "yellow", "white", "red"]), ("news_stand", ["", "yellow", "green"]),
        ("mailbox", [""]), ("bike_rack", [""]), ("chalk_board", [""]), ("bench", [""]),
    ];

    /// <summary>Returns the position of a block's centre. A block is a group of four lots between the streets.</summary>
    public static Vector3 GetBlockCentre(int column, int row) => new(GetColumnX(column), 0, GetRowZ(row));

    static float GetColumnX(int column) => (column - (CityLayout.ColumnCount - 1) / 2f) * BlockSpacing;

    static float GetRowZ(int row) => (row - (CityLayout.RowCount - 1) / 2f) * BlockSpacing;

    /// <summary>Builds an example of a city with a house on each lot, and returns its camera.</summary>
    public static CityCameraController BuildExampleCityWithCamera()
    {
        var town = new SceneObject("town");
        BuildCity(town, hasHouses: true);
        return CreateCamera(new(4, 0, 4));
    }

    /// <summary>Builds the city for a player. Its lots are empty, because the player's own buildings are added later.</summary>
    public static void BuildPlayerCity(SceneObject parent) => BuildCity(parent, hasHouses: false);

    static void BuildCity(SceneObject parent, bool hasHouses)
    {
        BuildLandscape(new SceneObject("country", parent), new Random(3));
        BuildStreets(new SceneObject("streets", parent));
        BuildOutskirts(new SceneObject("outskirts", parent), new Random(9));
        var random = new Random(7);
        for (var row = 0; row < CityLayout.RowCount; row++)
            for (var column = 0; column < CityLayout.ColumnCount; column++)
                BuildBlock(new SceneObject($"block {column + 1}-{row + 1}", parent) { LocalPosition = GetBlockCentre(column, row) },
                    CityLayout.GetBuildingCodesOfBlock(column, row), random, hasHouses);
        BuildTraffic(new SceneObject("traffic", parent));
        CityPeopleBuilder.BuildWalkers(new SceneObject("people", parent));
        Gull.AddFlock(new SceneObject("birds", parent));
    }

    /// <summary>Creates the camera with which the player looks at the city from above.</summary>
    public static CityCameraController CreateCamera(Vector3 startPosition)
    {
        var target = new SceneObject("camera target") { LocalPosition = startPosition };
        var eye = new SceneObject("camera", target).Add<CityCamera>();

        // let the camera also reach the parking spots for vehicles, which are outside the city's blocks
        var bounds = new Box3(new(GetColumnX(0), -1, GetRowZ(0) - BlockSpacing / 2), new(RiverX - 8, 1, GetRowZ(CityLayout.RowCount - 1) + BlockSpacing / 2));
        return target.Add<CityCameraController>(camera =>
        {
            camera.cameraTarget = target;
            camera.cameraZoomControl = eye;
            camera.mapBoundingBox = bounds;
        });
    }

    static ModelView AddModel(SceneObject parent, string model, Vector3 position,
        float angle = 0, float scale = 1, string skin = "", bool castsShadow = true, bool movesConstantly = false) =>
        new SceneObject(model, parent) { LocalPosition = position, LocalEulerAngles = new(0, angle, 0), LocalScale = new(scale) }
            .Add<ModelView>(view =>
            {
                view.ModelName = model;
                view.SkinName = skin;
                view.CastsShadow = castsShadow;
                view.MovesConstantly = movesConstantly;
            });

    static void BuildStreets(SceneObject streets)
    {
        AddModel(streets, "asphalt_town", Vector3.Zero, castsShadow: false);
        for (var row = 0; row <= CityLayout.RowCount; row++)
            for (var column = 0; column < CityLayout.ColumnCount; column++)
                AddModel(streets, "road_marks", new(GetColumnX(column), 0.02f, GetRowZ(0) + (row - 0.5f) * BlockSpacing), castsShadow: false);
        for (var row = 0; row < CityLayout.RowCount; row++)
            for (var column = 0; column <= CityLayout.ColumnCount; column++)
                AddModel(streets, "road_marks", new(GetColumnX(0) + (column - 0.5f) * BlockSpacing, 0.02f, GetRowZ(row)), 90, castsShadow: false);
        for (var row = 1; row < CityLayout.RowCount; row++)
            for (var column = 1; column < CityLayout.ColumnCount; column++)
                for (var side = (row + column) % 2; side < 4; side += 2)
                {
                    var fromCrossing = Vector3.Transform(new Vector3(0, 0, RoadWidth / 2 + 1.8f),
                        Quaternion.CreateFromAxisAngle(Vector3.UnitY, side * MathF.PI / 2));
                    AddModel(streets, "zebra",
                        new Vector3(GetColumnX(0) + (column - 0.5f) * BlockSpacing, 0.02f, GetRowZ(0) + (row - 0.5f) * BlockSpacing) + fromCrossing,
                        side * 90, castsShadow: false);
                }
    }

    static void BuildBlock(SceneObject block, string lots, Random random, bool hasHouses)
    {
        if (lots == "****")
        {
            BuildPark(block, random, hasHouses);
            return;
        }

        if (lots == "ffff")
        {
            BuildPlaza(block);
            return;
        }

        AddModel(block, "block", Vector3.Zero, castsShadow: false);
        for (var lot = 0; hasHouses && lot < 4; lot++)
        {
            var east = lot % 2;
            var south = lot / 2;
            var position = new Vector3(east * 13 - 6.5f, 0.26f, south * 13.4f - 6.7f);
            if (lots[lot] == 'M')
            {
                if (east == 0)
                    BuildHouse(block, "museum", "", new(0, 0.26f, -6.4f), 180, random);
                continue;
            }

            if (CityLayout.FindBuildingModel(lots[lot]) is var (model, skin))
                // turn the houses in the north, so that their doors face the street there
                BuildHouse(block, model, skin, position, south == 0 ? 180 : 0, random);
        }

        for (var index = 0; index < 3; index++)
        {
            // place slim trees at the edge of the road, where they touch neither houses nor people
            var x = random.Next(2) * 27.2f - 13.6f;
            var z = index * 9 - 9 + random.Next(2);
            var tree = random.Next(4) switch { 0 => "blossom", 1 => "tree_tall", _ => "tree" };

            // plant a bush here, because a tree at this place would hide a house when the camera is near
            if (index == 1 && x < 0)
                tree = "bush";
            AddModel(block, tree, new(x, 0.2f, z), random.Next(360), 1.1f + random.NextSingle() * 0.25f);
        }

        if (hasHouses)
        {
            AddModel(block, "tree_round", new(0.4f, 0.26f, random.Next(-3, 3)), random.Next(360), 0.9f);
            AddModel(block, "bush", new(-11, 0.26f, 0.6f), random.Next(360));
            AddModel(block, "bush", new(11, 0.26f, -0.6f), random.Next(360));
        }

        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(13.4f, 13.4f), (-13.4f, -13.4f)])
            AddModel(block, "lamp_post", new(x, 0.2f, z));
        AddKerbObjects(block);
        AddModel(block, random.Next(2) == 0 ? "hydrant" : "bin", new(3, 0.2f, 13.8f));
    }

    /// <summary>Adds small objects at the edge of the road, such as mailboxes and benches. Each block gets different ones.</summary>
    static void AddKerbObjects(SceneObject block)
    {
        var position = block.LocalPosition;
        var random = new Random((int)(position.X * 31 + position.Z));
        foreach (var (x, z, angle) in (ReadOnlySpan<(float, float, float)>)[(-8.6f, 13.7f, 0), (8.8f, 13.7f, 0),
            (-5.4f, -13.7f, 180), (6.2f, -13.7f, 180), (13.7f, 4.6f, 90), (-13.7f, 5.2f, -90)])
        {
            var (model, skins) = kerbObjects[random.Next(kerbObjects.Length)];
            AddModel(block, model, new(x, 0.2f, z), angle, 1.1f, skins[random.Next(skins.Length)]);
        }
        AddModel(block, "traffic_light", new(13.8f, 0.2f, -13.8f), 90);
        AddModel(block, "traffic_light", new(-13.8f, 0.2f, 13.8f), -90);
    }

    static void BuildHouse(SceneObject block, string model, string skin, Vector3 position, float angle, Random random)
    {
        var view = AddModel(block, model, position, angle, HouseScale, skin);
        MakeTappable(view.Object);
        if (random.Next(3) == 0)
            AddChimneySmoke(view);
    }

    /// <summary>Adds smoke to a house if its model has a chimney.</summary>
    internal static void AddChimneySmoke(ModelView house)
    {
        if (house.FindPoint("smoke") is { } smoke)
            new SceneObject("smoke", house.Object) { Position = smoke.Translation }.Add<ParticleEffect>();
    }

    static void MakeTappable(SceneObject building)
    {
        building.Layer = (int)LayerType.BUILDING;
        building.Add<BoxCollider>().FitToModels();
        building.Add<BouncingBuilding>();
    }

    static void BuildPark(SceneObject block, Random random, bool isComplete)
    {
        AddModel(block, "park", Vector3.Zero, castsShadow: false);
        string[] trees = ["tree", "tree_round", "birch", "blossom", "pine_tree"];
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-10, -10), (-6, -9), (-10.5f, -5), (10, -10),
            (10.5f, 9.5f), (6, 10.5f), (-9.5f, 9), (-5.5f, 5.5f), (-10.5f, 5), (11, 4.5f), (3, -11)])
            if (isComplete || z < 0)
                AddModel(block, trees[random.Next(trees.Length)], new(x, 0.28f, z), random.Next(360), 1 + random.NextSingle() * 0.5f);
        AddModel(block, "rock", new(10.6f, 0.3f, -2.4f), 40, 0.9f);

        // in a player's city, leave the second half of the park empty for the statues of the collections
        if (!isComplete)
            return;

        AddModel(block, "bench", new(-4, 0.28f, 2.4f), 180);
        AddModel(block, "bench", new(5, 0.28f, 3.4f), 160);
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-3, -8), (-7, -3.5f), (7.5f, 6.5f), (-8, 7)])
            AddModel(block, "flowers", new(x, 0.28f, z), random.Next(360), 1.6f);
    }

    static void BuildPlaza(SceneObject block)
    {
        AddModel(block, "plaza", Vector3.Zero, castsShadow: false);
        var tower = AddModel(block, "clock_tower", new(8.6f, 0.2f, -8.6f));
        MakeTappable(tower.Object);
        MovingPartAnimator.AddToModel(tower);
        var fountain = AddModel(block, "fountain", new(5, 0.24f, 4.5f));
        new SceneObject("spray", fountain.Object) { LocalPosition = new(0, 2.9f, 0) }.Add<ParticleEffect>(static water => water.Style = ParticleStyle.Spray);
        foreach (var (x, z, angle) in (ReadOnlySpan<(float, float, float)>)[(5, 9.8f, 180), (10.2f, 4.5f, -90), (-0.6f, 4.5f, 90)])
            AddModel(block, "bench", new(x, 0.24f, z), angle);
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-11, 10.5f), (-6.5f, 10.5f), (-11, -10.5f), (-6.5f, -10.5f), (-2, -10.5f), (-11, 6)])
        {
            AddModel(block, "planter", new(x, 0.24f, z));
            AddModel(block, "blossom", new(x, 0.7f, z), x * 40, 0.85f);
        }
        string[] cloths = ["", "teal", "yellow"];
        ReadOnlySpan<(float X, float Z, float Turn)> tables = [(-10, -5.5f, 60), (-5.6f, -6, 190), (-9.6f, -1, 70), (-5, -1.8f, 210), (-0.8f, -5.6f, -25)];
        for (var index = 0; index < tables.Length; index++)
            AddModel(block, "cafe_table", new(tables[index].X, 0.24f, tables[index].Z), tables[index].Turn, 1.15f, cloths[index % cloths.Length]);
        CityPeopleBuilder.BuildPeopleOnSquare(block, tables);
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-4, 5.4f), (-4.9f, 6.1f), (-3.4f, 6.6f), (-5.6f, 4.8f), (2.2f, -2), (3.1f, -1.4f)])
            AddModel(block, "pigeon", new(x, 0.22f, z), x * 70, 1.3f, movesConstantly: true).Object.Add<Pigeon>();
        AddModel(block, "bus_stop", new(1, 0.2f, 11.2f), scale: 1.1f);
        AddModel(block, "lamp_post", new(-1.6f, 0.24f, 1), scale: 1.3f);
        AddModel(block, "lamp_post", new(11.6f, 0.24f, 10.8f), scale: 1.3f);
    }

    static void BuildTraffic(SceneObject traffic)
    {
        var random = new Random(11);
        (string Model, string Skin)[] cars = [("car", ""), ("car", "blue"), ("van", ""), ("car", "yellow"), ("bus", ""),
            ("car", "green"), ("van", "mail"), ("car", "white"), ("truck", "blue"), ("cyclist", ""), ("cyclist", "blue")];
        var next = 0;
        foreach (var (column, row, columns, rows) in (ReadOnlySpan<(int, int, int, int)>)[(0, 0, 2, 1),
            (2, 0, 1, 2), (3, 0, 2, 2), (0, 1, 2, 1), (0, 2, 1, 2), (1, 2, 2, 1), (1, 3, 2, 1), (3, 2, 2, 2)])
            for (var index = 0; index < columns + rows - 1; index++)
            {
                var (model, skin) = cars[next++ % cars.Length];
                var halfSize = new Vector2(columns * BlockSpacing - RoadWidth / 2, rows * BlockSpacing - RoadWidth / 2) / 2;
                var centre = new Vector2(GetColumnX(column) + (columns - 1) * BlockSpacing / 2, GetRowZ(row) + (rows - 1) * BlockSpacing / 2);
                var view = AddModel(traffic, model, new(0, 0.02f, 0), scale: model == "cyclist" ? 1.15f : 1, skin: skin, movesConstantly: true);

                // each car drives clockwise around its blocks and only turns right, so that the paths of cars never cross
                view.Object.Add<CityBlockPathMover>(car =>
                {
                    car.MovedModel = view;
                    car.IsVehicle = true;
                    car.PathCentre = centre;
                    car.HalfPathSize = halfSize;
                    car.CoveredPathFraction = index / (float)(columns + rows - 1) + random.NextSingle() * 0.1f;
                    car.MetresPerSecond = 6.5f;
                });
            }
    }
}
