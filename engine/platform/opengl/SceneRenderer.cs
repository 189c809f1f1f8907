namespace Engine.Platform;

/// <summary>Draws 3D scenes on the graphics card.</summary>
sealed unsafe class SceneRenderer
{
    const int InstanceAttribute = 3, Samples = 4;

    /// <summary>The number of triangle corners that are collected before the graphics driver is told to start drawing them.</summary>
    const int CornersPerFlush = 50_000;

    readonly GlMeshBuffer meshes = new();
    readonly PaletteTexture palettes = new();
    readonly RenderTarget screenTarget = new(), textureTarget = new();
    readonly ShaderProgram depth = new(SceneShaders.CreateDepthShader()), sky = new(SceneShaders.CreateSky()),
        heights = new ShaderProgram(SceneShaders.CreateHeights()).AssignTextureUnits("source"),
        smooth = new ShaderProgram(SceneShaders.CreateSmoothing()).AssignTextureUnits("source");
    readonly Dictionary<SurfaceShaderVariant, ShaderProgram> surfaces = [];
    SceneShadows? worldShadows, smallShadows;
    readonly MeshInstanceList visibleCasters = new();
    readonly int vertexArray, instances, emptyArray;
    int knownMeshVersion, cornersSinceFlush;

    /// <summary>The resolution of the 3D world as a fraction of the screen's width and height.</summary>
    public float ResolutionScale { get; set; } = 1;

    public SceneRenderer()
    {
        int array, empty, buffer;
        Gl.GenVertexArrays(1, &array);
        Gl.GenVertexArrays(1, &empty);
        Gl.GenBuffers(1, &buffer);
        vertexArray = array;
        emptyArray = empty;
        instances = buffer;
    }

    /// <summary>Removes all meshes from the graphics card that aren't visible any more.</summary>
    public void RemoveUnseenMeshes() => meshes.RemoveUnseen();

    /// <summary>Draws a 3D scene into a framebuffer of this size. Framebuffer 0 is the window.</summary>
    public void Draw(RenderScene renderScene, in CameraView view, RenderQuality quality,
        int framebuffer, int width, int height, int layerMask, bool isOverlay = false)
    {
        var scale = framebuffer == 0 ? ResolutionScale : 1;
        renderScene.SelectVisible(view, width / (float)height, (int)(height * scale), quality, layerMask);
        palettes.UploadNewPalettes();
        meshes.DrawCount++;
        Gl.Disable(Gl.Blend);
        Gl.Enable(Gl.DepthTest);
        Gl.Enable(Gl.CullFace);
        Gl.DepthMask(1);
        var shadows = GetShadows(renderScene, quality);
        shadows.Update(renderScene, view);
        Gl.Disable(Gl.ScissorTest);

        var target = framebuffer == 0 ? screenTarget : textureTarget;
        var isPlain = quality == RenderQuality.Low && framebuffer == 0;
        target.BeginDrawing((int)MathF.Ceiling(width * scale), (int)MathF.Ceiling(height * scale), isPlain ? 1 : Samples);
        Gl.ClearColour(0, 0, 0, renderScene.HasSky ? 1 : 0);
        Gl.Clear(renderScene.HasSky ? Gl.DepthBit : Gl.DepthBit | Gl.ColourBit);
        var scene = stackalloc Vector4[SceneShaders.SceneDataVectorCount];
        FillSceneUniform(scene, renderScene, view, shadows);

        // the first row of a texture is at the top, that of the screen at the bottom, so pictures for textures are drawn upside down
        var upwards = framebuffer == 0 ? 1 : -1;
        var toPicture = view.GetViewProjectionMatrix(width / (float)height) * Matrix4x4.CreateScale(1, upwards, 1);
        Gl.CullFaces(framebuffer == 0 ? Gl.Back : Gl.Front);
        for (var kind = SurfaceKind.Plain; kind < SurfaceKind.Soft; kind++)
            DrawSurfaces(kind, renderScene, view, toPicture, quality, shadows, scene);
        if (renderScene.HasSky && !isOverlay)
            DrawSky(view, width / (float)height, upwards, scene);
        if (renderScene.GetVisibleInstances(SurfaceKind.Soft).InstanceCount > 0)
        {
            Gl.Enable(Gl.Blend);
            Gl.BlendFunction(Gl.One, Gl.OneMinusSourceAlpha);
            Gl.DepthMask(0);
            DrawSurfaces(SurfaceKind.Soft, renderScene, view, toPicture, quality, shadows, scene);
            Gl.DepthMask(1);
            Gl.Disable(Gl.Blend);
        }

        Gl.CullFaces(Gl.Back);
        if (isPlain)
            DrawSmoothed(target, width, height);
        else
            target.CopyTo(framebuffer, width, height);
    }

