using System.Runtime.InteropServices;
using SkiaSharp;

namespace Engine.Platform;

/// <summary>A device without a screen or a graphics card, for tests and tools. Drawing is only
/// recorded, until <see cref="CaptureScreenshot"/> makes a picture of it.</summary>
public sealed class HeadlessDevice(int width = 1280, int height = 720) : IDevice
{
    readonly Queue<InputEvent> inputs = [];
    readonly List<(TexturedQuad Quad, Box2? Clip)> drawnQuads = [];
    Box2? clip;
    readonly List<(RenderScene Scene, CameraView View, int Layers)> drawnScenes = [];
    SoftwareRenderer? renderer;

    public int Width { get; private set; } = width;
    public int Height { get; private set; } = height;
    public bool HasFocus { get; set; } = true;
    public bool IsMinimised { get; set; }
    public bool IsFullScreen { get; set; }
    public bool IsClosing { get; set; }
    public bool ReceivesText { get; set; }
    public string Clipboard { get; set; } = "";
    public string Title { get; set; } = "";

    public RenderQuality Quality { get; set; }
    public float ResolutionScale { get; set; } = 1;
    public double? GpuMilliseconds { get; set; }

    /// <summary>Adds an input event, as if the player had caused it.</summary>
    public void AddInput(in InputEvent input) => inputs.Enqueue(input);

    public bool TryTakeInput(out InputEvent input) => inputs.TryDequeue(out input);

    public void BeginFrame()
    {
        drawnQuads.Clear();
        drawnScenes.Clear();
        clip = null;
    }

    public void EndFrame() { }

    public ITexture CreateTexture(int width, int height) => new MemoryTexture(width, height);

    public void Draw(in TexturedQuad quad) => drawnQuads.Add((quad, clip));

    public void SetClip(Box2? area) => clip = area;

    /// <summary>Draws a 3D scene into a texture. Without a texture, the scene is only drawn when <see cref="CaptureScreenshot"/> makes a picture of the
    /// screen.</summary>
    public void Draw(RenderScene renderScene, in CameraView view, ITexture? target = null, int layerMask = -1, bool isOverlay = false)
    {
        if (target is null)
        {
            drawnScenes.Add((renderScene, view, layerMask));
            return;
        }

        if (target is MemoryTexture texture)
        {
            var picture = DrawScene(renderScene, view, texture.Width, texture.Height, samplesPerPixelSide: 3, layerMask);
            texture.UpdatePixels(picture.Pixels, rowBytes: texture.Width * 4, x: 0, y: 0, texture.Width, texture.Height, PixelOrder.Rgba);
        }
    }

    Picture DrawScene(RenderScene renderScene, in CameraView view, int width, int height, int samplesPerPixelSide, int layerMask)
    {
        var aspectRatio = width / (float)height;
        renderScene.SelectVisible(view, aspectRatio, height, RenderQuality.High, layerMask);
        var plainInstances = renderScene.GetVisibleInstances(SurfaceKind.Plain);
        var meshes = new List<PlacedMesh>(plainInstances.InstanceCount);
        AddMeshes(meshes, plainInstances);
        AddMeshes(meshes, renderScene.GetVisibleInstances(SurfaceKind.Spotted));
        AddMeshes(meshes, renderScene.GetVisibleInstances(SurfaceKind.Water));

        // a renderer can only draw pictures of one size
        if (renderer is null || renderer.Width != width || renderer.Height != height)
            renderer = new SoftwareRenderer(width, height, samplesPerPixelSide);
        return renderer.Draw(CollectionsMarshal.AsSpan(meshes), view, renderScene.Lighting.Rotate(renderScene.SunTurnDegrees));
    }

    static void AddMeshes(List<PlacedMesh> meshes, MeshInstanceList instances)
    {
        foreach (var range in instances.SameMeshRanges)
            foreach (var instance in instances.Instances.Slice(range.Start, range.Count))
            {
                var colours = ModelPalette.GetByRow((int)instance.PaletteRowIndex).Colours;
                meshes.Add(new PlacedMesh(range.Mesh, instance.WorldMatrix, colours));
            }
    }

    public unsafe Picture CaptureScreenshot()
    {
        var picture = new Picture(Width, Height);
        var background = drawnScenes.Count > 0 ? GetSkyColour(drawnScenes[0].Scene) : SKColors.Black;
        fixed (byte* pixels = picture.Pixels)
        {
            using var surface = SKSurface.Create(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul), (nint)pixels, Width * 4);
            surface.Canvas.Clear(background);
            foreach (var (scene, view, layers) in drawnScenes)
            {
                var scenePicture = DrawScene(scene, view, Width, Height, samplesPerPixelSide: 2, layers);
                DrawPicture(surface.Canvas, scenePicture);
            }

            foreach (var (quad, clip) in drawnQuads)
                DrawQuad(surface.Canvas, quad, clip);
        }

        return picture;
    }

    static SKColor GetSkyColour(RenderScene renderScene)
    {
        var sky = renderScene.Lighting.HorizonColour;
        return new SKColor((byte)(sky.R * 255), (byte)(sky.G * 255), (byte)(sky.B * 255));
    }

    static unsafe void DrawPicture(SKCanvas canvas, Picture picture)
    {
        fixed (byte* pixels = picture.Pixels)
        {
            using var image = SKImage.FromPixels(new SKImageInfo(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Premul), (nint)pixels);
            canvas.DrawImage(image, 0, 0, SKSamplingOptions.Default);
        }
    }

    void DrawQuad(SKCanvas canvas, in TexturedQuad quad, Box2? clip)
    {
        var bitmap = (quad.Texture as MemoryTexture)?.Bitmap;
        if (bitmap is null || quad.Tint.A <= 0)
            return;

        canvas.Save();
        // moves the origin to the screen's lower left corner, with y up, as in the positions of quads
        canvas.Scale(1, -1);
        canvas.Translate(0, -Height);
        if (clip is { } visibleArea)
            canvas.ClipRect(visibleArea.ToSkia());

        // moves the origin to the quad's upper left corner, with y down, as in its texture
        canvas.Concat(quad.ToScreen.ToSkia());
        canvas.Translate(quad.Area.Min.X, quad.Area.Max.Y);
        canvas.Scale(1, -1);
        DrawTexture(canvas, bitmap, quad);
        canvas.Restore();
    }

    /// <summary>Draws the quad's part of a bitmap at the origin of the canvas, multiplied with the quad's tint.</summary>
    static void DrawTexture(SKCanvas canvas, SKBitmap bitmap, in TexturedQuad quad)
    {
        var texturePart = quad.TexturePart ?? new Box2(Vector2.Zero, new(bitmap.Width, bitmap.Height));
        var target = new SKRect(0, 0, quad.Area.Width, quad.Area.Height);
        using var tintFilter = CreateTintFilter(quad.Tint);
        using var paint = new SKPaint { ColorFilter = tintFilter, IsAntialias = true };
        using var image = SKImage.FromBitmap(bitmap);
        canvas.DrawImage(image, texturePart.ToSkia(), target, new SKSamplingOptions(SKFilterMode.Linear), paint);
    }

    /// <summary>Returns a filter that multiplies colours by a tint, or null for white, which changes nothing.</summary>
    static SKColorFilter? CreateTintFilter(Colour tint)
    {
        if (tint == Colour.White)
            return null;

        return SKColorFilter.CreateColorMatrix(
        [
            tint.R, 0, 0, 0, 0,
            0, tint.G, 0, 0, 0,
            0, 0, tint.B, 0, 0,
            0, 0, 0, tint.A, 0,
        ]);
    }

    public void Dispose() { }
}
