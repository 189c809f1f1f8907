namespace Engine;

/// <summary>Draws a line through points in the world, such as a route on a map.</summary>
public sealed class LineView : Component
{
    /// <summary>A round bar along the z axis, with the length 1 and the thickness 1. It is stretched for each section of the line.</summary>
    static readonly MeshData barMesh = BuildBar();

    readonly List<Vector3> points = [];

    /// <summary>The meshes on the 3D scene: one strip for a flat line, or a bar for each section of a round line.</summary>
    readonly List<SceneMesh> meshes = [];

    /// <summary>The shape of a flat line; null if it must be built for the current points.</summary>
    MeshData? stripMesh;
    ModelPalette palette = ModelPalette.GetSingleColourPalette(Colour.White);

    /// <summary>The thickness of the line in metres.</summary>
    public float LineWidthMetres { get; set; } = 0.3f;

    /// <summary>True for a flat strip on the ground, like a road. False for a round line, like a pipe. Set it before the points.</summary>
    public bool LiesFlatOnGround { get; set; }

    public IReadOnlyList<Vector3> Points => points;

    public Colour Colour
    {
        get => palette.Colours[0].Colour;
        set
        {
            if (value == Colour)
                return;
            palette = ModelPalette.GetSingleColourPalette(value);
            UpdateMeshes();
        }
    }

    public void SetPoints(ReadOnlySpan<Vector3> worldPoints)
    {
        points.Clear();
        points.AddRange(worldPoints);
        stripMesh = null;
        UpdateMeshes();
    }

    void UpdateMeshes()
    {
        if (!IsWorking)
            return;

        if (LiesFlatOnGround)
            UpdateStrip();
        else
            UpdateBars();
    }

    void UpdateStrip()
    {
        RemoveMeshes();
        if (points.Count < 2)
            return;

        // builds the mesh only if SetPoints was called since the last time
        stripMesh ??= BuildStrip();
        meshes.Add(World.RenderScene.Add(new(stripMesh), palette, castsShadow: false));
    }

    /// <summary>Places a bar between each two points. Bars that aren't needed now become invisible, and are used again later.</summary>
    void UpdateBars()
    {
        var sectionCount = points.Count - 1;
        while (meshes.Count < sectionCount)
            meshes.Add(World.RenderScene.Add(new(barMesh), palette, castsShadow: false));

        for (var index = 0; index < meshes.Count; index++)
        {
            var bar = meshes[index];
            bar.IsVisible = index < sectionCount;
            if (!bar.IsVisible)
                continue;

            var section = points[index + 1] - points[index];
            bar.Palette = palette;
            bar.WorldMatrix = Matrix4x4.CreateScale(LineWidthMetres, LineWidthMetres, section.Length())
                * Matrix4x4.CreateFromQuaternion(Maths.DirectionToRotation(section))
                * Matrix4x4.CreateTranslation(points[index]);
        }
    }

    void RemoveMeshes()
    {
        foreach (var mesh in meshes)
            World.RenderScene.Remove(mesh);
        meshes.Clear();
    }

    protected internal override void OnEnabled() => UpdateMeshes();

    protected internal override void OnDisabled() => RemoveMeshes();

    MeshData BuildStrip()
    {
        var mesh = new MeshBuilder();
        new FlatStripShape([.. points], LineWidthMetres).AddTo(mesh);
        return mesh.Build();
    }

    static MeshData BuildBar()
    {
        var mesh = new MeshBuilder();
        new TubeShape([Vector3.Zero, Vector3.UnitZ], Radius: 0.5f, Sides: 8, IsClosed: false).AddTo(mesh);
        return mesh.Build();
    }
}
