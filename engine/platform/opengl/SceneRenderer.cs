namespace Engine.Platform;

/// <summary>Draws 3D scenes on the graphics card.</summary>
sealed unsafe class SceneRenderer
{
    /// <summary>The id of the framebuffer that the window shows.</summary>
    public const int WindowFramebuffer = 0;

    const int SamplesPerPixel = 4;

    /// <summary>The first of the four shader inputs that contain a <see cref="MeshInstance"/>. Those before it contain a <see cref="Vertex"/>.</summary>
    const int FirstInstanceInput = 3, InstanceInputCount = 4;

    /// <summary>The texture units from which the surface shader reads.</summary>
    const int PaletteUnit = 0, ShadowUnit = 1, HeightUnit = 2;

    /// <summary>The number of triangle corners that are collected before the graphics driver is told to start drawing them.</summary>
    const int CornersPerFlush = 50_000;

    readonly GlMeshBuffer meshes = new();
    readonly PaletteTexture palettes = new();
    readonly RenderTarget screenTarget = new(), textureTarget = new();
    readonly ShaderProgram depthProgram = new(SceneShaders.CreateDepthShader()), skyProgram = new(SceneShaders.CreateSky()),
        heightsProgram = new ShaderProgram(SceneShaders.CreateHeights()).AssignTextureUnits("source"),
        smoothingProgram = new ShaderProgram(SceneShaders.CreateSmoothing()).AssignTextureUnits("source");
    readonly Dictionary<SurfaceShaderVariant, ShaderProgram> surfacePrograms = [];
    SceneData sceneData;
    SceneShadows? worldShadows, smallShadows;
    readonly MeshInstanceList visibleCasters = new();

    /// <summary>Says how the shaders read the vertices and instances. The empty one is for shaders that need neither.</summary>
    readonly int vertexArray = GlObjects.CreateVertexArray(), emptyVertexArray = GlObjects.CreateVertexArray();
    readonly int instanceBuffer = GlObjects.CreateBuffer();
    int linkedBufferVersion, cornersSinceFlush;

    /// <summary>The resolution of the 3D world as a fraction of the screen's width and height.</summary>
    public float ResolutionScale { get; set; } = 1;

    /// <summary>Removes all meshes from the graphics card that aren't visible any more.</summary>
    public void RemoveUnseenMeshes() => meshes.RemoveUnseen();

    /// <summary>Draws a 3D scene into a framebuffer of this size.</summary>
    public void Draw(RenderScene renderScene, in CameraView view, RenderQuality quality,
        int framebuffer, int width, int height, int layerMask, bool isOverlay = false)
    {
        var isWindow = framebuffer == WindowFramebuffer;
        var scale = isWindow ? ResolutionScale : 1;
        var aspectRatio = width / (float)height;
        renderScene.SelectVisible(view, aspectRatio, (int)(height * scale), quality, layerMask);
        palettes.UploadNewPalettes();
        meshes.DrawCount++;

        Gl.Disable(Gl.Blend);
        Gl.Enable(Gl.DepthTest);
        Gl.Enable(Gl.CullFace);
        Gl.DepthMask(1);
        var shadows = GetShadows(renderScene, quality);
        shadows.Update(renderScene, view);

        // several samples per pixel would be too slow for a window with low quality, so its edges are smoothed afterwards
        var isSmoothedLater = isWindow && quality == RenderQuality.Low;
        var target = isWindow ? screenTarget : textureTarget;
        Gl.Disable(Gl.ScissorTest);
        target.BeginDrawing((int)MathF.Ceiling(width * scale), (int)MathF.Ceiling(height * scale), isSmoothedLater ? 1 : SamplesPerPixel);
        ClearTarget(renderScene);

        // the first row of a texture is at the top, that of the window at the bottom, so pictures for textures are drawn upside down
        var upwards = isWindow ? 1 : -1;
        var toPicture = view.GetViewProjectionMatrix(aspectRatio) * Matrix4x4.CreateScale(1, upwards, 1);
        var pass = new ScenePass(renderScene, view.Position, toPicture, quality, shadows);
        sceneData = CreateSceneData(pass);

        // upside down, the front of a surface looks like its back
        Gl.CullFaces(isWindow ? Gl.Back : Gl.Front);
        for (var kind = SurfaceKind.Plain; kind < SurfaceKind.Soft; kind++)
            DrawSurfaces(kind, pass);
        if (renderScene.HasSky && !isOverlay)
            DrawSky(view, aspectRatio, upwards);
        DrawSoftSurfaces(pass);
        Gl.CullFaces(Gl.Back);

        if (isSmoothedLater)
            DrawSmoothed(target, width, height);
        else
            target.CopyTo(framebuffer, width, height);
    }

