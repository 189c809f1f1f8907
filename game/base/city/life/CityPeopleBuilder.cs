namespace Vantor;

/// <summary>Adds people to the city: on the pavements, in the café, on benches and at the bus stop.</summary>
static class CityPeopleBuilder
{
    const float PersonScale = 1.15f;
    const int ChairsPerCafeTable = 3;

    // people who walk; those with a higher frequency are seen more often
    static readonly (string Model, int Frequency)[] walkerTypes =
        [("person", 5), ("person_lady", 5), ("person_gentleman", 2), ("person_child", 3), ("person_dog", 2), ("person_worker", 2)];

    /// <summary>Contains each type of walker as often as its frequency says, so that a random entry has the right probability.</summary>
    static readonly string[] weightedWalkerTypes = [.. walkerTypes.SelectMany(static type => Enumerable.Repeat(type.Model, type.Frequency))];

    /// <summary>Adds people who walk around the city's blocks.</summary>
    public static void BuildWalkers(SceneObject parent)
    {
        var random = new Random(5);
        for (var row = 0; row < CityLayout.RowCount; row++)
            for (var column = 0; column < CityLayout.ColumnCount; column++)
            {
                // the porter needs this pavement, when he takes parcels from the haul car to the storage
                if ((column, row) != CityLayout.StorageBlock)
                    AddWalkersAroundBlock(parent, column, row, random);
            }
    }

    static void AddWalkersAroundBlock(SceneObject people, int column, int row, Random random)
    {
        var pavementHeight = CityLayout.IsParkOrSquare(column, row) ? 0.22f : 0.33f;
        var pathCentre = CityModelBuilder.GetBlockCentre(column, row) with { Y = pavementHeight };

        // on the pavement, between the gardens and the objects at the edge of the road
        const float distanceFromCentre = 12.85f, cornerRadius = 0.6f;
        const int minWalkerCount = 2, maxWalkerCount = 4;
        AddWalkersOnPath(people, pathCentre, new(distanceFromCentre), cornerRadius, random.Next(minWalkerCount, maxWalkerCount + 1), random);
    }

    /// <summary>Adds people who walk one behind the other. All have the same speed, so that they never walk through each other.</summary>
    static void AddWalkersOnPath(SceneObject people, Vector3 pathCentre, Vector2 halfPathSize, float cornerRadius, int count, Random random)
    {
        // about one of eight paths has only joggers, and the others have none
        var areJoggers = random.Next(8) == 0;
        var metresPerSecond = areJoggers ? 2.6f : 1.05f + random.NextSingle() * 0.25f;

        for (var index = 0; index < count; index++)
        {
            var model = areJoggers ? "person_jogger" : weightedWalkerTypes[random.Next(weightedWalkerTypes.Length)];

            // the distances between the people differ, but nobody walks close behind another person
            var startFraction = (index + random.NextSingle() * 0.5f) / count;

            // CityBlockPathMover keeps the person's height, and sets the rest of the position in each frame
            var person = AddPerson(people, model, new(0, pathCentre.Y, 0), angle: 0, random, movesConstantly: true);
            person.Object.Add<CityBlockPathMover>(walker =>
            {
                walker.PathCentre = new(pathCentre.X, pathCentre.Z);
                walker.HalfPathSize = halfPathSize;
                walker.CornerRadius = cornerRadius;
                walker.CoveredPathFraction = startFraction;
                walker.MetresPerSecond = metresPerSecond;
                walker.MovedModel = person;
            });
        }
    }

    /// <summary>Adds people who sit, stand or walk on the central square.</summary>
    /// <param name="cafeTables">Positions of the café tables in metres, and their rotations in degrees.</param>
    public static void BuildPeopleOnSquare(SceneObject square, ReadOnlySpan<(float X, float Z, float TurnDegrees)> cafeTables)
    {
        // always the same random numbers, so that the square looks the same each time
        var random = new Random(21);

        foreach (var table in cafeTables)
            AddCafeGuests(square, table, random);

        // two people sit on benches
        AddRestingPerson(square, "person_sitting", new(5.3f, 0.3f, 9.76f), angle: 180, random);
        AddRestingPerson(square, "person_sitting", new(-0.56f, 0.3f, 4.2f), angle: 90, random);

        ReadOnlySpan<(float X, float Z, float TurnDegrees)> standingPeople =
        [
            // two people wait in front of the bus stop's roof
            (0.2f, 11.9f, 0), (1.7f, 12, -20),

            // the others talk in pairs, and look at each other
            (-2.2f, 8.8f, 70), (-0.9f, 9.2f, -110),
            (2.4f, -11.2f, 100), (3.8f, -11.5f, -80),
            (11, 0.8f, 190), (10.6f, -0.6f, 10),
        ];
        const float groundHeight = 0.24f;
        foreach (var (x, z, angle) in standingPeople)
            AddRestingPerson(square, "person_standing", new(x, groundHeight, z), angle, random);

        // two people walk around the fountain, and two others around the pigeons
        AddWalkersOnPath(square, new(5, groundHeight, 4.5f), halfPathSize: new(3.9f), cornerRadius: 2.5f, count: 2, random);
        AddWalkersOnPath(square, new(-5.65f, groundHeight, 4.9f), halfPathSize: new(3.35f, 3.1f), cornerRadius: 1.5f, count: 2, random);
    }

    /// <summary>Adds people on some of the chairs around a café table. They look at the table.</summary>
    static void AddCafeGuests(SceneObject square, (float X, float Z, float TurnDegrees) table, Random random)
    {
        const int degreesBetweenChairs = 360 / ChairsPerCafeTable;
        for (var chair = 0; chair < ChairsPerCafeTable; chair++)
        {
            // on average, three of five chairs are taken
            var isTaken = random.Next(5) < 3;
            if (!isTaken)
                continue;

            var chairAngle = table.TurnDegrees + chair * degreesBetweenChairs;
            var offsetFromTable = Vector3.Transform(new Vector3(0, 0, 1.36f), Maths.AnglesToRotation(new(0, chairAngle, 0)));
            var position = new Vector3(table.X, 0.26f, table.Z) + offsetFromTable;
            AddRestingPerson(square, "person_sitting", position, angle: chairAngle + 180, random);
        }
    }

    static void AddRestingPerson(SceneObject parent, string model, Vector3 position, float angle, Random random) =>
        AddPerson(parent, model, position, angle, random, movesConstantly: true).Object.Add<RestingPerson>();

    static ModelView AddPerson(SceneObject parent, string model, Vector3 position, float angle, Random random, bool movesConstantly = false)
    {
        var person = new SceneObject(model, parent)
        {
            LocalPosition = position,
            LocalEulerAngles = new(0, angle, 0),
            LocalScale = new(PersonScale),
        };
        return person.Add<ModelView>(view =>
        {
            view.ModelName = model;
            view.MovesConstantly = movesConstantly;

            // skins differ in their clothes, and people who are added one after another rarely get the same one
            string[] skins = ["", .. view.Model.SkinNames];
            var skinIndex = parent.Children.Count + random.Next(2);
            view.SkinName = skins[skinIndex % skins.Length];
        });
    }
}
