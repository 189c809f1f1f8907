using SDL;

namespace Tests.Engine.Render;

public sealed class PictureTests : WorldTest
{
    /// <summary>The width and height of the pictures of a single block.</summary>
    const int PictureSize = 64;

    /// <summary>A pixel of such a picture that shows the middle of the block. Y counts from the top.</summary>
    const int BlockX = 32, BlockY = 40;

    const int DistantBlockLayer = 8, DistantBlockMask = 1 << DistantBlockLayer;
    const float DistantBlockZ = 500;

    static readonly ModelLibrary library = CreateLibrary();

    /// <summary>Creates a library with a block, which is blue without a skin, and red with the skin "red". It is 2 metres wide and 3 metres high. A chest has
    /// the same size.</summary>
    static ModelLibrary CreateLibrary()
    {
        var library = new ModelLibrary();
        library.AddModels("test.model", """
            model block
              colours body=3060F0
              skin red body=F03020
              box body 2 3 2

            model chest
              box 3060F0 2 2.5 2
              part lid y 2.5
                box 3060F0 2 .5 2
            """);
        return library;
    }

    [Fact]
    public void Model_picture_fills_its_frame_on_a_transparent_background()
    {
        var picture = ModelPictureRenderer.DrawModel(library.GetModel("block"), PictureSize, skin: "red");

        var cornerPixel = picture[0, 0];
        Assert.Equal(0, cornerPixel.A);

        // the model reaches nearly from the upper to the lower edge
        int[] rowsWithModel = [.. Enumerable.Range(0, PictureSize).Where(RowShowsModel)];
        Assert.InRange(rowsWithModel[0], 0, 4);
        Assert.InRange(rowsWithModel[^1], PictureSize - 5, PictureSize - 1);

        // the block is red, because of its skin
        var (red, _, blue, alpha) = picture[BlockX, BlockY];
        Assert.Equal(255, alpha);
        Assert.True(red > blue * 2);

        // a hidden model is a silhouette: both sides have the same colour, although the sun shines only on one of them
        const int leftSideX = BlockX - 12, rightSideX = BlockX + 12;
        var silhouette = ModelPictureRenderer.DrawModel(library.GetModel("block"), PictureSize, ModelLook.Hidden);
        Assert.Equal(silhouette[leftSideX, BlockY], silhouette[rightSideX, BlockY]);

        bool RowShowsModel(int y) => Enumerable.Range(0, PictureSize).Any(x => picture[x, y].A > 0);
    }

    [Fact]
    public void A_live_model_in_a_widget_is_drawn_again_only_when_it_changes()
    {
        using var device = new HeadlessDevice(PictureSize, PictureSize);
        var modelView = Canvas.Create("canvas").Object.Add<Ui3DModelView>(static view =>
        {
            view.Library = library;
            view.ModelName = "block";
            view.TextureSize = PictureSize;
        });
        World.Cameras.Draw(device);

        // without a skin, the block is blue
        var colourWithoutSkin = modelView.Texture!.ReadPixels()[BlockX, BlockY];
        Assert.True(colourWithoutSkin.B > colourWithoutSkin.R * 2);

        // the model hasn't changed, so the erased texture must stay empty
        Erase(modelView.Texture);
        World.Cameras.Draw(device);
        Assert.Equal(0, modelView.Texture.ReadPixels()[BlockX, BlockY].A);

        // with a new skin, the model must be drawn again
        modelView.ModelView.SkinName = "red";
        World.Cameras.Draw(device);
        var colourWithRedSkin = modelView.Texture.ReadPixels()[BlockX, BlockY];
        Assert.True(colourWithRedSkin.R > colourWithRedSkin.B * 2);

        // a chest must also be drawn again if only its lid has moved
        modelView.ModelName = "chest";
        World.Cameras.Draw(device);
        Erase(modelView.Texture);
        modelView.ModelView.FindPart("lid")!.LocalEulerAngles = new(-90, 0, 0);
        World.Cameras.Draw(device);
        Assert.NotEqual(0, modelView.Texture.ReadPixels()[BlockX, BlockY].A);
    }