    /// <summary>Clears the depths and, if there is no sky, makes the background transparent.</summary>
    static void ClearTarget(RenderScene renderScene)
    {
        if (renderScene.HasSky)
        {
            // keeps the colours: the sky covers them, or the scene is an overlay, which is drawn on top of them
            Gl.Clear(Gl.DepthBit);
            return;
        }

        Gl.ClearColour(0, 0, 0, 0);
        Gl.Clear(Gl.DepthBit | Gl.ColourBit);
    }

    /// <summary>Draws partly transparent surfaces, such as smoke, over everything else.</summary>
    void DrawSoftSurfaces(in ScenePass pass)
    {
        var hasSoftSurfaces = pass.RenderScene.GetVisibleInstances(SurfaceKind.Soft).InstanceCount > 0;
        if (!hasSoftSurfaces)
            return;

        Gl.Enable(Gl.Blend);
        Gl.BlendFunction(Gl.One, Gl.OneMinusSourceAlpha);
        // doesn't store the depths of these surfaces, so that they hide nothing that is drawn later
        Gl.DepthMask(0);
        DrawSurfaces(SurfaceKind.Soft, pass);
        Gl.DepthMask(1);
        Gl.Disable(Gl.Blend);
    }

    /// <summary>Draws a picture on the whole window, and smooths its jagged edges.</summary>
    void DrawSmoothed(RenderTarget source, int width, int height)
    {
        Gl.BindFramebuffer(Gl.Framebuffer, WindowFramebuffer);
        Gl.Viewport(0, 0, width, height);
        Gl.Disable(Gl.DepthTest);

        Gl.UseProgram(smoothingProgram.Id);
        var pixelSize = new Vector2(1f / source.Width, 1f / source.Height);
        Shader.SetUniform(smoothingProgram.PixelSize, new Vector4(pixelSize, 0, 0));
        BindTexture(unit: 0, source.TextureId);
        RunShaderForAllPixels();
    }

    /// <summary>Runs the current shader for each pixel of the picture.</summary>
    void RunShaderForAllPixels()
    {
        // the three corners of a triangle that is larger than the picture
        Gl.BindVertexArray(emptyVertexArray);
        Gl.DrawArrays(Gl.Triangles, 0, 3);
    }

    /// <summary>Returns the shadow maps for a scene. The 3D world, which is the only scene with a sky, has its own maps. All other scenes share one
    /// set, because they are only small pictures.</summary>
    SceneShadows GetShadows(RenderScene renderScene, RenderQuality quality)
    {
        if (renderScene.HasSky)
            return GetOrCreateShadows(ref worldShadows, quality, isLarge: true);
        return GetOrCreateShadows(ref smallShadows, quality, isLarge: false);
    }

    SceneShadows GetOrCreateShadows(ref SceneShadows? shadows, RenderQuality quality, bool isLarge)
    {
        if (shadows is not null && shadows.Quality == quality)
            return shadows;

        shadows?.Release();
        shadows = new SceneShadows(this, quality, isLarge);
        return shadows;
    }

    static SceneData CreateSceneData(in ScenePass pass)
    {
        var scene = pass.RenderScene;
        var light = scene.Lighting;
        var shadows = pass.Shadows;
        return new SceneData
        {
            ViewerPosition = pass.ViewerPosition,
            // starts again at 0 each hour, because a float is too imprecise for more seconds
            AnimationSeconds = (float)(scene.AnimationSeconds % 3600),
            SunDirection = scene.TurnedSunDirection,
            SunLight = light.LinearSunLight,
            SkyLight = light.LinearSkyLight,
            GroundLight = light.LinearGroundLight,
            HorizonColour = light.HorizonColour.ToLinear(),
            ZenithColour = light.ZenithColour.ToLinear(),
            SnowStrength = light.SnowStrength,
            Gloom = light.Gloom,
            Greyness = scene.Greyness,
            HazeStart = scene.HasSky ? light.HazeStart : float.MaxValue,
            HazeStrengthPerMetre = 1 / (light.HazeEnd - light.HazeStart),
            Cloud = GetCloud(scene.AnimationSeconds, light.CloudStrength),
            ShadowEdgeWidth = shadows.SoftEdgeWidth,
            ShadowBias = shadows.ShadowBias,
            HeightMapRegion = shadows.HeightMapRegion,
            HeightMapToLand = shadows.HeightMapToLand,
        };
    }

