namespace Engine;

/// <summary>Adds the shape that a line of a model file describes, such as "box wall 6 4 5", to a mesh.</summary>
static class ModelShapeFactory
{
    /// <summary>Stands for a bevel that depends on the size of the shape.</summary>
    public const float AutomaticBevel = -1;

    const float MaxAutomaticBevel = 0.1f;
    const int DefaultSideCount = 16, DefaultTubeSideCount = 8;

    // how many straight pieces replace each segment of a path with the option "smooth"
    const int PiecesPerSmoothSegment = 5, PiecesPerSimplifiedSegment = 2;

    // the name of each shape, and how many numbers it needs at least
    static readonly Dictionary<string, int> minNumberCounts = new()
    {
        ["box"] = 1,
        ["gable"] = 2,
        ["ramp"] = 2,
        ["cyl"] = 2,
        ["cone"] = 2,
        ["ball"] = 1,
        ["dome"] = 1,
        ["lump"] = 1,
        ["hoop"] = 2,
        ["lathe"] = 4,
        ["slab"] = 7,
        ["tube"] = 7,
        ["strip"] = 5,
        ["hills"] = 5,
        ["text"] = 1,
    };

    public static bool IsKnownShape(string shapeKind) => minNumberCounts.ContainsKey(shapeKind);

    public static void AddShape(MeshBuilder mesh, ModelFileLine line, float bevel)
    {
        var minNumberCount = minNumberCounts[line.Kind];
        if (line.Numbers.Length < minNumberCount)
            throw line.CreateException($"{line.Kind} needs {minNumberCount} numbers or more, it has {line.Numbers.Length}");

        switch (line.Kind)
        {
            case "box":
                AddBox(mesh, line, bevel, taper: Vector2.One, lean: Vector2.Zero);
                break;
            case "gable":
                // the top has no depth, so it is the ridge
                AddBox(mesh, line, bevel, taper: new(1, 0), lean: Vector2.Zero);
                break;
            case "ramp":
                // the top has no depth, and lies above the back edge
                AddBox(mesh, line, bevel, taper: new(1, 0), lean: new(0, -ReadSize(line).Z / 2));
                break;
            case "cyl":
                AddCylinder(mesh, line, bevel);
                break;
            case "cone":
                AddCone(mesh, line, bevel);
                break;
            case "ball":
                AddBall(mesh, line);
                break;
            case "dome":
                AddDome(mesh, line, bevel);
                break;
            case "lump":
                AddUnevenBall(mesh, line);
                break;
            case "hoop":
                AddHoop(mesh, line);
                break;
            case "lathe":
                AddFreeLathe(mesh, line, bevel);
                break;
            case "slab":
                AddSlab(mesh, line, bevel);
                break;
            case "tube":
                AddTube(mesh, line);
                break;
            case "strip":
                AddStrip(mesh, line);
                break;
            case "hills":
                AddHills(mesh, line);
                break;
            case "text":
                AddText(mesh, line);
                break;
        }
    }

    // --- boxes

    /// <summary>Adds a box.</summary>
    /// <param name="taper">The size of the top, as a multiple of the bottom's width and depth. The line's option "taper" replaces it.</param>
    /// <param name="lean">How far the top is moved to the right and to the front. The line's option "lean" replaces it.</param>
    static void AddBox(MeshBuilder mesh, ModelFileLine line, float bevel, Vector2 taper, Vector2 lean)
    {
        var size = ReadSize(line);
        ApplyOptionMid(mesh, line, size.Y);

        if (line.HasOption("taper"))
            taper = ReadTaper(line);
        if (line.FindOption("lean") is { } leanOption)
            lean = ReadLean(leanOption);

        var thinnestSide = MathF.Min(size.X, MathF.Min(size.Y, size.Z));
        new BoxShape(size, GetBevel(bevel, thinnestSide), taper, lean).AddTo(mesh);
    }

    /// <summary>Reads the option "taper". A single number applies to the width and the depth.</summary>
    static Vector2 ReadTaper(ModelFileLine line)
    {
        var widthFactor = line.GetNumericOptionValue("taper", fallback: 1);
        var depthFactor = line.GetNumericOptionValue("taper", fallback: 1, valueIndex: 1);
        return new Vector2(widthFactor, depthFactor);
    }

    /// <summary>Reads the numbers of the option "lean". Those that are missing are 0.</summary>
    static Vector2 ReadLean(ModelOption option)
    {
        var toRight = option.Numbers.Length > 0 ? option.Numbers[0] : 0;
        var toFront = option.Numbers.Length > 1 ? option.Numbers[1] : 0;
        return new Vector2(toRight, toFront);
    }

