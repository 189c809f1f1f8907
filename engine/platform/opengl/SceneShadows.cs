namespace Engine.Platform;

/// <summary>Draws the shadow map of a 3D scene, and a height map with which the shader darkens places beside higher objects. The shadows of still objects are
/// drawn once and reused. Only the shadows of moving objects are drawn in each frame. In the next frame, the still shadows are copied over them.</summary>
sealed unsafe class SceneShadows(SceneRenderer renderer, RenderQuality quality, bool isLarge)
{
    const int HeightSize = 512;

    /// <summary>Metres above which a height makes no difference for the surfaces below it.</summary>
    const float MaxWallHeight = 5;

    /// <summary>The heights are blurred up to 2.6 metres to each side, in six steps.</summary>
    const float BlurStepMetres = 2.6f / 6;

    /// <summary>The width of a shadow's soft edge to each side, in metres.</summary>
    const float SoftEdge = 0.26f;

    /// <summary>The most metres that the shadow map covers.</summary>
    const float MaxCoveredLength = 240;

    /// <summary>The field of view of a camera without perspective.</summary>
    const float NoPerspective = 0;

    readonly DepthMap shadow = new(GetMapSize(quality, isLarge), comparesDepths: true);
    readonly DepthMap? stillShadow = isLarge ? new DepthMap(GetMapSize(quality, isLarge), comparesDepths: false) : null;

    /// <summary>The areas of the shadow map on which the shadows of moving objects were drawn in the last frame.</summary>
    readonly List<PixelArea> movingShadowAreas = [];
    readonly DepthMap? depthFromAbove = isLarge ? new DepthMap(HeightSize, comparesDepths: false) : null;
    readonly GlHeightMap? halfBlurredHeights = isLarge ? new GlHeightMap(HeightSize) : null, heights = isLarge ? new GlHeightMap(HeightSize) : null;
    ShadowContent? drawnContent;
    Box3 coveredBox;
    bool areHeightsStale;

    public RenderQuality Quality => quality;
    public int ShadowTextureId => shadow.TextureId;
    public int HeightTextureId => heights?.TextureId ?? 0;
    public Matrix4x4 WorldToShadow { get; private set; }

    /// <summary>The numbers that convert x and z in the world to a position on the height map: subtract the first two, then multiply by the last two.</summary>
    public Vector4 HeightMapRegion { get; private set; }

    /// <summary>The numbers that convert a position on the height map back to x and z in the world: multiply by the first two, then add the last two.</summary>
    public Vector4 HeightMapToLand => new(1 / HeightMapRegion.Z, 1 / HeightMapRegion.W, HeightMapRegion.X, HeightMapRegion.Y);

    /// <summary>How far a shadow's soft edge extends to each side, as a fraction of the shadow map.</summary>
    public float SoftEdgeWidth { get; private set; }

    /// <summary>Metres above a surface at which its shadow is looked up, so that it doesn't cast a shadow on itself.</summary>
    public float ShadowBias { get; private set; }

    /// <summary>Returns the width and height of the shadow map in pixels.</summary>
    static int GetMapSize(RenderQuality quality, bool isLarge)
    {
        if (!isLarge)
            return 512;
        return quality == RenderQuality.Low ? 3072 : 4096;
    }

    /// <summary>Returns how many metres the shadow map covers. It covers less if the camera is near the place at which it looks. The shadows are then
    /// sharper.</summary>
    static float GetCoveredLength(float viewDistance)
    {
        const float ShortLength = MaxCoveredLength * 0.4f, MiddleLength = MaxCoveredLength * 0.64f;
        var neededLength = viewDistance * 4;
        if (neededLength < ShortLength)
            return ShortLength;
        return neededLength < MiddleLength ? MiddleLength : MaxCoveredLength;
    }

    /// <summary>Brings the shadows up to date. Call this before the scene is drawn.</summary>
    public void Update(RenderScene renderScene, in CameraView view)
    {
        var isNewScene = drawnContent?.RenderScene != renderScene;
        var hasRedrawnStillShadows = RedrawStillShadowsIfChanged(renderScene, view);
        if (hasRedrawnStillShadows)
            areHeightsStale = true;

        // The height map is drawn one frame after the shadow map, so that no frame takes long. For a new scene, both are drawn in this frame.
        var mustWait = hasRedrawnStillShadows && !isNewScene;
        if (areHeightsStale && !mustWait)
        {
            DrawHeights(renderScene.StillShadowCasters, coveredBox);
            areHeightsStale = false;
        }

        if (stillShadow is not null)
            DrawMovingShadows(renderScene.MovingShadowCasters, stillShadow);
    }

