namespace Engine.Platform;

/// <summary>Draws 3D scenes on the graphics card.</summary>
sealed unsafe class SceneRenderer
{
    /// <summary>The id of the framebuffer that the window shows.</summary>
    public const int WindowFramebuffer = 0;

    const int SamplesPerPixel = 4;

    /// <summary>The first of the four shader inputs that contain a <see cref="MeshInstance"/>. Those before it contain a <see cref="Vertex"/>.</summary>
    const int FirstInstanceInput = 3, InstanceInputCount = 4;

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
    readonly int vertexArray, emptyVertexArray;
    readonly int instanceBuffer;
    int linkedBufferVersion, cornersSinceFlush;

    /// <summary>The resolution of the 3D world as a fraction of the screen's width and height.</summary>
    public float ResolutionScale { get; set; } = 1;

    public SceneRenderer()
    {
        int array, emptyArray, buffer;
        Gl.GenVertexArrays(1, &array);
        Gl.GenVertexArrays(1, &emptyArray);
        Gl.GenBuffers(1, &buffer);
        vertexArray = array;
        emptyVertexArray = emptyArray;
        instanceBuffer = buffer;
    }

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

    /// <summary>Clears the depths. Without a sky, also makes the background transparent. With a sky, the colours stay: either the sky covers them, or the
    /// scene is an overlay, which is drawn over the colours of another scene.</summary>
    static void ClearTarget(RenderScene renderScene)
    {
        if (renderScene.HasSky)
        {
            Gl.Clear(Gl.DepthBit);
            return;
        }

        Gl.ClearColour(0, 0, 0, 0);
        Gl.Clear(Gl.DepthBit | Gl.ColourBit);
    }

    /// <summary>Draws partly transparent surfaces, such as smoke, over everything else. They hide nothing that is drawn later.</summary>
    void DrawSoftSurfaces(in ScenePass pass)
    {
        if (pass.RenderScene.GetVisibleInstances(SurfaceKind.Soft).InstanceCount == 0)
            return;

        Gl.Enable(Gl.Blend);
        Gl.BlendFunction(Gl.One, Gl.OneMinusSourceAlpha);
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
        Shader.SetUniform(smoothingProgram.Pass, new Vector4(1f / source.Width, 1f / source.Height, 0, 0));
        BindTexture(0, source.TextureId);
        FillTarget();
    }

    /// <summary>Runs the current shader for each pixel, with a triangle that is larger than the picture.</summary>
    void FillTarget()
    {
        Gl.BindVertexArray(emptyVertexArray);
        Gl.DrawArrays(Gl.Triangles, 0, 3);
    }

    /// <summary>Returns the shadow maps for a scene. The 3D world, which is the only scene with a sky, has its own maps. All other scenes share one
    /// set, because they are only small pictures.</summary>
    SceneShadows GetShadows(RenderScene renderScene, RenderQuality quality)
    {
        ref var shadows = ref renderScene.HasSky ? ref worldShadows : ref smallShadows;
        // the size of the maps depends on the quality
        if (shadows is null || shadows.Quality != quality)
        {
            shadows?.Release();
            shadows = new SceneShadows(this, quality, isLarge: renderScene.HasSky);
        }

        return shadows;
    }

    static SceneData CreateSceneData(in ScenePass pass)
    {
        var light = pass.RenderScene.Lighting;
        var shadows = pass.Shadows;
        var heightMap = shadows.HeightMapRegion;
        return new SceneData
        {
            ViewerPosition = pass.ViewerPosition,
            AnimationSeconds = (float)(pass.RenderScene.AnimationSeconds % 3600),
            SunDirection = pass.RenderScene.TurnedSunDirection,
            Gloom = light.Gloom,
            SunLight = light.SunColour.ToLinear() * light.SunStrength,
            SkyLight = light.SkyColour.ToLinear() * light.SkyStrength,
            SnowStrength = light.SnowStrength,
            GroundLight = light.GroundColour.ToLinear() * light.SkyStrength * 0.62f,
            HorizonColour = light.HorizonColour.ToLinear(),
            Greyness = light.Greyness,
            HazeStart = pass.RenderScene.HasSky ? light.HazeStart : float.MaxValue,
            HazeStrengthPerMetre = 1 / (light.HazeEnd - light.HazeStart),
            ShadowEdgeWidth = shadows.SoftEdgeWidth,
            ShadowBias = shadows.ShadowBias,
            HeightMapRegion = heightMap,
            HeightMapToLand = new Vector4(1 / heightMap.Z, 1 / heightMap.W, heightMap.X, heightMap.Y),
            ZenithColour = light.ZenithColour.ToLinear(),
            Cloud = GetCloud(pass.RenderScene.AnimationSeconds, light.CloudStrength),
        };
    }