    [Fact]
    public void Picture_of_the_world_stays_the_same_when_the_world_changes()
    {
        using var device = new HeadlessDevice(PictureSize, PictureSize);
        var block = new SceneObject("block") { LocalScale = new(10) }.Add<ModelView>(static view =>
        {
            view.Library = library;
            view.ModelName = "block";
            view.SkinName = "red";
        });
        var image = Canvas.Create("canvas").Object.Add<TextureImage>();
        image.Object.Add<WorldPicture>();
        World.Cameras.Draw(device);

        block.SkinName = "";
        World.Cameras.Draw(device);
        var (red, _, blue, _) = image.Texture!.ReadPixels()[PictureSize / 2, PictureSize / 2];
        Assert.True(red > blue * 2);
    }

    /// <summary>Makes all pixels of a texture transparent.</summary>
    static void Erase(ITexture texture)
    {
        const int bytesPerRow = PictureSize * 4;
        var transparentPixels = new byte[PictureSize * bytesPerRow];
        texture.UpdatePixels(transparentPixels, rowBytes: bytesPerRow, x: 0, y: 0, width: PictureSize, height: PictureSize);
    }

    [Fact]
    public void A_live_model_in_a_widget_stays_when_the_active_scene_is_unloaded()
    {
        // the widget isn't part of the room
        var widget = Canvas.Create("canvas").Object;
        World.Scenes.Register("room", static _ => { });
        LoadRoom();
        var modelView = widget.Add<Ui3DModelView>(static view => view.Library = library);

        // loading the room again unloads the first one
        LoadRoom();
        Assert.False(modelView.ModelView.IsDestroyed);

        void LoadRoom()
        {
            World.Scenes.Load("room");
            StepWorld(2);
        }
    }

    [Fact]
    public void Window_and_headless_device_draw_the_same_picture()
    {
        // a machine without a screen can't open a window
        if (WindowDevice.TryOpen("test", 640, 360) is not { } window)
            return;

        using (window)
        {
            window.Quality = RenderQuality.High;
            WaitForFinalSize(window);

            var headlessDevice = new HeadlessDevice(window.Width, window.Height);
            AddNearAndDistantBlock();
            var windowPicture = DrawBlocksAndTexture(window);
            var headlessPicture = DrawBlocksAndTexture(headlessDevice);

            // the first place is on the distant block, which is red
            var places = GetPlacesToCompare(headlessDevice.Width, headlessDevice.Height);
            var (red, _, blue, _) = windowPicture[places[0].X, places[0].Y];
            Assert.True(red > blue * 2, $"{red} {blue}");

            foreach (var (x, y) in places)
            {
                var inWindow = windowPicture[x, y];
                var headless = headlessPicture[x, y];
                var difference = Math.Abs(inWindow.R - headless.R) + Math.Abs(inWindow.G - headless.G) + Math.Abs(inWindow.B - headless.B);
                Assert.True(difference < 60, $"at {x}, {y}: {inWindow} and {headless}");
            }
        }
    }

    /// <summary>Waits until a new window has its final size. With a graphics card, the size is adapted to the screen, and some desktops choose it
    /// themselves.</summary>
    static unsafe void WaitForFinalSize(WindowDevice window)
    {
        SDL3.SDL_SyncWindow(SDL3.SDL_GL_GetCurrentWindow());
        window.BeginFrame();
        window.EndFrame();
    }

