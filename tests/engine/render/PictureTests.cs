using SDL;

namespace Tests.Engine.Render;

public sealed class PictureTests : WorldTest
{
    static readonly ModelLibrary library = CreateLibrary();

    static ModelLibrary CreateLibrary()
    {
        var library = new ModelLibrary();
        library.AddModels("test.model", """
            model block
              colours body=3060F0
              skin red body=F03020
              box body 2 3 2
            """);
        return library;
    }

    [Fact]
    public void Model_picture_fills_its_frame_on_a_transparent_background()
    {
        var picture = ModelPictureRenderer.DrawModel(library.GetModel("block"), 64, skin: "red");
        Assert.Equal(0, picture[0, 0].A);
        var rows = Enumerable.Range(0, 64).Where(y => Enumerable.Range(0, 64).Any(x => picture[x, y].A > 0)).ToArray();
        Assert.InRange(rows[0], 0, 4);
        Assert.InRange(rows[^1], 59, 63);
        var (red, _, blue, alpha) = picture[32, 40];
        Assert.True(alpha == 255 && red > blue * 2);
        var hidden = ModelPictureRenderer.DrawModel(library.GetModel("block"), 64, ModelLook.Hidden);
        Assert.Equal(hidden[20, 40], hidden[44, 40]);
    }

    [Fact]
    public void A_live_model_in_a_widget_is_drawn_again_only_when_it_changes()
    {
        using var device = new HeadlessDevice(64, 64);
        var widget = Canvas.Create("canvas").Object;
        var live = widget.Add<Ui3DModelView>(live => (live.Library, live.ModelName, live.TextureSize) = (library, "block", 64));
        World.Cameras.Draw(device);
        var blue = live.Texture!.ReadPixels()[32, 40];
        Assert.True(blue.B > blue.R * 2);
        live.Texture.UpdatePixels(new byte[64 * 64 * 4], 64 * 4, 0, 0, 64, 64);
        World.Cameras.Draw(device);
        Assert.Equal(0, live.Texture.ReadPixels()[32, 40].A);
        live.ModelView.SkinName = "red";
        World.Cameras.Draw(device);
        var red = live.Texture.ReadPixels()[32, 40];
        Assert.True(red.R > red.B * 2);
    }

    [Fact]
    public unsafe void Window_and_headless_device_draw_the_same_picture()
    {
        if (WindowDevice.TryOpen("test", 640, 360) is not { } window)
            return;

        using (window)
        {
            window.Quality = RenderQuality.High;
            // waits for the window's final size: with a graphics card, it is adapted to the screen, and some desktops choose it themselves
            SDL3.SDL_SyncWindow(SDL3.SDL_GL_GetCurrentWindow());
            window.BeginFrame();
            window.EndFrame();
            var memory = new HeadlessDevice(window.Width, window.Height);
            new SceneObject("block").Add<ModelView>(view => (view.Library, view.ModelName) = (library, "block"));

            // adds a second object far away, on a layer that only another camera draws
            new SceneObject("other") { Position = new(0, 0, 500), Layer = 8 }.Add<ModelView>(view =>
                (view.Library, view.ModelName, view.SkinName) = (library, "block", "red"));
            var eye = new CameraView(new(2.5f, 1, 510), -Vector3.UnitZ);
            var view = new CameraView(new Vector3(4, 6, 8), Vector3.Normalize(new Vector3(-4, -4.5f, -8)), 35, 1, 100);
            var pictures = new IDevice[] { window, memory }.Select(device =>
            {
                var texture = device.CreateTexture(2, 2);
                texture.UpdatePixels([255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 255, 255, 255, 255], 8, 0, 0, 2, 2);
                device.BeginFrame();
                device.Draw(World.RenderScene, view, layerMask: ~(1 << 8));
                device.Draw(World.RenderScene, eye, layerMask: 1 << 8, isOverlay: true);
                device.Draw(new TexturedQuad(texture, new Box2(new(10, 20), new(110, 70)), Matrix3x2.Identity, Colour.White.WithAlpha(0.5f)));
                return device.CaptureScreenshot();
            }).ToArray();

            // the blocks keep their distance from the window's centre, relative to its height
            var centre = memory.Width / 2;
            var scale = memory.Height / 360f;
            (int X, int Y)[] blocks = [(-142, 170), (-20, 200), (20, 200), (0, 110)];
            (int X, int Y)[] places =
            [
                .. blocks.Select(block => (centre + (int)(block.X * scale), (int)(block.Y * scale))), (20, memory.Height - 30), (100, memory.Height - 60),
            ];
            var (red, _, blue, _) = pictures[0][places[0].X, places[0].Y];
            Assert.True(red > blue * 2, $"{red} {blue}");
            foreach (var (x, y) in places)
            {
                var a = pictures[0][x, y];
                var b = pictures[1][x, y];
                Assert.True(Math.Abs(a.R - b.R) + Math.Abs(a.G - b.G) + Math.Abs(a.B - b.B) < 60, $"at {x}, {y}: {a} and {b}");
            }
        }
    }

    [Fact]
    public void Model_has_the_same_brightness_from_every_direction()
    {
        var library = new ModelLibrary();
        library.AddModels("test.model", "model post\n  cyl #F0C050 1 2 sides 24");
        var light = Enumerable.Range(0, 6)
            .Select(turn => ModelPictureRenderer.DrawModel(library.GetModel("post"), 64, turn: turn * 60).Pixels.Average(static channel => channel)).ToArray();
        Assert.True(light.Max() - light.Min() < 3, string.Join(' ', light));
    }
}