    void DrawSmoothed(RenderTarget source, int width, int height)
    {
        Gl.BindFramebuffer(Gl.Framebuffer, 0);
        Gl.Viewport(0, 0, width, height);
        Gl.Disable(Gl.DepthTest);
        Gl.UseProgram(smooth.Id);
        var pass = new Vector4(1f / source.Width, 1f / source.Height, 0, 0);
        Gl.SetVectors(smooth.Pass, 1, (float*)&pass);
        BindTexture(0, source.TextureId);
        Gl.BindVertexArray(emptyArray);
        Gl.DrawArrays(Gl.Triangles, 0, 3);
    }

    /// <summary>Returns the shadow maps for a scene. The 3D world, which is the only scene with a sky, has its own maps. All other scenes share one
    /// set, because they are only small pictures.</summary>
    SceneShadows GetShadows(RenderScene renderScene, RenderQuality quality)
    {
        ref var shadows = ref renderScene.HasSky ? ref worldShadows : ref smallShadows;
        if (shadows?.Quality == quality)
            return shadows;

        shadows?.Release();
        return shadows = new SceneShadows(this, quality, renderScene.HasSky);
    }

    static void FillSceneUniform(Vector4* scene, RenderScene renderScene, in CameraView view, SceneShadows shadows)
    {
        var light = renderScene.Lighting;
        var sky = light.SkyColour.ToLinear() * light.SkyStrength;
        scene[0] = new Vector4(view.Position, (float)(renderScene.AnimationSeconds % 3600));
        scene[1] = new Vector4(renderScene.TurnedSunDirection, light.Gloom);
        scene[2] = new Vector4(light.SunColour.ToLinear() * light.SunStrength, 0);
        scene[3] = new Vector4(sky, light.SnowStrength);
        scene[4] = new Vector4(light.GroundColour.ToLinear() * light.SkyStrength * 0.62f, 0);
        scene[5] = new Vector4(light.HorizonColour.ToLinear(), light.Greyness);
        scene[6] = new Vector4(renderScene.HasSky ? light.HazeStart : float.MaxValue,
            1 / (light.HazeEnd - light.HazeStart), shadows.SoftEdgeWidth, shadows.ShadowBias);
        scene[7] = shadows.HeightMapRegion;
        scene[8] = new Vector4(light.ZenithColour.ToLinear(), 0);
        scene[9] = new Vector4(1 / shadows.HeightMapRegion.Z, 1 / shadows.HeightMapRegion.W, shadows.HeightMapRegion.X, shadows.HeightMapRegion.Y);
        scene[10] = GetCloud(renderScene.AnimationSeconds, light.CloudStrength);
    }

    /// <summary>Returns the cloud whose shadow moves over the land: x, z, 1 / radius and strength. Every 95 seconds, a new cloud comes from the
    /// west.</summary>
    static Vector4 GetCloud(double time, float strength)
    {
        const int seconds = 95, speed = 6;
        var number = Math.Floor(time / seconds);
        var elapsed = time % seconds;
        var across = (float)(Math.Sin(number * 2.4) * 70);
        var radius = 34 + (float)Math.Sin(number * 5.1) * 8;
        return new Vector4((float)elapsed * speed - 280, across, 1 / radius, strength);
    }