    /// <summary>Returns width, height and depth. Those that are missing in the line are equal to the width.</summary>
    static Vector3 ReadSize(ModelFileLine line)
    {
        var width = line.Numbers[0];
        return new Vector3(width, GetNumber(line, index: 1, fallback: width), GetNumber(line, index: 2, fallback: width));
    }

    // --- round shapes

    static void AddCylinder(MeshBuilder mesh, ModelFileLine line, float bevel)
    {
        var radius = line.Numbers[0];
        var height = line.Numbers[1];
        var topRadius = GetNumber(line, index: 2, fallback: radius);

        // a cylinder without height is a disc, which has only an upper side
        Vector2[] outline = height == 0
            ? [new(radius, 0), new(0, 0)]
            : [new(0, 0), new(radius, 0), new(topRadius, height), new(0, height)];
        AddLathe(mesh, line, outline, height, bevel);
    }

    static void AddCone(MeshBuilder mesh, ModelFileLine line, float bevel)
    {
        var radius = line.Numbers[0];
        var height = line.Numbers[1];
        AddLathe(mesh, line, [new(0, 0), new(radius, 0), new(0, height)], height, bevel);
    }

    static void AddBall(MeshBuilder mesh, ModelFileLine line)
    {
        var radius = line.Numbers[0];
        var height = GetNumber(line, index: 1, fallback: radius * 2);
        var segmentCount = Math.Max(3, ReadSideCount(line) / 2);
        AddLathe(mesh, line, LatheShape.CreateBallOutline(radius, height, segmentCount), height, bevel: 0);
    }

    static void AddDome(MeshBuilder mesh, ModelFileLine line, float bevel)
    {
        var radius = line.Numbers[0];
        var height = GetNumber(line, index: 1, fallback: radius);
        var segmentCount = Math.Max(2, ReadSideCount(line) / 4);
        AddLathe(mesh, line, LatheShape.CreateDomeOutline(radius, height, segmentCount), height, bevel);
    }

    /// <summary>Adds a shape whose outline the line describes with two numbers for each point.</summary>
    static void AddFreeLathe(MeshBuilder mesh, ModelFileLine line, float bevel)
    {
        var outline = ReadPoints(line, firstNumberIndex: 0);
        var height = outline.Max(static point => point.Y);
        AddLathe(mesh, line, line.HasOption("smooth") ? SmoothLatheOutline(outline) : outline, height, bevel);
    }

    static void AddLathe(MeshBuilder mesh, ModelFileLine line, Vector2[] outline, float height, float bevel)
    {
        ApplyOptionMid(mesh, line, height);
        var sideCount = ReadSideCount(line);
        var isFaceted = sideCount <= 6 || line.HasOption("flat");
        var radius = outline.Max(static point => point.X);
        new LatheShape(outline, sideCount, GetBevel(bevel, MathF.Min(radius, height)), isFaceted).AddTo(mesh);
    }

    static void AddUnevenBall(MeshBuilder mesh, ModelFileLine line)
    {
        var size = ReadSize(line);
        ApplyOptionMid(mesh, line, size.Y);
        new UnevenBallShape(size, line.GetNumericOptionValue("uneven", 0.08f)).AddTo(mesh);
    }

    /// <summary>Adds a ring that lies on the ground, or an arc of it.</summary>
    static void AddHoop(MeshBuilder mesh, ModelFileLine line)
    {
        var ringRadius = line.Numbers[0];
        var tubeRadius = line.Numbers[1];
        var degrees = GetNumber(line, index: 2, fallback: 360);

        ApplyOptionMid(mesh, line, height: tubeRadius * 2);

        // the path is the middle of the tube, so it is one tube radius above the ground
        mesh.ShapeToMesh = Matrix4x4.CreateTranslation(0, tubeRadius, 0) * mesh.ShapeToMesh;

        // a mesh that is seen from far away has fewer segments, and so has an arc
        var detailedSegmentCount = Math.Max(ReadSideCount(line), DefaultSideCount);
        var ringSegmentCount = mesh.GetSideCount(detailedSegmentCount, ringRadius);
        var arcFraction = MathF.Min(degrees, 360) / 360;
        var arcSegmentCount = Math.Max(3, (int)(arcFraction * ringSegmentCount));

        var path = TubeShape.CreateCirclePath(ringRadius, degrees, arcSegmentCount);
        new TubeShape(path, tubeRadius, ReadTubeSideCount(line), IsClosed: degrees >= 360).AddTo(mesh);
    }

    // --- other shapes

    static void AddSlab(MeshBuilder mesh, ModelFileLine line, float bevel)
    {
        var thickness = line.Numbers[0];
        var outline = ReadPoints(line, firstNumberIndex: 1);

        // The middle of a plate is at z = 0. When it is laid on the ground, z points up, so it is raised by half its thickness.
        var standsOnGround = line.HasOption("lying") && !line.HasOption("mid");
        if (standsOnGround)
            mesh.ShapeToMesh = Matrix4x4.CreateTranslation(0, 0, thickness / 2) * mesh.ShapeToMesh;
        new ExtrudedShape(outline, thickness, GetBevel(bevel, thickness), line.HasOption("smooth")).AddTo(mesh);
    }

