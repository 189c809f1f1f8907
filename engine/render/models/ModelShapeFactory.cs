namespace Engine;

/// <summary>Adds the shape that a line of a model file describes, such as "box wall 6 4 5", to a mesh.</summary>
static class ModelShapeFactory
{
    const float MaxBevel = 0.1f;

    // the name of each shape, and how many numbers it needs at least
    static readonly Dictionary<string, int> shapes = new()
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

    public static bool IsKnownShape(string shapeKind) => shapes.ContainsKey(shapeKind);

    public static void AddShape(MeshBuilder mesh, ModelFileLine shapeLine, float bevel)
    {
        var numbers = shapeLine.Numbers;
        if (numbers.Length < shapes[shapeLine.Kind])
            throw shapeLine.CreateException($"{shapeLine.Kind} needs {shapes[shapeLine.Kind]} numbers or more, it has {numbers.Length}");

        float Size(int index, float fallback) => index < numbers.Length ? numbers[index] : fallback;

        var a = numbers[0];
        var b = Size(1, numbers[0]);
        var c = Size(2, numbers[0]);
        var sides = (int)shapeLine.GetNumericOptionValue("sides", 16);
        switch (shapeLine.Kind)
        {
            case "box":
                AddBox(mesh, shapeLine, new Vector3(a, b, c), bevel, Vector2.One, Vector2.Zero);
                break;
            case "gable":
                AddBox(mesh, shapeLine, new Vector3(a, b, c), bevel, new Vector2(1, 0), Vector2.Zero);
                break;
            case "ramp":
                AddBox(mesh, shapeLine, new Vector3(a, b, c), bevel, new Vector2(1, 0), new Vector2(0, -c / 2));
                break;
            case "cyl":
                AddLathe(mesh, shapeLine, b == 0 ? [new(a, 0), new(0, 0)] : [new(0, 0), new(a, 0), new(Size(2, a), b), new(0, b)], b, sides, bevel);
                break;
            case "cone":
                AddLathe(mesh, shapeLine, [new(0, 0), new(a, 0), new(0, b)], b, sides, bevel);
                break;
            case "ball":
                AddLathe(mesh, shapeLine, LatheShape.CreateEllipsoidOrDomeOutline(a, Size(1, a * 2), Math.Max(3, sides / 2)), Size(1, a * 2), sides, 0);
                break;
            case "dome":
                AddLathe(mesh, shapeLine, LatheShape.CreateEllipsoidOrDomeOutline(a, b, Math.Max(2, sides / 4), isDome: true), b, sides, bevel);
                break;
            case "lump":
                LowerToMiddle(mesh, shapeLine, b);
                new UnevenBallShape(new Vector3(a, b, c), shapeLine.GetNumericOptionValue("uneven", 0.08f)).AddTo(mesh);
                break;
            case "hoop":
                var degrees = Size(2, 360);
                LowerToMiddle(mesh, shapeLine, b * 2);
                mesh.ShapeToMesh = Matrix4x4.CreateTranslation(0, b, 0) * mesh.ShapeToMesh;
                new TubeShape(
                    TubeShape.CreateCirclePath(a, degrees, Math.Max(3, (int)(Math.Min(degrees, 360) / 360 * mesh.GetSideCount(Math.Max(sides, 16), a)))),
                    b, (int)shapeLine.GetNumericOptionValue("sides", 8), degrees >= 360).AddTo(mesh);
                break;
            case "lathe":
                var outline = ReadPoints(shapeLine, 0);
                AddLathe(mesh, shapeLine, shapeLine.HasOption("smooth") ? SmoothOutline(outline) : outline, outline.Max(static point => point.Y), sides, bevel);
                break;
            case "slab":
                AddSlab(mesh, shapeLine, a, bevel);
                break;
            case "tube":
                AddTube(mesh, shapeLine, a);
                break;
            case "strip":
                Vector3[] path = [.. ReadPoints(shapeLine, 1).Select(static point => new Vector3(point.X, 0, point.Y))];
                new FlatStripShape(shapeLine.HasOption("smooth") ? TubeShape.SmoothPath(path, mesh.IsSimplified ? 2 : 5, false) : path, a).AddTo(mesh);
                break;
            case "hills":
                if (a <= 0 || numbers.Length % 4 != 1)
                    throw shapeLine.CreateException("hills need the size of their faces and then four numbers for each");
                new HillsShape(numbers.Skip(1), a).AddTo(mesh);
                break;
            case "text":
                LowerToMiddle(mesh, shapeLine, a);
                new TextShape(shapeLine.FindOptionText("text") ?? throw shapeLine.CreateException("text needs its letters in quotes"), a).AddTo(mesh);
                break;
        }
    }

