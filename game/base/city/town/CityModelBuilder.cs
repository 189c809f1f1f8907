namespace Vantor;

/// <summary>Builds the 3D model of the city: its streets, houses, people and traffic, and the land around it.</summary>
public static partial class CityModelBuilder
{
    public const string SceneName = "Town";

    const float BlockSpacing = CityLayout.MetresBetweenBlockCentres, RoadWidth = 8, HouseScale = 1.22f, TreeScale = 1.5f, RiverX = 129;

    /// <summary>Small objects at the edge of the road. A model that is listed twice is chosen twice as often.</summary>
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

    /// <param name="hasHouses">False leaves all lots empty.</param>
    static void BuildCity(SceneObject parent, bool hasHouses)
    {
        // the random numbers have fixed start values, so that the city always looks the same
        BuildLandscape(new SceneObject("country", parent), new Random(3));
        BuildStreets(new SceneObject("streets", parent));
        BuildOutskirts(new SceneObject("outskirts", parent), new Random(9));
        BuildBlocks(parent, hasHouses);
        BuildTraffic(new SceneObject("traffic", parent));
        CityPeopleBuilder.BuildWalkers(new SceneObject("people", parent));
        Gull.AddFlock(new SceneObject("birds", parent));
    }

    static void BuildBlocks(SceneObject parent, bool hasHouses)
    {
        // a fixed start value, so that the blocks always look the same
        var random = new Random(7);
        for (var row = 0; row < CityLayout.RowCount; row++)
            for (var column = 0; column < CityLayout.ColumnCount; column++)
            {
                var block = new SceneObject($"block {column + 1}-{row + 1}", parent) { LocalPosition = GetBlockCentre(column, row) };
                BuildBlock(block, CityLayout.GetBuildingCodesOfBlock(column, row), random, hasHouses);
            }
    }

    /// <summary>Creates the camera with which the player looks at the city from above.</summary>
    public static CityCameraController CreateCamera(Vector3 startPosition)
    {
        var target = new SceneObject("camera target") { LocalPosition = startPosition };
        var camera = new SceneObject("camera", target).Add<CityCamera>();

        // the point at which the camera looks stays in this area, which reaches from the western blocks to the parked boats in the east
        const float parkedBoatsX = RiverX - 8;
        var northWest = new Vector3(GetColumnX(0), -1, GetRowZ(0) - BlockSpacing / 2);
        var southEast = new Vector3(parkedBoatsX, 1, GetRowZ(CityLayout.RowCount - 1) + BlockSpacing / 2);
        var reachableArea = new Box3(northWest, southEast);
        return target.Add<CityCameraController>(controller =>
        {
            controller.cameraTarget = target;
            controller.cameraZoomControl = camera;
            controller.mapBoundingBox = reachableArea;
        });
    }

    /// <param name="angle">The rotation around the vertical axis, in degrees.</param>
    /// <param name="movesConstantly">Whether the model moves in each frame, so that its shadow must be drawn again each time.</param>
    static ModelView AddModel(SceneObject parent, string model, Vector3 position,
        float angle = 0, float scale = 1, string skin = "", bool castsShadow = true, bool movesConstantly = false)
    {
        var modelObject = new SceneObject(model, parent)
        {
            LocalPosition = position,
            LocalEulerAngles = new(0, angle, 0),
            LocalScale = new(scale),
        };
        return modelObject.Add<ModelView>(view =>
        {
            view.ModelName = model;
            view.SkinName = skin;
            view.CastsShadow = castsShadow;
            view.MovesConstantly = movesConstantly;
        });
    }