    /// <summary>Returns the cloud whose shadow moves over the land: x, z, 1 / radius and strength. Every 95 seconds, a new cloud comes from the
    /// west.</summary>
    static Vector4 GetCloud(double time, float strength)
    {
        const int SecondsPerCloud = 95, MetresPerSecond = 6, StartX = -280, MaxZ = 70, MiddleRadius = 34, RadiusVariation = 8;
        var cloudNumber = Math.Floor(time / SecondsPerCloud);
        var elapsedSeconds = time % SecondsPerCloud;
        var x = (float)elapsedSeconds * MetresPerSecond + StartX;

        // the sines give each cloud another path and another size
        var z = (float)(Math.Sin(cloudNumber * 2.4) * MaxZ);
        var radius = MiddleRadius + (float)Math.Sin(cloudNumber * 5.1) * RadiusVariation;
        return new Vector4(x, z, 1 / radius, strength);
    }

    void DrawSurfaces(SurfaceKind kind, in ScenePass pass)
    {
        var instances = pass.RenderScene.GetVisibleInstances(kind);
        if (instances.InstanceCount == 0)
            return;

        var variant = SurfaceShaderVariant.SelectForScene(pass.RenderScene, kind, pass.Quality);
        var program = GetSurfaceProgram(variant);
        Gl.UseProgram(program.Id);
        BindTexture(PaletteUnit, palettes.TextureId);
        BindTexture(ShadowUnit, pass.Shadows.ShadowTextureId);
        BindTexture(HeightUnit, pass.Shadows.HeightTextureId);
        Shader.SetUniform(program.ToPicture, pass.ToPicture);
        Shader.SetUniform(program.ToShadow, pass.Shadows.WorldToShadow);
        Shader.SetUniform(program.Scene, sceneData.AsVectors());
        if (variant.MaxLamps > 0)
            SetLamps(program, pass.RenderScene.Lamps, pass.ViewerPosition, variant.MaxLamps);
        DrawInstances(instances);
    }

    ShaderProgram GetSurfaceProgram(SurfaceShaderVariant variant)
    {
        if (surfacePrograms.TryGetValue(variant, out var existing))
            return existing;

        // these textures are read from PaletteUnit, ShadowUnit and HeightUnit
        var program = new ShaderProgram(SceneShaders.CreateSurfaceShader(variant)).AssignTextureUnits("palettes", "shadow", "heights");
        surfacePrograms[variant] = program;
        return program;
    }

    /// <summary>Passes the lamps nearest to the viewer to the shader. If there are fewer than <paramref name="count"/>, the shader's other lamps stay
    /// dark.</summary>
    static void SetLamps(ShaderProgram program, List<Lamp> lamps, Vector3 viewerPosition, int count)
    {
        // the shader reads two vectors for each lamp
        Span<Vector4> lampData = stackalloc Vector4[count * 2];
        Lamp? lamp = null;
        for (var index = 0; index < count; index++)
        {
            lamp = FindNextNearestLamp(lamps, viewerPosition, previousLamp: lamp);
            if (lamp is null)
                break;

            lampData[index * 2] = new Vector4(lamp.Object.Position, 1 / (lamp.LightRadius * lamp.LightRadius));
            lampData[index * 2 + 1] = new Vector4(lamp.Colour.ToLinear() * lamp.Intensity, 0);
        }

        Shader.SetUniform(program.Lamps, lampData);
    }

    /// <summary>Returns the nearest of the lamps that are farther from the viewer than the previous one; null if there are none.</summary>
    /// <param name="previousLamp">Null to get the nearest of all lamps.</param>
    static Lamp? FindNextNearestLamp(List<Lamp> lamps, Vector3 viewerPosition, Lamp? previousLamp)
    {
        var previousDistance = previousLamp is null ? -1 : Vector3.DistanceSquared(previousLamp.Object.Position, viewerPosition);
        Lamp? nextLamp = null;
        var nextDistance = float.MaxValue;
        foreach (var lamp in lamps)
        {
            var distance = Vector3.DistanceSquared(lamp.Object.Position, viewerPosition);
            if (distance > previousDistance && distance < nextDistance)
            {
                nextLamp = lamp;
                nextDistance = distance;
            }
        }

        return nextLamp;
    }

    /// <summary>Assigns a texture to a texture unit, from which a shader reads it.</summary>
    static void BindTexture(int unit, int texture)
    {
        Gl.ActiveTexture(Gl.Texture0 + unit);
        Gl.BindTexture(Gl.Texture2D, texture);
        Gl.ActiveTexture(Gl.Texture0);
    }