    /// <summary>Returns the cloud whose shadow moves over the land: x, z, 1 / radius and strength. Every 95 seconds, a new cloud comes from the
    /// west.</summary>
    static Vector4 GetCloud(double time, float strength)
    {
        const int SecondsPerCloud = 95, MetresPerSecond = 6, StartX = -280;
        var cloudNumber = Math.Floor(time / SecondsPerCloud);
        var elapsedSeconds = time % SecondsPerCloud;

        // the sines give each cloud another path and another size
        var x = (float)elapsedSeconds * MetresPerSecond + StartX;
        var z = (float)(Math.Sin(cloudNumber * 2.4) * 70);
        var radius = 34 + (float)Math.Sin(cloudNumber * 5.1) * 8;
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
        BindTexture(0, palettes.TextureId);
        BindTexture(1, pass.Shadows.ShadowTextureId);
        BindTexture(2, pass.Shadows.HeightTextureId);
        Shader.SetUniform(program.ToPicture, pass.ToPicture);
        Shader.SetUniform(program.ToShadow, pass.Shadows.WorldToShadow);
        Shader.SetUniform(program.Scene, sceneData.AsVectors());
        if (variant.MaxLamps > 0)
            SetLamps(program, pass.RenderScene.Lamps, pass.ViewerPosition, variant.MaxLamps);
        DrawInstances(instances);
    }

    ShaderProgram GetSurfaceProgram(SurfaceShaderVariant variant)
    {
        if (!surfacePrograms.TryGetValue(variant, out var program))
        {
            program = new ShaderProgram(SceneShaders.CreateSurfaceShader(variant)).AssignTextureUnits("palettes", "shadow", "heights");
            surfacePrograms[variant] = program;
        }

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
            lamp = FindNextLamp(lamps, viewerPosition, previousLamp: lamp);
            if (lamp is null)
                break;

            lampData[index * 2] = new Vector4(lamp.Object.Position, 1 / (lamp.LightRadius * lamp.LightRadius));
            lampData[index * 2 + 1] = new Vector4(lamp.Colour.ToLinear() * lamp.Intensity, 0);
        }

        Shader.SetUniform(program.Lamps, lampData);
    }

    /// <summary>Returns the lamp that follows another one if all lamps are sorted by their distance from the viewer. The first one follows null. Returns null
    /// after the last one.</summary>
    static Lamp? FindNextLamp(List<Lamp> lamps, Vector3 viewerPosition, Lamp? previousLamp)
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
        var halfHeight = MathF.Tan(view.VerticalFieldOfViewDegrees * MathF.PI / 360);
        var up = view.Up * halfHeight * upwards;
        var right = view.Right * halfHeight * aspectRatio;

        Gl.UseProgram(skyProgram.Id);
        Shader.SetUniform(skyProgram.Scene, sceneData.AsVectors());
        Shader.SetUniform(skyProgram.Corners,
        [
            new Vector4(view.Direction - right - up, 0),
            new Vector4(view.Direction + right - up, 0),
            new Vector4(view.Direction - right + up, 0),
            new Vector4(view.Direction + right + up, 0),
        ]);

        // the sky has the greatest possible depth, the same as an empty pixel
        Gl.DepthFunction(Gl.LessOrEqual);
        FillTarget();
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
        target.BeginDrawing();
        Gl.Disable(Gl.DepthTest);
        Shader.SetUniform(heightsProgram.Pass, new Vector4(step, convertsDepths ? 1 : 0, 0));
        BindTexture(0, sourceTexture);
        FillTarget();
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

        var first = FindFirstRange(ranges);
        for (var index = 0; index < ranges.Count; index++)
            DrawRange(ranges[(first + index) % ranges.Count]);
        Gl.BindVertexArray(0);
    }

    void DrawRange(in MeshInstanceRange range)
    {
        // the shader's inputs for an instance begin at the first instance of this range
        for (var input = 0; input < InstanceInputCount; input++)
        {
            var offset = range.Start * sizeof(MeshInstance) + input * sizeof(Vector4);
            Gl.VertexAttribute(FirstInstanceInput + input, 4, Gl.Float, 0, sizeof(MeshInstance), offset);
        }

        var mesh = meshes[range.Mesh];
        Gl.DrawInstances(Gl.Triangles, mesh.IndexCount, Gl.UnsignedShort, mesh.FirstIndex * sizeof(ushort), range.Count, mesh.FirstVertex);

        // tells the graphics driver to start drawing now; a driver that draws on the processor would otherwise wait until it has received all objects
        cornersSinceFlush += CountCorners(range);
        if (cornersSinceFlush >= CornersPerFlush)
        {
            Gl.Flush();
            cornersSinceFlush = 0;
        }
    }

    int CountCorners(in MeshInstanceRange range) => meshes[range.Mesh].IndexCount * range.Count;

    /// <summary>Returns the index of the range that is drawn first. After the end of the list, drawing continues at its beginning. A large scene starts in the
    /// middle of the list, so that the large objects at the end are drawn before the many small ones. This is faster without a graphics card.</summary>
    int FindFirstRange(List<MeshInstanceRange> ranges)
    {
        var cornerCount = 0;
        foreach (var range in ranges)
            cornerCount += CountCorners(range);
        if (cornerCount < 2 * CornersPerFlush)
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
        // position, normal and slot of a vertex
        Gl.VertexAttribute(0, 3, Gl.Float, 0, sizeof(Vertex), 0);
        Gl.VertexAttribute(1, 4, Gl.Byte, 1, sizeof(Vertex), 12);
        Gl.VertexAttribute(2, 4, Gl.UnsignedByte, 0, sizeof(Vertex), 16);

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
            Corners = shader.GetUniformLocation("corners"), Pass = shader.GetUniformLocation("pass"), Range = shader.GetUniformLocation("range");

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
