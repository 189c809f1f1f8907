namespace Engine.Platform;

/// <summary>Draws the shadow map of a 3D scene, and a height map with which the shader darkens places beside higher objects. The shadows of still objects are
/// drawn once and reused. Only the shadows of moving objects are drawn in each frame. In the next frame, the still shadows are copied over them.</summary>
sealed unsafe class SceneShadows(SceneRenderer renderer, RenderQuality quality, bool isLarge)
{
    const int HeightSize = 512;
    const float MaxWallHeight = 5, SoftEdge = 0.26f, MaxCoveredLength = 240;

    readonly DepthMap shadow = new(GetMapSize(quality, isLarge), comparesDepths: true);
    readonly DepthMap? stillShadow = isLarge ? new DepthMap(GetMapSize(quality, isLarge), comparesDepths: false) : null;
    readonly List<(int Left, int Low, int Right, int High)> changedAreas = [];
    readonly DepthMap? depthFromAbove = isLarge ? new DepthMap(HeightSize, comparesDepths: false) : null;
    readonly GlHeightMap? halfBlurredHeights = isLarge ? new GlHeightMap(HeightSize) : null, heights = isLarge ? new GlHeightMap(HeightSize) : null;
    RenderScene? drawnScene;
    int version = -1;
    Vector2 centre;
    Vector3 sun;
    float coveredLength;
    Box3 coveredBox;
    bool areHeightsStale;

    public RenderQuality Quality => quality;
    public int ShadowTextureId => shadow.TextureId;
    public int HeightTextureId => heights?.TextureId ?? 0;
    public Matrix4x4 WorldToShadow { get; private set; }

    /// <summary>The numbers that convert x and z in the world to a position on the height map: subtract the first two, then multiply by the last two.</summary>
    public Vector4 HeightMapRegion { get; private set; }

    /// <summary>How far a shadow's soft edge extends to each side, as a fraction of the shadow map.</summary>
    public float SoftEdgeWidth { get; private set; }

    /// <summary>Metres above a surface at which its shadow is looked up, so that it doesn't cast a shadow on itself.</summary>
    public float ShadowBias { get; private set; }

    static int GetMapSize(RenderQuality quality, bool isLarge) => !isLarge ? 512 : quality == RenderQuality.Low ? 3072 : 4096;

    /// <summary>Returns how many metres the shadow map covers. It covers less if the camera is near the place at which it looks. The shadows are then
    /// sharper.</summary>
    static float GetCoveredLength(float viewDistance) => (viewDistance * 4) switch
    {
        var needed when needed < MaxCoveredLength * 0.4f => MaxCoveredLength * 0.4f,
        var needed when needed < MaxCoveredLength * 0.64f => MaxCoveredLength * 0.64f,
        _ => MaxCoveredLength,
    };

    public void Update(RenderScene renderScene, in CameraView view)
    {
        if (drawnScene != renderScene)
        {
            drawnScene = renderScene;
            version = -1;
            HeightMapRegion = default;
        }

        var bounds = renderScene.ShadowBounds;
        if (bounds.IsEmpty)
            bounds = new Box3(Vector3.Zero, Vector3.One);
        var least = new Vector2(bounds.Min.X, bounds.Min.Z);
        var most = new Vector2(bounds.Max.X, bounds.Max.Z);
        var middle = (least + most) / 2;
        var reach = MaxCoveredLength;
        if (most.X - least.X > reach || most.Y - least.Y > reach)
        {
            // The shadow map can't cover such a large scene. It covers the area around the place at which the camera looks. This is the distance to that place.
            var distance = view.Direction.Y < -0.05f ? MathF.Min(view.Position.Y / -view.Direction.Y, reach * 0.6f) : reach * 0.4f;
            reach = GetCoveredLength(distance);
            var focus = view.Position + view.Direction * distance;

            // the covered area moves in large steps, because the shadow map must be drawn anew after each of them
            var stride = reach / 6;
            middle = new Vector2(MathF.Round(focus.X / stride), MathF.Round(focus.Z / stride)) * stride;
            (least, most) = (Vector2.Max(least, middle - new Vector2(reach / 2)), Vector2.Min(most, middle + new Vector2(reach / 2)));
            if (least.X >= most.X || least.Y >= most.Y)
            {
                least = middle - Vector2.One;
                most = middle + Vector2.One;
            }
        }

        if (version != renderScene.ShadowVersion || centre != middle || coveredLength != reach || sun != renderScene.TurnedSunDirection)
        {
            version = renderScene.ShadowVersion;
            centre = middle;
            coveredLength = reach;
            sun = renderScene.TurnedSunDirection;
            coveredBox = new Box3(new Vector3(least.X, bounds.Min.Y, least.Y), new Vector3(most.X, bounds.Max.Y, most.Y));
            DrawStillShadows(renderScene, coveredBox);

            // the height map is drawn one frame after the shadow map, so that no frame takes long; if there is no height map yet, both are drawn in this
            // frame
            areHeightsStale = HeightMapRegion != default;
            if (!areHeightsStale)
                DrawHeights(renderScene, coveredBox);
        }
        else if (areHeightsStale)
        {
            areHeightsStale = false;
            DrawHeights(renderScene, coveredBox);
        }

        if (stillShadow is not null)
            DrawMovingShadows(renderScene.MovingShadowCasters, stillShadow);
    }

