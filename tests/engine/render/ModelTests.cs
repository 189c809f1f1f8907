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
              # an arm of 2 metres, which points upwards
              joint arm at 1 0 0
                joint hand at 0 2 0
              # in this state, it points to the left
              pose arm when aside turn 0 0 90
            model waiter
              use figure
              # adds a small box to the hand of the figure
              joint hand
                box #FFFFFF .2 mid
            """).GetModel("waiter");
        Assert.Contains("aside", model.States);

        const float armX = 1, armLength = 2, halfBoxSize = 0.1f;
        var highestPoint = model.GetMesh().Bounds.Max.Y;
        Assert.Equal(armLength + halfBoxSize, highestPoint, 0.01f);
        var leftmostPoint = model.GetMesh("aside").Bounds.Min.X;
        Assert.Equal(armX - armLength - halfBoxSize, leftmostPoint, 0.01f);
    }

    [Theory]
    [InlineData("bax #FFFFFF 1", "bax")] // there is no such shape
    [InlineData("box nowhere 1", "nowhere")] // the model has no colour of this name
    [InlineData("box 1 2 3", "no colour")]
    [InlineData("box #FFFFFF 1 at 1 2", "at")] // a position has three numbers
    [InlineData("box #FFFFFF 1 blue", "blue")] // there is no such option
    [InlineData("tube #FFFFFF .1 0 0 0 1 1 1 1", "three numbers")] // the last point is incomplete
    [InlineData("hills #FFFFFF 10 0 0 50 9 1", "four numbers")] // the last hill is incomplete
    [InlineData("strip #FFFFFF 4 way=lane", "lane")] // there is no such way
    [InlineData("use damaged", "damaged")] // the model contains itself
    [InlineData("pose elbow when up turn 9", "elbow")] // the model has no such joint
    [InlineData("use missing", "missing")] // there is no such model
    [InlineData("colours wall=BROWN", "BROWN")] // a colour consists of hexadecimal digits
    public void Model_with_an_invalid_line_logs_it_once_and_shows_a_placeholder(string invalidLine, string expectedWord)
    {
        var library = ReadModels($"""
            model damaged
              {invalidLine}
              box #FFFFFF 1
            model sound
              box #FFFFFF 1
            """);
        Assert.NotEmpty(library.GetModel("damaged").GetMesh().Indices);
        Assert.NotEmpty(library.GetModel("sound").GetMesh().Indices);

        // a second request must not log the error again
        library.GetModel("damaged");
        var error = Assert.Single(loggedErrors, static error => error.Contains("test.model"));
        Assert.Contains("test.model:2", error); // the number of the invalid line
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

    static Model CreateHouse() => ReadModels("""
        model colours
          # all models can use these colours
          colours wood=804000 glass=80C0FF/shiny
        model frame
          colours wall=111111
          box wall 1
          box wood 1 x 3
        model house
          colours wall=222222 roof=333333
          skin red wall=FF0000
          skin warm wall=00FF00 roof=FFFF00
          # the wood of the frame gets the colour of the roof
          use frame wood=roof
          box glass 1 z 3
        """).GetModel("house");

    [Fact]
    public void Model_replaces_the_colours_of_another_model_that_it_uses()
    {
        var house = CreateHouse();
        Assert.Equal(["wall", "roof", "glass"], house.ColourNames);
        Assert.Equal(["222222", "333333", "80C0FF"], house.Colours.Select(static colour => colour.Colour.ToHex()));
        Assert.Empty(loggedErrors);
    }

    [Fact]
    public void Skins_and_looks_override_the_colours_of_a_model()
    {
        // the skin "red" only contains a red wall, and the skin "warm" a green wall and a yellow roof
        const string red = "FF0000", yellow = "FFFF00";
        const int wall = 0, roof = 1, glass = 2;
        var house = CreateHouse();
        Assert.Equal(red, house.GetColours("red")[wall].Colour.ToHex());

        // with both skins, the wall has the colour of the last one
        var coloursOfBothSkins = house.GetColours("warm,red");
        Assert.Equal(red, coloursOfBothSkins[wall].Colour.ToHex());
        Assert.Equal(yellow, coloursOfBothSkins[roof].Colour.ToHex());

        // a hidden model has only one colour, and a grey one keeps its shiny glass
        Assert.Single(house.GetPalette("red", ModelLook.Hidden).Colours.Distinct());
        Assert.Equal(SurfaceFinish.Shiny, house.GetPalette("", ModelLook.Grey).Colours[glass].Finish);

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
              # a box inside the large one
              box #FF0000 1 y 1 bevel 0
              # a box that is half inside it
              box #00FF00 1 at 2 1 0 bevel 0
            """);

        // a box without bevels has six faces
        const int trianglesOfFace = 2, trianglesOfBox = 6 * trianglesOfFace;
        Assert.Equal(trianglesOfBox, library.GetModel("plain").GetMesh().TriangleCount);

        // the last box only loses the face that lies inside the large one
        const int trianglesOfLastBox = trianglesOfBox - trianglesOfFace;
        Assert.Equal(trianglesOfBox + trianglesOfLastBox, library.GetModel("stuffed").GetMesh().TriangleCount);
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

        // part 0 is the car's body, which always stays upright
        const int trianglesOfBox = 12, trianglesOfUnderside = 2;
        Assert.Equal(trianglesOfBox - trianglesOfUnderside, car.GetPartMesh(part: 0, detail: MeshDetail.Coarse).TriangleCount);

        // the wheel could be turned upside down, so it must be complete
        Assert.Equal(trianglesOfBox, car.GetPartMesh(part: 1, detail: MeshDetail.Coarse).TriangleCount);
    }

    [Fact]
    public void Broken_state_does_not_displace_shapes_drawn_far_from_their_origin()
    {
        var cane = ReadModels("""
            model cane
              # a rod with a height of 5 metres
              cyl #FFFFFF .1 5
              # a handle on top of it: its position is that of the rod, but it is drawn from 5 to 5.4 metres above this position
              tube #FFFFFF .1 0 5 0 0 5.4 0
            """).GetModel("cane");
        var wholeBounds = cane.GetMesh().Bounds;
        var brokenBounds = cane.GetMesh("broken").Bounds;

        // the broken handle is tilted, but must stay on top of the rod
        Assert.NotEqual(wholeBounds, brokenBounds);
        Assert.InRange(Vector3.Distance(wholeBounds.Centre, brokenBounds.Centre), 0, 0.1f);
    }

    [Fact]
    public void Part_can_have_the_name_of_an_option()
    {
        var clock = ReadModels("""
            model clock
              part swing at 0 1 0
                box #FFFFFF 1
            """).GetModel("clock");
        Assert.Contains(clock.Parts, static part => part.Name == "swing");
    }

    [Fact]
    public void Every_model_of_the_game_loads_without_errors()
    {
        var library = new ModelLibrary(ContentFolder.GetSubfolderPath("models"));
        Assert.True(library.ModelNames.Count > 20);
        Parallel.ForEach(library.ModelNames, name =>
        {
            // GetModel only builds the model's normal mesh
            var model = library.GetModel(name);
            var brokenMesh = model.GetDetailLevels(state: "broken").Lowest;
            Assert.NotEmpty(brokenMesh.Indices);
        });
        Assert.Empty(loggedErrors);
    }
}