    /// <summary>Returns pixels of the picture that <see cref="DrawBlocksAndTexture"/> draws. The first one shows the distant block.</summary>
    static (int X, int Y)[] GetPlacesToCompare(int width, int height)
    {
        var distantBlock = GetPlaceOnBlock(-142, 170);
        var leftPartOfNearBlock = GetPlaceOnBlock(-20, 200);
        var rightPartOfNearBlock = GetPlaceOnBlock(20, 200);
        var topOfNearBlock = GetPlaceOnBlock(0, 110);

        // the texture is at the lower left, and always has the same size
        var lowerLeftOfTexture = (20, height - 30);
        var upperRightOfTexture = (100, height - 60);
        return [distantBlock, leftPartOfNearBlock, rightPartOfNearBlock, topOfNearBlock, lowerLeftOfTexture, upperRightOfTexture];

        // the blocks grow with the height of the picture. The parameters are for a height of 360 pixels
        (int X, int Y) GetPlaceOnBlock(int pixelsFromMiddle, int pixelsFromTop)
        {
            var scale = height / 360f;
            return (width / 2 + (int)(pixelsFromMiddle * scale), (int)(pixelsFromTop * scale));
        }
    }

    /// <summary>Adds a blue block, and a red one far away, on a layer that only another camera draws.</summary>
    static void AddNearAndDistantBlock()
    {
        new SceneObject("block").Add<ModelView>(static view => (view.Library, view.ModelName) = (library, "block"));
        new SceneObject("distant block") { Position = new(0, 0, DistantBlockZ), Layer = DistantBlockLayer }.Add<ModelView>(static view =>
            (view.Library, view.ModelName, view.SkinName) = (library, "block", "red"));
    }

    /// <summary>Draws three layers above each other: the near block, the distant block, and a half transparent texture with four colours.</summary>
    Picture DrawBlocksAndTexture(IDevice device)
    {
        var texture = CreateTextureWithFourColours(device);
        device.BeginFrame();
        DrawNearBlock(device);
        DrawDistantBlock(device);

        var textureBounds = new Box2(new(10, 20), new(110, 70));
        device.Draw(new TexturedQuad(texture, textureBounds, Matrix3x2.Identity, Colour.White.WithAlpha(0.5f)));
        return device.CaptureScreenshot();
    }

    /// <summary>Draws the near block in the middle of the picture, seen from above.</summary>
    void DrawNearBlock(IDevice device)
    {
        Vector3 camera = new(4, 6, 8), centreOfBlock = new(0, 1.5f, 0);
        var view = new CameraView(camera, Vector3.Normalize(centreOfBlock - camera), VerticalFieldOfViewDegrees: 35, Near: 1, Far: 100);
        device.Draw(World.RenderScene, view, layerMask: ~DistantBlockMask);
    }

    /// <summary>Draws the distant block on the left side of the picture. What was drawn before stays visible beside it.</summary>
    void DrawDistantBlock(IDevice device)
    {
        // the camera stands to the right of the block
        var view = new CameraView(Position: new(2.5f, 1, DistantBlockZ + 10), Direction: -Vector3.UnitZ);
        device.Draw(World.RenderScene, view, layerMask: DistantBlockMask, isOverlay: true);
    }

    static ITexture CreateTextureWithFourColours(IDevice device)
    {
        byte[] red = [255, 0, 0, 255], green = [0, 255, 0, 255], blue = [0, 0, 255, 255], white = [255, 255, 255, 255];
        byte[] pixels = [.. red, .. green, .. blue, .. white];
        var texture = device.CreateTexture(2, 2);
        texture.UpdatePixels(pixels, rowBytes: 8, x: 0, y: 0, width: 2, height: 2);
        return texture;
    }

    [Fact]
    public void Model_has_the_same_brightness_from_every_direction()
    {
        // a round post looks the same from all sides, so only the light could change its pictures
        var library = new ModelLibrary();
        library.AddModels("test.model", "model post\n  cyl #F0C050 1 2 sides 24");
        var post = library.GetModel("post");

        // takes a picture from six directions; the bytes of a picture are the brightness of its colours, from 0 to 255
        var brightnesses = new List<double>();
        for (var turnDegrees = 0; turnDegrees < 360; turnDegrees += 60)
        {
            var picture = ModelPictureRenderer.DrawModel(post, PictureSize, turnDegrees: turnDegrees);
            brightnesses.Add(picture.Pixels.Average(static colourValue => colourValue));
        }

        var largestDifference = brightnesses.Max() - brightnesses.Min();
        Assert.True(largestDifference < 3, string.Join(' ', brightnesses));
    }
}