    /// <summary>Draws the sky on all pixels that no object covers.</summary>
    /// <param name="upwards">1, or -1 if the picture is drawn upside down.</param>
    void DrawSky(in CameraView view, float aspectRatio, int upwards)
    {
        // from the middle of the picture to its upper and right edge, one metre in front of the camera
        var up = view.Up * view.HalfHeightAtOneMetre * upwards;
        var right = view.Right * view.HalfHeightAtOneMetre * aspectRatio;
        ReadOnlySpan<Vector4> directionsToCorners =
        [
            new Vector4(view.Direction - right - up, 0),
            new Vector4(view.Direction + right - up, 0),
            new Vector4(view.Direction - right + up, 0),
            new Vector4(view.Direction + right + up, 0),
        ];

        Gl.UseProgram(skyProgram.Id);
        Shader.SetUniform(skyProgram.Scene, sceneData.AsVectors());
        Shader.SetUniform(skyProgram.Corners, directionsToCorners);

        // the sky has the greatest possible depth, the same as an empty pixel
        Gl.DepthFunction(Gl.LessOrEqual);
        RunShaderForAllPixels();
        Gl.DepthFunction(Gl.Less);
    }

    /// <summary>Draws a list of objects into the depth map that is bound now.</summary>
    public void DrawDepth(MeshInstanceList list, in Matrix4x4 toPicture)
    {
        Gl.UseProgram(depthProgram.Id);
        Shader.SetUniform(depthProgram.ToPicture, toPicture);
        visibleCasters.CopyVisible(list, new Frustum(toPicture));
        DrawInstances(visibleCasters);
    }

    /// <summary>Converts a depth map, which was drawn from above, to heights, and blurs them along one axis.</summary>
    /// <param name="step">The distance between two samples of the source, as a fraction of its size.</param>
    /// <param name="cameraHeight">The height from which the depth map was drawn.</param>
    /// <param name="farDistance">The distance from the camera to the largest depth.</param>
    /// <param name="maxHeight">Everything that is higher counts as having this height.</param>
    public void ConvertAndBlurHeights(DepthMap source, GlHeightMap target, Vector2 step, float cameraHeight, float farDistance, float maxHeight)
    {
        Gl.UseProgram(heightsProgram.Id);
        Shader.SetUniform(heightsProgram.Range, new Vector4(cameraHeight, farDistance, maxHeight, 0));
        BlurHeights(source.TextureId, target, step, convertsDepths: true);
    }

    /// <summary>Blurs a height map along one axis.</summary>
    /// <param name="step">The distance between two samples of the source, as a fraction of its size.</param>
    public void BlurHeights(GlHeightMap source, GlHeightMap target, Vector2 step)
    {
        Gl.UseProgram(heightsProgram.Id);
        BlurHeights(source.TextureId, target, step, convertsDepths: false);
    }

    void BlurHeights(int sourceTexture, GlHeightMap target, Vector2 step, bool convertsDepths)
    {
        target.ClearAndBeginDrawing();
        Gl.Disable(Gl.DepthTest);
        Shader.SetUniform(heightsProgram.BlurStep, new Vector4(step, 0, 0));
        Shader.SetUniform(heightsProgram.ConvertsDepths, new Vector4(convertsDepths ? 1 : 0));
        BindTexture(unit: 0, sourceTexture);
        RunShaderForAllPixels();
        Gl.Enable(Gl.DepthTest);
    }

    /// <summary>Draws all objects of a list with the current shader. Objects that share a mesh are drawn together.</summary>
    void DrawInstances(MeshInstanceList list)
    {
        if (list.InstanceCount == 0)
            return;

        var ranges = list.SameMeshRanges;
        meshes.UploadMissing(ranges);
        Gl.BindVertexArray(vertexArray);
        if (linkedBufferVersion != meshes.BufferVersion)
            LinkMeshBuffers();
        Gl.BindBuffer(Gl.ArrayBuffer, instanceBuffer);
        fixed (MeshInstance* start = list.Instances)
            Gl.BufferData(Gl.ArrayBuffer, (nint)list.InstanceCount * sizeof(MeshInstance), start, Gl.StreamDraw);

        var fastestStart = FindFastestStart(ranges);
        for (var index = 0; index < ranges.Count; index++)
            DrawRange(ranges[(fastestStart + index) % ranges.Count]);
        Gl.BindVertexArray(0);
    }