    /// <summary>Draws the shadows of still objects again if these objects, the light or the covered area have changed. Returns true if it has drawn
    /// them.</summary>
    bool RedrawStillShadowsIfChanged(RenderScene renderScene, in CameraView view)
    {
        var bounds = renderScene.ShadowBounds;
        if (bounds.IsEmpty)
            bounds = new Box3(Vector3.Zero, Vector3.One);
        var area = ChooseCoveredArea(bounds, view);

        var content = new ShadowContent(renderScene, renderScene.StillShadowVersion, area.Centre, area.Length, renderScene.TurnedSunDirection);
        if (content == drawnContent)
            return false;

        drawnContent = content;
        coveredBox = area.GetBox(minHeight: bounds.Min.Y, maxHeight: bounds.Max.Y);
        DrawStillShadows(renderScene.StillShadowCasters, coveredBox, content.SunDirection);
        return true;
    }

    /// <summary>Returns the area that the shadow map covers: the whole scene or, if that is too large, the area around the place at which the camera
    /// looks.</summary>
    static CoveredArea ChooseCoveredArea(in Box3 sceneBounds, in CameraView view)
    {
        var land = new Box2(new(sceneBounds.Min.X, sceneBounds.Min.Z), new(sceneBounds.Max.X, sceneBounds.Max.Z));
        var isSmallScene = land.Width <= MaxCoveredLength && land.Height <= MaxCoveredLength;
        if (isSmallScene)
            return new(land, land.Centre, MaxCoveredLength);

        var viewDistance = GetViewDistance(view);
        var viewedPlace = view.Position + view.Direction * viewDistance;
        var length = GetCoveredLength(viewDistance);

        // the covered area moves in large steps, because the shadow map must be drawn anew after each of them
        var step = length / 6;
        var centre = new Vector2(MathF.Round(viewedPlace.X / step), MathF.Round(viewedPlace.Z / step)) * step;
        var coveredLand = land.Intersect(new Box2(centre, centre).Grow(length / 2));

        // the camera looks at a place outside the scene, but the shadow map must cover something
        if (coveredLand.IsEmpty)
            coveredLand = new Box2(centre, centre).Grow(1);
        return new(coveredLand, centre, length);
    }

    /// <summary>Returns the distance from the camera to the ground at which it looks. For a view that is almost horizontal or goes very far, returns an assumed
    /// distance.</summary>
    static float GetViewDistance(in CameraView view)
    {
        var looksDown = view.Direction.Y < -0.05f;
        if (!looksDown)
            return MaxCoveredLength * 0.4f;
        return MathF.Min(view.Position.Y / -view.Direction.Y, MaxCoveredLength * 0.6f);
    }

    /// <summary>Replaces the shadows of moving objects from the last frame by the shadows of still objects, and then draws the new ones.</summary>
    void DrawMovingShadows(MeshInstanceList casters, DepthMap stillShadow)
    {
        foreach (var area in movingShadowAreas)
            stillShadow.CopyTo(shadow, area.Left, area.Bottom, area.Right, area.Top);
        movingShadowAreas.Clear();
        if (casters.InstanceCount == 0)
            return;

        shadow.BeginDrawing();
        renderer.DrawDepth(casters, WorldToShadow);
        RememberMovingShadowAreas(casters);
    }

    /// <summary>Stores where the shadows are, so that they can be replaced in the next frame.</summary>
    void RememberMovingShadowAreas(MeshInstanceList casters)
    {
        foreach (var range in casters.SameMeshRanges)
            foreach (var caster in casters.Instances.Slice(range.Start, range.Count))
            {
                var boundsOnMap = range.Mesh.Bounds.Transform(caster.WorldMatrix * WorldToShadow);
                movingShadowAreas.Add(GetPixelArea(boundsOnMap));
            }
    }

    /// <summary>Converts an area of the shadow map from coordinates between -1 and 1 to pixels, and enlarges it a little.</summary>
    PixelArea GetPixelArea(in Box3 mapArea) => new(
        Left: ToPixel(mapArea.Min.X, margin: -1),
        Bottom: ToPixel(mapArea.Min.Y, margin: -1),
        Right: ToPixel(mapArea.Max.X, margin: 2),
        Top: ToPixel(mapArea.Max.Y, margin: 2));

    int ToPixel(float mapPosition, int margin) => (int)Math.Clamp((mapPosition * 0.5f + 0.5f) * shadow.Size + margin, 0, shadow.Size);