    static void AddTube(MeshBuilder mesh, ModelFileLine line)
    {
        var numbers = line.Numbers;
        var hasCompletePoints = numbers.Length % 3 == 1;
        if (!hasCompletePoints)
            throw line.CreateException("a tube needs its radius and then three numbers for each point");

        var radius = numbers[0];
        var path = new Vector3[numbers.Length / 3];
        for (var index = 0; index < path.Length; index++)
            path[index] = new Vector3(numbers.AsSpan(1 + index * 3, 3));

        var isClosed = line.HasOption("closed");
        if (line.HasOption("smooth"))
            path = PathSmoother.SmoothPath(path, GetPiecesPerSegment(mesh), isClosed);
        new TubeShape(path, radius, ReadTubeSideCount(line), isClosed).AddTo(mesh);
    }

    static void AddStrip(MeshBuilder mesh, ModelFileLine line)
    {
        var width = line.Numbers[0];
        Vector3[] path = [.. ReadPoints(line, firstNumberIndex: 1).Select(static point => new Vector3(point.X, 0, point.Y))];
        if (line.HasOption("smooth"))
            path = PathSmoother.SmoothPath(path, GetPiecesPerSegment(mesh), isClosed: false);
        new FlatStripShape(path, width).AddTo(mesh);
    }

    static void AddHills(MeshBuilder mesh, ModelFileLine line)
    {
        var gridStep = line.Numbers[0];
        var hasCompleteHills = line.Numbers.Length % 4 == 1;
        if (gridStep <= 0 || !hasCompleteHills)
            throw line.CreateException("hills need the size of their faces and then four numbers for each");
        new HillsShape(line.Numbers.Skip(1), gridStep).AddTo(mesh);
    }

    static void AddText(MeshBuilder mesh, ModelFileLine line)
    {
        var height = line.Numbers[0];
        ApplyOptionMid(mesh, line, height);
        var text = line.FindOptionText("text") ?? throw line.CreateException("text needs its letters in quotes");
        new TextShape(text, height).AddTo(mesh);
    }

    // --- numbers and options

    static int ReadSideCount(ModelFileLine line) => (int)line.GetNumericOptionValue("sides", DefaultSideCount);

    static int ReadTubeSideCount(ModelFileLine line) => (int)line.GetNumericOptionValue("sides", DefaultTubeSideCount);

    static int GetPiecesPerSegment(MeshBuilder mesh) => mesh.IsSimplified ? PiecesPerSimplifiedSegment : PiecesPerSmoothSegment;

    /// <summary>A shape normally stands on its position. If its line contains "mid", moves the shape down by half its height, so that its middle is at this
    /// position.</summary>
    static void ApplyOptionMid(MeshBuilder mesh, ModelFileLine line, float height)
    {
        if (line.HasOption("mid"))
            mesh.ShapeToMesh = Matrix4x4.CreateTranslation(0, -height / 2, 0) * mesh.ShapeToMesh;
    }

    static float GetBevel(float requestedBevel, float thinnestSide)
    {
        var isAutomatic = requestedBevel < 0;
        return isAutomatic ? MathF.Min(MaxAutomaticBevel, thinnestSide * 0.15f) : requestedBevel;
    }

    /// <summary>Returns a number of a line, or the fallback if the line has fewer numbers.</summary>
    static float GetNumber(ModelFileLine line, int index, float fallback) => index < line.Numbers.Length ? line.Numbers[index] : fallback;

    /// <summary>Reads points with two numbers each, up to the end of the line's numbers.</summary>
    static Vector2[] ReadPoints(ModelFileLine line, int firstNumberIndex)
    {
        var numbers = line.Numbers.AsSpan(firstNumberIndex);
        if (numbers.Length % 2 != 0)
            throw line.CreateException($"the points of a {line.Kind} need two numbers each");

        var points = new Vector2[numbers.Length / 2];
        for (var index = 0; index < points.Length; index++)
            points[index] = new Vector2(numbers.Slice(index * 2, 2));
        return points;
    }

    /// <summary>Rounds an outline, and keeps all points on one side of the axis (x = 0).</summary>
    static Vector2[] SmoothLatheOutline(Vector2[] outline)
    {
        var smoothOutline = PathSmoother.SmoothOutline(outline, piecesPerSegment: 4, isClosed: false);
        return Array.ConvertAll(smoothOutline, static point => new Vector2(MathF.Max(0, point.X), point.Y));
    }
}