    /// <summary>Adds the asphalt, the marks in the middle of each street, and the zebra crossings.</summary>
    static void BuildStreets(SceneObject streets)
    {
        AddModel(streets, "asphalt_town", Vector3.Zero, castsShadow: false);

        // streets from west to east
        for (var row = 0; row <= CityLayout.RowCount; row++)
            for (var column = 0; column < CityLayout.ColumnCount; column++)
                AddModel(streets, "road_marks", new(GetColumnX(column), 0.02f, GetCrossingZ(row)), castsShadow: false);

        // streets from north to south
        for (var row = 0; row < CityLayout.RowCount; row++)
            for (var column = 0; column <= CityLayout.ColumnCount; column++)
                AddModel(streets, "road_marks", new(GetCrossingX(column), 0.02f, GetRowZ(row)), angle: 90, castsShadow: false);

        for (var row = 1; row < CityLayout.RowCount; row++)
            for (var column = 1; column < CityLayout.ColumnCount; column++)
                AddZebraCrossings(streets, column, row);
    }

    /// <summary>Returns the position of the street west of a column of blocks.</summary>
    static float GetCrossingX(int column) => GetColumnX(0) + (column - 0.5f) * BlockSpacing;

    /// <summary>Returns the position of the street north of a row of blocks.</summary>
    static float GetCrossingZ(int row) => GetRowZ(0) + (row - 0.5f) * BlockSpacing;

