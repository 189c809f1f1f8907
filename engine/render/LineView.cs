namespace Engine;

/// <summary>Draws a line through points in the world, such as a route on a map.</summary>
public sealed class LineView : Component
{
    static readonly MeshData bar = BuildBar();

    readonly List<Vector3> points = [];
    readonly List<SceneMesh> items = [];
    MeshData? strip;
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
            Update();
        }
    }

    public void SetPoints(ReadOnlySpan<Vector3> worldPoints)
    {
        points.Clear();
        points.AddRange(worldPoints);
        strip = null;
        Update();
    }

    void Update()
    {
        if (!IsWorking)
            return;

        if (LiesFlatOnGround)
        {
            UpdateStrip();
            return;
        }

        while (items.Count < points.Count - 1)
            items.Add(World.RenderScene.Add(new(bar), palette, castsShadow: false));
        for (var index = 0; index < items.Count; index++)
        {
            var item = items[index];
            item.IsVisible = index + 1 < points.Count;
            if (!item.IsVisible)
                continue;
            var section = points[index + 1] - points[index];
            item.Palette = palette;
            item.WorldMatrix = Matrix4x4.CreateScale(LineWidthMetres, LineWidthMetres, section.Length())
                * Matrix4x4.CreateFromQuaternion(Maths.DirectionToRotation(section)) * Matrix4x4.CreateTranslation(points[index]);
        }
    }

    void UpdateStrip()
    {
        Clear();
        if (points.Count < 2)
            return;

        strip ??= BuildStrip();
        items.Add(World.RenderScene.Add(new(strip), palette, castsShadow: false));
    }

    MeshData BuildStrip()
    {
        var mesh = new MeshBuilder();
        new FlatStripShape([.. points], LineWidthMetres).AddTo(mesh);
        return mesh.Build();
    }

    protected internal override void OnEnabled() => Update();

    protected internal override void OnDisabled() => Clear();

    void Clear()
    {
        foreach (var item in items)
            World.RenderScene.Remove(item);
        items.Clear();
    }

    static MeshData BuildBar()
    {
        var mesh = new MeshBuilder();
        new TubeShape([Vector3.Zero, Vector3.UnitZ], 0.5f, 8, false).AddTo(mesh);
        return mesh.Build();
    }
}