    void DrawSurfaces(SurfaceKind kind, RenderScene renderScene, in CameraView view,
        Matrix4x4 toPicture, RenderQuality quality, SceneShadows shadows, Vector4* scene)
    {
        var list = renderScene.GetVisibleInstances(kind);
        if (list.InstanceCount == 0)
            return;

        var variant = SurfaceShaderVariant.SelectForScene(renderScene, kind, quality);
        if (!surfaces.TryGetValue(variant, out var program))
            surfaces[variant] = program = new ShaderProgram(SceneShaders.CreateSurfaceShader(variant)).AssignTextureUnits("palettes", "shadow", "heights");
        Gl.UseProgram(program.Id);
        BindTexture(0, palettes.TextureId);
        BindTexture(1, shadows.ShadowTextureId);
        BindTexture(2, shadows.HeightTextureId);
        var toShadow = shadows.WorldToShadow;
        Gl.SetMatrices(program.ToPicture, 1, 0, (float*)&toPicture);
        Gl.SetMatrices(program.ToShadow, 1, 0, (float*)&toShadow);
        Gl.SetVectors(program.Scene, SceneShaders.SceneDataVectorCount, (float*)scene);
        if (variant.MaxLamps > 0)
            SetLamps(program, renderScene, view.Position, variant.MaxLamps);
        DrawList(list);
    }

    /// <summary>Passes the lamps nearest to the viewer to the shader. If there are fewer than <paramref name="count"/>, the shader's other lamps stay
    /// dark.</summary>
    static void SetLamps(ShaderProgram program, RenderScene renderScene, Vector3 viewerPosition, int count)
    {
        var lamps = stackalloc Vector4[count * 2];
        var previousDistance = -1f;
        for (var slot = 0; slot < count; slot++)
        {
            Lamp? next = null;
            var nearest = float.MaxValue;
            foreach (var lamp in renderScene.Lamps)
                if (Vector3.DistanceSquared(lamp.Object.Position, viewerPosition) is var distance && distance > previousDistance && distance < nearest)
                {
                    next = lamp;
                    nearest = distance;
                }

            if (next is null)
                break;
            previousDistance = nearest;
            lamps[slot * 2] = new Vector4(next.Object.Position, 1 / (next.LightRadius * next.LightRadius));
            lamps[slot * 2 + 1] = new Vector4(next.Colour.ToLinear() * next.Intensity, 0);
        }

        Gl.SetVectors(program.Lamps, count * 2, (float*)lamps);
    }

    static void BindTexture(int unit, int texture)
    {
        Gl.ActiveTexture(Gl.Texture0 + unit);
        Gl.BindTexture(Gl.Texture2D, texture);
        Gl.ActiveTexture(Gl.Texture0);
    }

    void DrawSky(in CameraView view, float aspectRatio, int upwards, Vector4* scene)
    {
        Gl.UseProgram(sky.Id);
        Gl.SetVectors(sky.Scene, 9, (float*)scene);
        var up = view.Up * MathF.Tan(view.VerticalFieldOfViewDegrees * MathF.PI / 360) * upwards;
        var right = view.Right * MathF.Tan(view.VerticalFieldOfViewDegrees * MathF.PI / 360) * aspectRatio;
        var corners = stackalloc Vector4[4];
        for (var corner = 0; corner < 4; corner++)
            corners[corner] = new Vector4(view.Direction + right * (corner % 2 * 2 - 1) + up * (corner / 2 * 2 - 1), 0);
        Gl.SetVectors(sky.Corners, 4, (float*)corners);
        Gl.DepthFunction(Gl.LessOrEqual);
        Gl.BindVertexArray(emptyArray);
        Gl.DrawArrays(Gl.Triangles, 0, 3);
        Gl.DepthFunction(Gl.Less);
    }

    /// <summary>Draws a list of objects into the depth map that is bound now.</summary>
    public void DrawDepth(MeshInstanceList list, in Matrix4x4 toPicture)
    {
        Gl.UseProgram(depth.Id);
        var matrix = toPicture;
        Gl.SetMatrices(depth.ToPicture, 1, 0, (float*)&matrix);
        visibleCasters.CopyVisible(list, new Frustum(matrix));
        DrawList(visibleCasters);
    }

    public void BlurHeights(int source, GlHeightMap target, Vector4 pass, Vector4 range)
    {
        target.BeginDrawing();
        Gl.Disable(Gl.DepthTest);
        Gl.UseProgram(heights.Id);
        Gl.SetVectors(heights.Pass, 1, (float*)&pass);
        Gl.SetVectors(heights.Range, 1, (float*)&range);
        BindTexture(0, source);
        Gl.BindVertexArray(emptyArray);
        Gl.DrawArrays(Gl.Triangles, 0, 3);
        Gl.Enable(Gl.DepthTest);
    }

