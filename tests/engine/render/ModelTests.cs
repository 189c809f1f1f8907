namespace Tests.Engine.Render;

public sealed class ModelTests : IDisposable
{
    /// <summary>The errors that were logged during the test.</summary>
    readonly List<string> loggedErrors = [];

    public ModelTests() => Log.MessageWritten += RecordError;

    public void Dispose() => Log.MessageWritten -= RecordError;

    void RecordError(LogLevel level, string text, Exception? failure)
    {
        if (level >= LogLevel.Error)
            lock (loggedErrors)
                loggedErrors.Add(text);
    }

    static ModelLibrary ReadModels(string text)
    {
        var library = new ModelLibrary();
        library.AddModels("test.model", text);
        return library;
    }

    [Fact]
    public void Shape_attached_to_a_joint_moves_with_the_pose()
    {
        var model = ReadModels("""
            model figure
              box #FFFFFF 1
              joint arm at 1 0 0
                joint hand at 0 2 0
              pose arm when up turn 0 0 90
            model waiter
              use figure
              joint hand
                box #FFFFFF .2 mid
            """).GetModel("waiter");
        Assert.Contains("up", model.States);

        // the box in the hand reaches from 1.9 to 2.1 metres
        Assert.Equal(2.1f, model.GetMesh().Bounds.Max.Y, 0.01f);

        // the arm, which begins at x 1 and is 2 metres long, now points to the left
        Assert.Equal(-1.1f, model.GetMesh("up").Bounds.Min.X, 0.01f);
    }

    [Theory]
    [InlineData("bax #FFFFFF 1", "test.model:2", "bax")]
    [InlineData("box nowhere 1", "test.model:2", "nowhere")]
    [InlineData("box 1 2 3", "test.model:2", "no colour")]
    [InlineData("box #FFFFFF 1 at 1 2", "test.model:2", "at")]
    [InlineData("box #FFFFFF 1 blue", "test.model:2", "blue")]
    [InlineData("tube #FFFFFF .1 0 0 0 1 1 1 1", "test.model:2", "three numbers")]
    [InlineData("hills #FFFFFF 10 0 0 50 9 1", "test.model:2", "four numbers")]
    [InlineData("strip #FFFFFF 4 way=lane", "test.model:2", "lane")]
    [InlineData("use damaged", "test.model:2", "damaged")]
    [InlineData("pose elbow when up turn 9", "test.model:2", "elbow")]
    [InlineData("use missing", "test.model:2", "missing")]
    [InlineData("colours wall=BROWN", "test.model:2", "BROWN")]
    public void Model_with_an_invalid_line_logs_it_once_and_shows_a_placeholder(string modelLine, string expectedPlace, string expectedWord)
    {
        var library = ReadModels($"model damaged\n  {modelLine}\n  box #FFFFFF 1\nmodel sound\n  box #FFFFFF 1");
        Assert.NotEmpty(library.GetModel("damaged").GetMesh().Indices);
        Assert.NotEmpty(library.GetModel("sound").GetMesh().Indices);

        // a second request must not log the error again
        library.GetModel("damaged");
        var error = Assert.Single(loggedErrors, static error => error.Contains("test.model"));
        Assert.Contains(expectedPlace, error);
        Assert.Contains(expectedWord, error);
    }

    /// <summary>A box has a width, a height and a depth, or one length for all three. It stands on its position; with "mid", its centre is there.</summary>
    [Theory]
    [InlineData("box #FFFFFF 2 1 4", -1, 0, -2, 1, 1, 2)]
    [InlineData("box #FFFFFF 2 1 4 mid at 1 2 3", 0, 1.5f, 1, 2, 2.5f, 5)]
    [InlineData("box #FFFFFF 2 1 4 turn 90", -2, 0, -1, 2, 1, 1)]
    [InlineData("box #FFFFFF 1 row 3 2", -2.5f, 0, -0.5f, 2.5f, 1, 0.5f)]
    [InlineData("box #FFFFFF 1 steps 3 0 2 0", -0.5f, 0, -0.5f, 0.5f, 5, 0.5f)]
    [InlineData("box #FFFFFF 1 x 3 mirror x", -3.5f, 0, -0.5f, 3.5f, 1, 0.5f)]
    [InlineData("box #FFFFFF 1 around 4 2", -2.5f, 0, -2.5f, 2.5f, 1, 2.5f)]
    [InlineData("strip #FFFFFF 2 0 0 0 10 5 10", -1, 0, 0, 5, 0, 11)]
    [InlineData("way lane 0 0 0 10\n  strip #FFFFFF 4 way=lane", -2, 0, 0, 2, 0, 10)]
    [InlineData("group y 1 scale 2\n    part arm x 1\n      box #FFFFFF 1", 1, 1, -1, 3, 3, 1)]
    public void Shape_options_determine_the_bounds_of_the_model(string shapeLine, float left, float bottom, float back, float right, float top, float front)
    {
        var bounds = ReadModels($"model it\n  {shapeLine}").GetModel("it").Bounds;
        var differenceOfMin = Vector3.Distance(new(left, bottom, back), bounds.Min);
        var differenceOfMax = Vector3.Distance(new(right, top, front), bounds.Max);
        Assert.True(differenceOfMin + differenceOfMax < 0.01f, bounds.ToString());
    }