    static void AddBox(MeshBuilder mesh, ModelFileLine line, Vector3 size, float bevel, Vector2 taper, Vector2 lean)
    {
        LowerToMiddle(mesh, line, size.Y);
        if (line.HasOption("taper"))
            taper = new Vector2(line.GetNumericOptionValue("taper", 1), line.GetNumericOptionValue("taper", 1, 1));
        if (line.HasOption("lean"))
            lean = new Vector2(line.GetNumericOptionValue("lean", 0),
                line.Options.First(static option => option.Name == "lean").Numbers is [_, var z, ..] ? z : 0);
        new BoxShape(size, GetBevel(bevel, MathF.Min(size.X, MathF.Min(size.Y, size.Z))), taper, lean).AddTo(mesh);
    }

    static void AddLathe(MeshBuilder mesh, ModelFileLine line, Vector2[] outline, float height, int sides, float bevel)
    {
        LowerToMiddle(mesh, line, height);
        var width = outline.Max(static point => point.X);
        new LatheShape(outline, sides, GetBevel(bevel, MathF.Min(width, height)), sides <= 6 || line.HasOption("flat")).AddTo(mesh);
    }

    static void AddSlab(MeshBuilder mesh, ModelFileLine line, float thickness, float bevel)
    {
        var outline = ReadPoints(line, 1);
        if (line.HasOption("lying"))
            mesh.ShapeToMesh = Matrix4x4.CreateTranslation(0, 0, line.HasOption("mid") ? 0 : thickness / 2) * mesh.ShapeToMesh;
        new ExtrudedShape(outline, thickness, GetBevel(bevel, thickness), line.HasOption("smooth")).AddTo(mesh);
    }

    static void AddTube(MeshBuilder mesh, ModelFileLine line, float radius)
    {
        var numbers = line.Numbers;
        if (numbers.Length % 3 != 1)
            throw line.CreateException("a tube needs its radius and then three numbers for each point");
        var path = new Vector3[numbers.Length / 3];
        for (var index = 0; index < path.Length; index++)
            path[index] = new Vector3(numbers.AsSpan(1 + index * 3, 3));
        var isClosed = line.HasOption("closed");
        if (line.HasOption("smooth"))
            path = TubeShape.SmoothPath(path, mesh.IsSimplified ? 2 : 5, isClosed);
        new TubeShape(path, radius, (int)line.GetNumericOptionValue("sides", 8), isClosed).AddTo(mesh);
    }

    /// <summary>A shape normally stands on its position. If its line contains "mid", moves the shape down by half its height, so that its middle is at this
    /// position.</summary>
    static void LowerToMiddle(MeshBuilder mesh, ModelFileLine line, float height)
    {
        if (line.HasOption("mid"))
            mesh.ShapeToMesh = Matrix4x4.CreateTranslation(0, -height / 2, 0) * mesh.ShapeToMesh;
    }

    static float GetBevel(float requestedBevel, float thinnestSide) => requestedBevel >= 0 ? requestedBevel : MathF.Min(MaxBevel, thinnestSide * 0.15f);

    static Vector2[] ReadPoints(ModelFileLine line, int from)
    {
        var numbers = line.Numbers;
        if ((numbers.Length - from) % 2 != 0)
            throw line.CreateException($"the points of a {line.Kind} need two numbers each");
        var points = new Vector2[(numbers.Length - from) / 2];
        for (var index = 0; index < points.Length; index++)
            points[index] = new Vector2(numbers.AsSpan(from + index * 2, 2));
        return points;
    }

    static Vector2[] SmoothOutline(Vector2[] points) =>
        [.. TubeShape.SmoothPath([.. points.Select(static point => new Vector3(point, 0))], 4, false)
            .Select(static point => new Vector2(MathF.Max(0, point.X), point.Y))];
}
