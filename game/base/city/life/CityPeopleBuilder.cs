namespace Vantor;

/// <summary>Adds people to the city: on the pavements, in the café, on benches and at the bus stop.</summary>
static class CityPeopleBuilder
{
    const float PersonScale = 1.15f;

    // models of people who walk, with their relative frequency and their speed in metres per second
    static readonly (string Model, int Often, float Speed)[] walkers =
    [
        ("person", 5, 1.25f), ("person_lady", 5, 1.2f), ("person_gentleman", 2, 0.8f), ("person_child", 3, 1.35f),
        ("person_dog", 2, 1.1f), ("person_worker", 2, 1.25f), ("person_jogger", 2, 2.6f),
    ];

    static readonly string[] weightedModels = [.. walkers.SelectMany(static walker => Enumerable.Repeat(walker.Model, walker.Often))];

    /// <summary>Adds people who walk around the city's blocks.</summary>
    public static void BuildWalkers(SceneObject parent)
    {
        var random = new Random(5);
        for (var row = 0; row < CityLayout.RowCount; row++)
            for (var column = 0; column < CityLayout.ColumnCount; column++)
                for (var index = random.Next(2, 5); index > 0; index--)
                    AddWalker(parent, CityModelBuilder.GetBlockCentre(column, row) with { Y = CityLayout.IsParkOrSquare(column, row) ? 0.22f : 0.33f },
                        weightedModels[random.Next(weightedModels.Length)], random);
    }

    static void AddWalker(SceneObject people, Vector3 blockCentre, string model, Random random)
    {
        var view = AddPerson(people, model, new(0, blockCentre.Y, 0), 0, random, movesConstantly: true);
        var speed = Array.Find(walkers, type => type.Model == model).Speed;
        view.Object.Add<CityBlockPathMover>(walker =>
        {
            walker.PathCentre = new(blockCentre.X, blockCentre.Z);
            // place the path on the pavement, between the gardens and the objects at the edge of the road
            walker.HalfPathSize = new(12.75f + random.NextSingle() * 0.35f);
            walker.CoveredPathFraction = random.NextSingle();
            walker.MetresPerSecond = speed * (0.92f + random.NextSingle() * 0.16f);
            walker.CornerRadius = 0.6f;
            walker.MovedModel = view;
        });
    }

    /// <summary>Adds people who sit or stand on the central square: at the café tables, on benches, near the fountain and at the bus stop.</summary>
    /// <param name="cafeTables">Positions of the café tables in metres, and their rotations in degrees.</param>
    public static void BuildPeopleOnSquare(SceneObject square, ReadOnlySpan<(float X, float Z, float TurnDegrees)> cafeTables)
    {
        var random = new Random(21);
        foreach (var (x, z, tableAngle) in cafeTables)
            for (var seat = 0; seat < 3; seat++)
                if (random.Next(5) < 3)
                {
                    var seatAngle = tableAngle + seat * 120;
                    var position = new Vector3(x, 0.26f, z) + Vector3.Transform(new Vector3(0, 0, 1.36f), Maths.AnglesToRotation(new(0, seatAngle, 0)));
                    AddPerson(square, "person_sitting", position, seatAngle + 180, random);
                }
        AddPerson(square, "person_sitting", new(5.3f, 0.3f, 9.76f), 180, random);
        AddPerson(square, "person_sitting", new(-0.56f, 0.3f, 4.2f), 90, random);
        foreach (var (x, z, angle) in (ReadOnlySpan<(float, float, float)>)[(0.2f, 12.2f, 0), (1.7f, 12.3f, -20), (-2.2f, 8.8f, 70),
            (-0.9f, 9.2f, -110), (2.4f, -11.2f, 100), (3.8f, -11.5f, -80), (11, -2.4f, 190), (10.6f, -3.8f, 10)])
            AddPerson(square, "person_standing", new(x, 0.24f, z), angle, random);
    }

    static ModelView AddPerson(SceneObject parent, string model, Vector3 position, float angle, Random random, bool movesConstantly = false) =>
        new SceneObject(model, parent) { LocalPosition = position, LocalEulerAngles = new(0, angle, 0), LocalScale = new(PersonScale) }.Add<ModelView>(view =>
        {
            view.ModelName = model;
            string[] skins = ["", .. view.Model.SkinNames];

            // choose the clothes by the number of people, so that neighbours rarely wear the same
            view.SkinName = skins[(parent.Children.Count + random.Next(2)) % skins.Length];
            view.MovesConstantly = movesConstantly;
        });
}