    void DrawRange(in MeshInstanceRange range)
    {
        // the shader's inputs for an instance begin at the first instance of this range
        for (var input = 0; input < InstanceInputCount; input++)
        {
            var offset = range.Start * sizeof(MeshInstance) + input * sizeof(Vector4);
            GlObjects.SetShaderInput(FirstInstanceInput + input, componentCount: 4, Gl.Float, stride: sizeof(MeshInstance), offset);
        }

        var mesh = meshes[range.Mesh];
        Gl.DrawInstances(Gl.Triangles, mesh.IndexCount, Gl.UnsignedShort, mesh.FirstIndex * sizeof(ushort), range.Count, mesh.FirstVertex);

        cornersSinceFlush += CountCorners(range);
        if (cornersSinceFlush >= CornersPerFlush)
            Flush();
    }

    /// <summary>Tells the graphics driver to start drawing now. A driver that draws on the processor would otherwise wait until it has received all
    /// objects.</summary>
    void Flush()
    {
        Gl.Flush();
        cornersSinceFlush = 0;
    }

    int CountCorners(in MeshInstanceRange range) => meshes[range.Mesh].IndexCount * range.Count;

    /// <summary>Returns the index of the range that is drawn first. After the end of the list, drawing continues at its beginning. A large scene starts in the
    /// middle of the list, so that the large objects at the end are drawn before the many small ones. This is faster without a graphics card.</summary>
    int FindFastestStart(List<MeshInstanceRange> ranges)
    {
        var cornerCount = 0;
        foreach (var range in ranges)
            cornerCount += CountCorners(range);

        var isLargeScene = cornerCount >= 2 * CornersPerFlush;
        if (!isLargeScene)
            return 0;

        var middle = 0;
        var cornersBeforeMiddle = 0;
        while (cornersBeforeMiddle < cornerCount / 2)
        {
            cornersBeforeMiddle += CountCorners(ranges[middle]);
            middle++;
        }

        return middle;
    }

    /// <summary>Tells the graphics card where the shader's inputs are in the current buffers. The inputs for an instance are set later, for each range of
    /// instances.</summary>
    void LinkMeshBuffers()
    {
        linkedBufferVersion = meshes.BufferVersion;
        Gl.BindBuffer(Gl.ArrayBuffer, meshes.VertexBufferId);
        Gl.BindBuffer(Gl.ElementBuffer, meshes.IndexBufferId);

        // a vertex contains its position and two groups of four bytes: the first begins with the normal, the second with the colour
        var normalOffset = sizeof(Vector3);
        var colourOffset = normalOffset + 4;
        GlObjects.SetShaderInput(0, componentCount: 3, Gl.Float, stride: sizeof(Vertex), offset: 0);
        GlObjects.SetShaderInput(1, componentCount: 4, Gl.Byte, stride: sizeof(Vertex), normalOffset, isNormalized: true);
        GlObjects.SetShaderInput(2, componentCount: 4, Gl.UnsignedByte, stride: sizeof(Vertex), colourOffset);

        for (var input = 0; input < FirstInstanceInput + InstanceInputCount; input++)
        {
            // 0: another value for each vertex; 1: another value for each instance
            var divisor = input < FirstInstanceInput ? 0 : 1;
            Gl.EnableVertexAttribute(input);
            Gl.AttributeDivisor(input, divisor);
        }
    }

    /// <summary>The values that all surfaces of one picture share.</summary>
    readonly record struct ScenePass(RenderScene RenderScene, Vector3 ViewerPosition, Matrix4x4 ToPicture, RenderQuality Quality, SceneShadows Shadows);

    /// <summary>A shader program with the locations of its uniforms. A location is -1 if the program doesn't have this uniform.</summary>
    sealed class ShaderProgram(Shader shader)
    {
        public readonly int Id = shader.ProgramId, ToPicture = shader.GetUniformLocation("toPicture"),
            ToShadow = shader.GetUniformLocation("toShadow"), Scene = shader.GetUniformLocation("scene"), Lamps = shader.GetUniformLocation("lamps"),
            Corners = shader.GetUniformLocation("corners"), PixelSize = shader.GetUniformLocation("pixelSize"),
            BlurStep = shader.GetUniformLocation("blurStep"), ConvertsDepths = shader.GetUniformLocation("convertsDepths"),
            Range = shader.GetUniformLocation("range");

        /// <summary>Lets the shader's textures be read from texture unit 0, 1 and so on, in the given order.</summary>
        public ShaderProgram AssignTextureUnits(params ReadOnlySpan<string> samplerNames)
        {
            Gl.UseProgram(Id);
            for (var unit = 0; unit < samplerNames.Length; unit++)
                Gl.SetUniform(shader.GetUniformLocation(samplerNames[unit]), unit);
            return this;
        }
    }
}