    void DrawList(MeshInstanceList list)
    {
        if (list.InstanceCount == 0)
            return;

        meshes.UploadMissing(list.SameMeshRanges);
        Gl.BindVertexArray(vertexArray);
        if (knownMeshVersion != meshes.BufferVersion)
            LinkMeshBuffers();
        Gl.BindBuffer(Gl.ArrayBuffer, instances);
        fixed (MeshInstance* start = list.Instances)
            Gl.BufferData(Gl.ArrayBuffer, (nint)list.InstanceCount * sizeof(MeshInstance), start, Gl.StreamDraw);
        var first = FindFirstRange(list.SameMeshRanges);
        for (var index = 0; index < list.SameMeshRanges.Count; index++)
        {
            var range = list.SameMeshRanges[(first + index) % list.SameMeshRanges.Count];
            var mesh = meshes[range.Mesh];
            for (var row = 0; row < 4; row++)
                Gl.VertexAttribute(InstanceAttribute + row, 4, Gl.Float, 0, sizeof(MeshInstance), range.Start * sizeof(MeshInstance) + row * 16);
            Gl.DrawInstances(Gl.Triangles, mesh.IndexCount, Gl.UnsignedShort, mesh.FirstIndex * 2, range.Count, mesh.FirstVertex);
            if ((cornersSinceFlush += mesh.IndexCount * range.Count) < CornersPerFlush)
                continue;

            // tells the graphics driver to start drawing now; a driver that draws on the processor would otherwise wait until it has received all objects
            Gl.Flush();
            cornersSinceFlush = 0;
        }

        Gl.BindVertexArray(0);
    }

    /// <summary>Returns the index of the range that is drawn first. After the end of the list, drawing continues at its beginning. A large scene starts in the
    /// middle of the list, so that the large objects at the end are drawn before the many small ones. This is faster without a graphics card.</summary>
    int FindFirstRange(List<MeshInstanceRange> ranges)
    {
        var corners = 0;
        foreach (var range in ranges)
            corners += meshes[range.Mesh].IndexCount * range.Count;
        if (corners < 2 * CornersPerFlush)
            return 0;

        var middle = 0;
        for (var left = corners / 2; left > 0; middle++)
            left -= meshes[ranges[middle].Mesh].IndexCount * ranges[middle].Count;
        return middle;
    }

    void LinkMeshBuffers()
    {
        knownMeshVersion = meshes.BufferVersion;
        Gl.BindBuffer(Gl.ArrayBuffer, meshes.VertexBufferId);
        Gl.BindBuffer(Gl.ElementBuffer, meshes.IndexBufferId);
        Gl.VertexAttribute(0, 3, Gl.Float, 0, sizeof(Vertex), 0);
        Gl.VertexAttribute(1, 4, Gl.Byte, 1, sizeof(Vertex), 12);
        Gl.VertexAttribute(2, 4, Gl.UnsignedByte, 0, sizeof(Vertex), 16);
        for (var attribute = 0; attribute < InstanceAttribute + 4; attribute++)
        {
            Gl.EnableVertexAttribute(attribute);
            Gl.AttributeDivisor(attribute, attribute < InstanceAttribute ? 0 : 1);
        }
    }

    // a shader program with the locations of its uniforms
    sealed class ShaderProgram(Shader shader)
    {
        public readonly int Id = shader.ProgramId, ToPicture = shader.GetUniformLocation("toPicture"),
            ToShadow = shader.GetUniformLocation("toShadow"), Scene = shader.GetUniformLocation("scene"), Lamps = shader.GetUniformLocation("lamps"),
            Corners = shader.GetUniformLocation("corners"), Pass = shader.GetUniformLocation("pass"), Range = shader.GetUniformLocation("range");

        public ShaderProgram AssignTextureUnits(params ReadOnlySpan<string> samplerNames)
        {
            Gl.UseProgram(Id);
            for (var unit = 0; unit < samplerNames.Length; unit++)
                Gl.SetUniform(shader.GetUniformLocation(samplerNames[unit]), unit);
            return this;
        }
    }
}