    /// <summary>Draws the shadows of still objects into the shadow map, and keeps a copy of them.</summary>
    void DrawStillShadows(MeshInstanceList casters, in Box3 box, Vector3 sunDirection)
    {
        var coveredMetres = LookFromSun(box, sunDirection);
        SetSoftEdge(coveredMetres);

        shadow.ClearAndBeginDrawing();
        renderer.DrawDepth(casters, WorldToShadow);
        movingShadowAreas.Clear();
        if (stillShadow is not null)
            shadow.CopyTo(stillShadow, left: 0, bottom: 0, right: shadow.Size, top: shadow.Size);
    }

    /// <summary>Calculates <see cref="WorldToShadow"/> for a view from the sun that shows a whole box, with a small margin. Returns how many metres this view
    /// covers.</summary>
    float LookFromSun(in Box3 box, Vector3 sunDirection)
    {
        const float Margin = 0.5f, DepthMargin = 1;
        var view = new CameraView(box.Centre, -sunDirection, VerticalFieldOfViewDegrees: NoPerspective);
        var width = box.GetLengthAlong(view.Right);
        var height = box.GetLengthAlong(view.Up);
        var depth = box.GetLengthAlong(sunDirection);

        // moves the viewer out of the box, towards the sun
        var position = box.Centre + sunDirection * (depth / 2 + DepthMargin);
        view = view with { Position = position, Height = height + Margin, Near = 0, Far = depth + 2 * DepthMargin };
        WorldToShadow = view.GetViewProjectionMatrix(aspectRatio: (width + Margin) / (height + Margin));
        return MathF.Max(width, height);
    }

    /// <summary>Calculates <see cref="SoftEdgeWidth"/> and <see cref="ShadowBias"/> for a shadow map that covers this many metres.</summary>
    void SetSoftEdge(float coveredMetres)
    {
        var softEdge = quality == RenderQuality.Low ? 0 : SoftEdge;
        SoftEdgeWidth = softEdge / coveredMetres;

        var metresPerPixel = coveredMetres / shadow.Size;
        ShadowBias = metresPerPixel * 1.5f + softEdge * 0.8f;
    }

    /// <summary>Draws the height map of the box. With it, the shader darkens places beside higher objects.</summary>
    void DrawHeights(MeshInstanceList casters, in Box3 box)
    {
        // the map's first corner is at the smallest x and the largest z
        var mapCorner = new Vector2(box.Min.X, box.Max.Z);
        HeightMapRegion = new Vector4(mapCorner, 1 / box.Size.X, -1 / box.Size.Z);
        if (depthFromAbove is null)
            return;

        // looks down from one metre above the highest object to one metre below the lowest one
        var cameraHeight = box.Max.Y + 1;
        var farDistance = box.Size.Y + 2;
        var view = new CameraView(box.Centre with { Y = cameraHeight }, Direction: -Vector3.UnitY,
            VerticalFieldOfViewDegrees: NoPerspective, Near: 0, Far: farDistance, Height: box.Size.Z);
        depthFromAbove.ClearAndBeginDrawing();
        renderer.DrawDepth(casters, view.GetViewProjectionMatrix(aspectRatio: box.Size.X / box.Size.Z));

        // the steps as fractions of the map
        var stepAlongX = new Vector2(BlurStepMetres / box.Size.X, 0);
        var stepAlongZ = new Vector2(0, BlurStepMetres / box.Size.Z);
        renderer.ConvertAndBlurHeights(depthFromAbove, halfBlurredHeights!, stepAlongX, cameraHeight, farDistance, MaxWallHeight);
        renderer.BlurHeights(halfBlurredHeights!, heights!, stepAlongZ);
    }

    public void Release()
    {
        shadow.Dispose();
        stillShadow?.Dispose();
        depthFromAbove?.Dispose();
        halfBlurredHeights?.Dispose();
        heights?.Dispose();
    }

    /// <summary>Everything that determines the shadows of still objects. They are drawn again when it changes.</summary>
    readonly record struct ShadowContent(RenderScene RenderScene, int Version, Vector2 AreaCentre, float AreaLength, Vector3 SunDirection);

    /// <summary>The area that the shadow map covers.</summary>
    /// <param name="Land">The part of the scene that is in this area: x, and z as y.</param>
    /// <param name="Centre">The middle of the area.</param>
    /// <param name="Length">The length of each side of the area.</param>
    readonly record struct CoveredArea(Box2 Land, Vector2 Centre, float Length)
    {
        /// <summary>Returns the part of the scene that is in this area and between two heights.</summary>
        public Box3 GetBox(float minHeight, float maxHeight) =>
            new(new Vector3(Land.Min.X, minHeight, Land.Min.Y), new Vector3(Land.Max.X, maxHeight, Land.Max.Y));
    }

    /// <summary>A rectangle on the shadow map, in pixels.</summary>
    readonly record struct PixelArea(int Left, int Bottom, int Right, int Top);
}