    /// <summary>Adds zebra crossings to two opposite arms of a crossroads. At the next crossroads, the other two arms have them.</summary>
    static void AddZebraCrossings(SceneObject streets, int column, int row)
    {
        var crossroads = new Vector3(GetCrossingX(column), 0.02f, GetCrossingZ(row));

        // the arms are numbered from 0 to 3, so two opposite ones are 0 and 2, or 1 and 3
        var firstArm = (row + column) % 2;
        for (var arm = firstArm; arm < 4; arm += 2)
        {
            var armRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, arm * MathF.PI / 2);
            var fromCrossroads = Vector3.Transform(new Vector3(0, 0, RoadWidth / 2 + 1.8f), armRotation);
            AddModel(streets, "zebra", crossroads + fromCrossroads, angle: arm * 90, castsShadow: false);
        }
    }

    /// <summary>Builds the pavement of a block and everything on it.</summary>
    /// <param name="buildingCodes">A letter for each lot, which says what stands there; see <see cref="CityLayout"/>.</param>
    static void BuildBlock(SceneObject block, string buildingCodes, Random random, bool hasHouses)
    {
        if (buildingCodes == CityLayout.Park)
        {
            BuildPark(block, random, isComplete: hasHouses);
            return;
        }

        if (buildingCodes == CityLayout.Square)
        {
            BuildSquare(block);
            return;
        }

        AddModel(block, "block", Vector3.Zero, castsShadow: false);
        if (hasHouses)
            BuildHouses(block, buildingCodes, random);
        PlantStreetTrees(block, random);
        if (hasHouses)
            PlantGardens(block, random);

        AddModel(block, "lamp_post", new(13.4f, 0.2f, 13.4f));
        AddModel(block, "lamp_post", new(-13.4f, 0.2f, -13.4f));
        AddKerbObjects(block);
        AddModel(block, random.Next(2) == 0 ? "hydrant" : "bin", new(3, 0.2f, 13.8f));
    }

    /// <summary>Builds the houses on the four lots of a block.</summary>
    static void BuildHouses(SceneObject block, string buildingCodes, Random random)
    {
        // the doors face the street north or south of the block
        const float doorToSouth = 0, doorToNorth = 180;
        for (var lot = 0; lot < 4; lot++)
        {
            // the lots are in the north-west, north-east, south-west and south-east
            var isEast = lot % 2 == 1;
            var isSouth = lot / 2 == 1;
            var buildingCode = buildingCodes[lot];
            if (buildingCode == CityLayout.Museum)
            {
                // the museum covers both lots in the north, so it is built only once
                if (!isEast)
                    BuildHouse(block, "museum", skin: "", new(0, 0.26f, -6.4f), doorToNorth, random);
                continue;
            }

            var position = new Vector3(isEast ? 6.5f : -6.5f, 0.26f, isSouth ? 6.7f : -6.7f);
            var angle = isSouth ? doorToSouth : doorToNorth;
            if (CityLayout.FindBuildingModel(buildingCode) is { } house)
                BuildHouse(block, house.Model, house.Skin, position, angle, random);
        }
    }

    /// <summary>Adds slim trees at the edge of the road, where they touch neither houses nor people.</summary>
    static void PlantStreetTrees(SceneObject block, Random random)
    {
        // three trees from north to south, each at the west or east side of the block
        const int metresBetweenTrees = 9;
        const float distanceFromCentre = 13.6f;
        for (var index = 0; index < 3; index++)
        {
            var isWest = random.Next(2) == 0;
            var x = isWest ? -distanceFromCentre : distanceFromCentre;

            // the second tree stands near the middle of its side
            var z = (index - 1) * metresBetweenTrees + random.Next(2);

            var tree = random.Next(4) switch { 0 => "street_blossom", 1 => "street_tree_tall", _ => "street_tree" };
            var angle = random.Next(360);
            var scale = 1.1f + random.NextSingle() * 0.25f;

            // a tree at this place would hide a house when the camera is near, and be in the way of the porter at the storage
            var isMiddleOfWestSide = isWest && index == 1;
            if (!isMiddleOfWestSide)
                AddModel(block, tree, new(x, 0.2f, z), angle, scale);
        }
    }

    /// <summary>Adds a tree and bushes between the houses.</summary>
    static void PlantGardens(SceneObject block, Random random)
    {
        AddModel(block, "tree_round", new(0.4f, 0.26f, random.Next(-3, 3)), random.Next(360), 0.9f);
        AddModel(block, "bush", new(-11, 0.26f, 0.6f), random.Next(360));
        AddModel(block, "bush", new(11, 0.26f, -0.6f), random.Next(360));
    }

    /// <summary>Adds small objects at the edge of the road, such as mailboxes and benches. Each block gets different ones.</summary>
    static void AddKerbObjects(SceneObject block)
    {
        // the block's position is the start value, so that each block has its own random objects
        var random = new Random((int)(block.LocalPosition.X * 31 + block.LocalPosition.Z));
        ReadOnlySpan<(float X, float Z, float Angle)> places =
        [
            (-8.6f, 13.7f, 0), (8.8f, 13.7f, 0), (-5.4f, -13.7f, 180), (6.2f, -13.7f, 180), (13.7f, 4.6f, 90), (-13.7f, 5.2f, -90),
        ];
        foreach (var (x, z, angle) in places)
        {
            var (model, skins) = kerbObjects[random.Next(kerbObjects.Length)];
            AddModel(block, model, new(x, 0.2f, z), angle, scale: 1.1f, skins[random.Next(skins.Length)]);
        }

        AddModel(block, "traffic_light", new(13.8f, 0.2f, -13.8f), 90);
        AddModel(block, "traffic_light", new(-13.8f, 0.2f, 13.8f), -90);
    }

    /// <summary>Adds a house that bounces when the player taps it. On average, one of three houses has a smoking chimney.</summary>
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
        if (house.FindPoint("smoke") is { } chimney)
            new SceneObject("smoke", house.Object) { Position = chimney.Translation }.Add<ParticleEffect>();
    }

    static void MakeTappable(SceneObject building)
    {
        building.Layer = (int)LayerType.BUILDING;
        building.Add<BoxCollider>().FitToModels();
        building.Add<BouncingBuilding>();
    }

    /// <summary>Builds the park with its trees, benches and flowers.</summary>
    /// <param name="isComplete">False leaves the southern half empty. In a player's city, the statues of the collections stand there.</param>
    static void BuildPark(SceneObject block, Random random, bool isComplete)
    {
        AddModel(block, "park", Vector3.Zero, castsShadow: false);
        PlantParkTrees(block, random, isComplete);
        AddModel(block, "rock", new(10.6f, 0.3f, -2.4f), angle: 40, scale: 0.9f);
        if (!isComplete)
            return;

        AddModel(block, "bench", new(-4, 0.28f, 2.4f), angle: 180);
        AddModel(block, "bench", new(5, 0.28f, 3.4f), angle: 160);

        ReadOnlySpan<(float X, float Z)> flowerPlaces = [(-3, -8), (-7, -3.5f), (7.5f, 6.5f), (-8, 7)];
        foreach (var (x, z) in flowerPlaces)
            AddModel(block, "flowers", new(x, 0.28f, z), angle: random.Next(360), scale: 1.6f);
    }

    /// <summary>Plants trees in the park, or only in its northern half if the park isn't complete.</summary>
    static void PlantParkTrees(SceneObject block, Random random, bool isComplete)
    {
        string[] trees = ["tree", "tree_round", "birch", "blossom", "pine_tree"];

        // the trees stand so far from the edge that people on the pavement don't walk through the crowns
        ReadOnlySpan<(float X, float Z)> treePlaces =
        [
            (-10, -10), (-6, -9), (-10, -5), (10, -10), (10, 9.5f), (6, 10), (-9.5f, 9), (-5.5f, 5.5f), (-10, 5), (10, 4.5f), (3, -10),
        ];
        foreach (var (x, z) in treePlaces)
        {
            var isInNorthernHalf = z < 0;
            if (!isComplete && !isInNorthernHalf)
                continue;

            // each tree has a random kind, direction and size
            var tree = trees[random.Next(trees.Length)];
            var angle = random.Next(360);
            var scale = 1 + random.NextSingle() * 0.5f;
            AddModel(block, tree, new(x, 0.28f, z), angle, scale);
        }
    }

    /// <summary>Builds the central square with a clock tower, a fountain and a café.</summary>
    static void BuildSquare(SceneObject block)
    {
        AddModel(block, "plaza", Vector3.Zero, castsShadow: false);
        var tower = AddModel(block, "clock_tower", new(8.6f, 0.2f, -8.6f));
        MakeTappable(tower.Object);
        MovingPartAnimator.AddToModel(tower);

        BuildFountain(block);
        AddPlanters(block);
        BuildCafe(block);
        AddPigeons(block);

        AddModel(block, "bus_stop", new(1, 0.2f, 11.2f), scale: 1.1f);
        AddModel(block, "lamp_post", new(-1.6f, 0.24f, 1), scale: 1.3f);
        AddModel(block, "lamp_post", new(11.6f, 0.24f, 10.8f), scale: 1.3f);
    }

    /// <summary>Adds the fountain, and three benches around it.</summary>
    static void BuildFountain(SceneObject square)
    {
        var fountain = AddModel(square, "fountain", new(5, 0.24f, 4.5f));
        new SceneObject("spray", fountain.Object) { LocalPosition = new(0, 2.9f, 0) }.Add<ParticleEffect>(static water => water.Style = ParticleStyle.Spray);
        AddModel(square, "bench", new(5, 0.24f, 9.8f), angle: 180);
        AddModel(square, "bench", new(10.2f, 0.24f, 4.5f), angle: -90);
        AddModel(square, "bench", new(-0.6f, 0.24f, 4.5f), angle: 90);
    }

    /// <summary>Adds tubs with small flowering trees.</summary>
    static void AddPlanters(SceneObject square)
    {
        ReadOnlySpan<(float X, float Z)> places = [(-11, 10.5f), (-6.5f, 10.5f), (-11, -10.5f), (-6.5f, -10.5f), (-2, -10.5f), (-11, 6)];
        foreach (var (x, z) in places)
        {
            AddModel(square, "planter", new(x, 0.24f, z));
            // the angle depends on the position, so that the trees don't all look the same
            AddModel(square, "blossom", new(x, 0.7f, z), angle: x * 40, scale: 0.85f);
        }
    }

    /// <summary>Adds the tables of a café, and all people who sit or stand on the square.</summary>
    static void BuildCafe(SceneObject square)
    {
        // the tables have cloths in three colours
        string[] tableclothSkins = ["", "teal", "yellow"];
        ReadOnlySpan<(float X, float Z, float TurnDegrees)> tables =
            [(-10, -5.5f, 60), (-5.6f, -6, 190), (-9.6f, -1, 70), (-5, -1.8f, 210), (-0.8f, -5.6f, -25)];
        for (var index = 0; index < tables.Length; index++)
        {
            var (x, z, angle) = tables[index];
            AddModel(square, "cafe_table", new(x, 0.24f, z), angle, scale: 1.15f, tableclothSkins[index % tableclothSkins.Length]);
        }

        // some people sit at the tables
        CityPeopleBuilder.BuildPeopleOnSquare(square, tables);
    }

    /// <summary>Adds pigeons, each of which looks in another direction.</summary>
    static void AddPigeons(SceneObject square)
    {
        ReadOnlySpan<(float X, float Z)> places = [(-3.6f, 5), (-5, 6.2f), (-3.2f, 6.9f), (-5.5f, 4.4f), (5.6f, -4.8f), (6.8f, -3.8f)];
        foreach (var (x, z) in places)
        {
            var pigeon = AddModel(square, "pigeon", new(x, 0.22f, z), angle: x * 70, scale: 1.3f, movesConstantly: true);
            pigeon.Object.Add<Pigeon>();
        }
    }

    /// <summary>Adds cars and cyclists that drive around groups of blocks. Each group is a rectangle, and together they cover the city.</summary>
    static void BuildTraffic(SceneObject traffic)
    {
        var random = new Random(11);

        // there is no bus, because it would turn on the spot in the narrow corners
        (string Model, string Skin)[] vehicles =
        [
            ("car", ""), ("car", "blue"), ("van", ""), ("car", "yellow"), ("truck", ""), ("car", "green"),
            ("van", "mail"), ("car", "white"), ("truck", "blue"), ("cyclist", ""), ("cyclist", "blue"),
        ];
        ReadOnlySpan<(int FirstColumn, int FirstRow, int Columns, int Rows)> blockGroups =
            [(0, 0, 2, 1), (2, 0, 1, 2), (3, 0, 2, 2), (0, 1, 2, 1), (0, 2, 1, 2), (1, 2, 2, 2), (3, 2, 2, 2)];

        var vehicleIndex = 0;
        foreach (var (firstColumn, firstRow, columns, rows) in blockGroups)
        {
            // the path of the vehicles is a rectangle around these blocks
            var centreX = GetColumnX(firstColumn) + (columns - 1) * BlockSpacing / 2;
            var centreZ = GetRowZ(firstRow) + (rows - 1) * BlockSpacing / 2;

            // the vehicles use the inner lane, which is nearer to the blocks than the middle of the road
            var pathSize = new Vector2(columns * BlockSpacing - RoadWidth / 2, rows * BlockSpacing - RoadWidth / 2);

            // more vehicles drive around larger groups
            var vehicleCount = columns + rows - 1;
            for (var index = 0; index < vehicleCount; index++)
            {
                var (model, skin) = vehicles[vehicleIndex % vehicles.Length];
                vehicleIndex++;
                var startFraction = index / (float)vehicleCount + random.NextSingle() * 0.1f;
                AddVehicle(traffic, model, skin, pathCentre: new(centreX, centreZ), halfPathSize: pathSize / 2, startFraction);
            }
        }
    }

    /// <summary>
    /// Adds a vehicle that drives clockwise around some blocks. It only turns right, so that the paths of vehicles never cross.
    /// </summary>
    /// <param name="startFraction">How far the vehicle already is on its way, from 0 to 1 for a whole round.</param>
    static void AddVehicle(SceneObject traffic, string model, string skin, Vector2 pathCentre, Vector2 halfPathSize, float startFraction)
    {
        var scale = model == "cyclist" ? 1.15f : 1;
        var vehicle = AddModel(traffic, model, new(0, 0.02f, 0), scale: scale, skin: skin, movesConstantly: true);
        vehicle.Object.Add<CityBlockPathMover>(mover =>
        {
            mover.MovedModel = vehicle;
            mover.IsVehicle = true;
            mover.PathCentre = pathCentre;
            mover.HalfPathSize = halfPathSize;
            mover.CoveredPathFraction = startFraction;
            mover.MetresPerSecond = 6.5f;
        });
    }
}