    void DrawMovingShadows(MeshInstanceList casters, DepthMap still)
    {
        foreach (var (left, low, right, high) in changedAreas)
            still.CopyTo(shadow, left, low, right, high);
        changedAreas.Clear();
        if (casters.InstanceCount == 0)
            return;

        foreach (var range in casters.SameMeshRanges)
            foreach (var caster in casters.Instances.Slice(range.Start, range.Count))
                changedAreas.Add(GetPixelArea(range.Mesh.Bounds.Transform(caster.WorldMatrix * WorldToShadow)));
        shadow.ResumeDrawing();
        renderer.DrawDepth(casters, WorldToShadow);
    }

    (int, int, int, int) GetPixelArea(in Box3 box) => (ToPixel(box.Min.X, -1), ToPixel(box.Min.Y, -1), ToPixel(box.Max.X, 2), ToPixel(box.Max.Y, 2));

    int ToPixel(float mapPosition, int margin) => (int)Math.Clamp((mapPosition * 0.5f + 0.5f) * shadow.Size + margin, 0, shadow.Size);

    void DrawStillShadows(RenderScene renderScene, in Box3 box)
    {
        var view = new CameraView(box.Centre, -sun, 0);
        var size = Vector3.Abs(view.Right) * box.Size;
        var right = SumComponents(size);
        var up = SumComponents(Vector3.Abs(view.Up) * box.Size);
        var deep = SumComponents(Vector3.Abs(sun) * box.Size);
        view = view with { Position = box.Centre + sun * (deep / 2 + 1), Height = up + 0.5f, Near = 0, Far = deep + 2 };
        WorldToShadow = view.GetViewProjectionMatrix((right + 0.5f) / (up + 0.5f));
        var width = MathF.Max(right, up);
        var edge = quality == RenderQuality.Low ? 0 : SoftEdge;
        SoftEdgeWidth = edge / width;
        ShadowBias = width / shadow.Size * 1.5f + edge * 0.8f;
        shadow.BeginDrawing();
        renderer.DrawDepth(renderScene.StillShadowCasters, WorldToShadow);
        changedAreas.Clear();
        if (stillShadow is not null)
            shadow.CopyTo(stillShadow, 0, 0, shadow.Size, shadow.Size);
    }

    void DrawHeights(RenderScene renderScene, in Box3 box)
    {
        HeightMapRegion = new Vector4(box.Min.X, box.Max.Z, 1 / box.Size.X, -1 / box.Size.Z);
        if (depthFromAbove is null)
            return;

        var down = new CameraView(box.Centre with { Y = box.Max.Y + 1 }, -Vector3.UnitY, 0, 0, box.Size.Y + 2, box.Size.Z);
        depthFromAbove.BeginDrawing();
        renderer.DrawDepth(renderScene.StillShadowCasters, down.GetViewProjectionMatrix(box.Size.X / box.Size.Z));
        var step = 2.6f / 6;
        var range = new Vector4(box.Max.Y + 1, box.Size.Y + 2, MaxWallHeight, 0);
        renderer.BlurHeights(depthFromAbove.TextureId, halfBlurredHeights!, new Vector4(step / box.Size.X, 0, 1, 0), range);
        renderer.BlurHeights(halfBlurredHeights!.TextureId, heights!, new Vector4(0, step / box.Size.Z, 0, 0), range);
    }

    static float SumComponents(Vector3 parts) => parts.X + parts.Y + parts.Z;

    public void Release()
    {
        shadow.Dispose();
        stillShadow?.Dispose();
        depthFromAbove?.Dispose();
        halfBlurredHeights?.Dispose();
        heights?.Dispose();
    }
}