    [Fact]
    public void Skins_and_looks_override_the_colours_of_a_model()
    {
        var library = ReadModels("""
            model colours
              colours wood=804000 glass=80C0FF/shiny
            model frame
              colours wall=111111
              box wall 1
              box wood 1 x 3
            model house
              colours wall=222222 roof=333333
              skin red wall=FF0000
              skin warm wall=00FF00 roof=FFFF00
              use frame wood=roof
              box glass 1 z 3
            """);
        var house = library.GetModel("house");

        // the frame's wall has the house's own colour; its wood is drawn in the colour of the roof, so the house has no colour for wood
        Assert.Equal(["wall", "roof", "glass"], house.ColourNames);
        Assert.Equal(["222222", "333333", "80C0FF"], house.Colours.Select(static colour => colour.Colour.ToHex()));

        // of several skins, the last one that defines a colour determines it
        Assert.Equal("FF0000", house.GetColours("red")[0].Colour.ToHex());
        Assert.Equal(["FF0000", "FFFF00"], house.GetColours("warm,red")[..2].Select(static colour => colour.Colour.ToHex()));

        // a hidden model has only one colour, and a grey one keeps its shiny glass
        Assert.Single(house.GetPalette("red", ModelLook.Hidden).Colours.Distinct());
        Assert.Equal(SurfaceFinish.Shiny, house.GetPalette("", ModelLook.Grey).Colours[2].Finish);

        // the same skin must not create a second palette
        Assert.Same(house.GetPalette("red"), house.GetPalette("red"));
        Assert.Empty(loggedErrors);
    }

    [Fact]
    public void Mesh_omits_faces_that_are_hidden_inside_a_box()
    {
        var library = ReadModels("""
            model plain
              box #FFFFFF 4 bevel 0
            model stuffed
              box #FFFFFF 4 bevel 0
              box #FF0000 1 y 1 bevel 0
              box #00FF00 1 at 2 1 0 bevel 0
            """);
        const int trianglesOfBox = 12, trianglesOfFace = 2;
        Assert.Equal(trianglesOfBox, library.GetModel("plain").GetMesh().TriangleCount);

        // the white box is complete, the red one is hidden inside it, and the green one only loses the face that lies inside the white box
        Assert.Equal(trianglesOfBox + trianglesOfBox - trianglesOfFace, library.GetModel("stuffed").GetMesh().TriangleCount);
    }

    [Fact]
    public void Coarse_mesh_omits_undersides_except_on_movable_parts()
    {
        var car = ReadModels("""
            model car
              box #FFFFFF 4 bevel 0
              part wheel at 2 0 0
                box #000000 1 bevel 0
            """).GetModel("car");

        // a complete box has 12 triangles, of which 2 are its underside
        Assert.Equal(10, car.GetPartMesh(part: 0, detail: MeshDetail.Coarse).TriangleCount);
        Assert.Equal(12, car.GetPartMesh(part: 1, detail: MeshDetail.Coarse).TriangleCount);
    }

    [Fact]
    public void Broken_state_does_not_displace_shapes_drawn_far_from_their_origin()
    {
        var cane = ReadModels("""
            model cane
              cyl #FFFFFF .1 5
              tube #FFFFFF .1 0 5 0 0 5.4 0
            """).GetModel("cane");
        var wholeBounds = cane.GetMesh().Bounds;
        var brokenBounds = cane.GetMesh("broken").Bounds;

        // the handle, which begins 5 metres above its origin, is tilted, but stays at the end of the cane
        Assert.NotEqual(wholeBounds, brokenBounds);
        Assert.InRange(Vector3.Distance(wholeBounds.Centre, brokenBounds.Centre), 0, 0.1f);
    }

    [Fact]
    public void Every_model_of_the_game_loads_without_errors()
    {
        var library = new ModelLibrary(ContentFolder.GetSubfolderPath("models"));
        Assert.True(library.ModelNames.Count > 20);
        Parallel.ForEach(library.ModelNames, name =>
        {
            var model = library.GetModel(name);
            Assert.NotEmpty(model.GetDetailLevels(state: "broken").Lowest.Indices);
        });
        Assert.Empty(loggedErrors);
    }
}
