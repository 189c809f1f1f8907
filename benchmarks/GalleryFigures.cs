using Vantor.UI;

namespace Bench;

/// <summary>Measures the speed and memory of a gallery with six full rooms at the lowest quality.</summary>
static class GalleryFigures
{
    const int Frames = 90;

    public static IEnumerable<Figure> All =>
    [
        new("gallery", "loading a gallery with six full rooms", "ms", 500, static () => FigureRunner.MeasureMedian(3, MeasureLoading)),
        new("gallery", "frame time with all price labels", "ms", 33, static () => OpenGallery(static gallery => gallery.MeasureFrameTime())),
        new("gallery", "frame time while an item is dragged", "ms", 33, MeasureDragging),
        new("gallery", "bytes allocated in an idle frame", "B", 0,
            static () => OpenGallery(static gallery => FigureRunner.MeasureMedian(Frames, gallery.MeasureFrameAllocation))),
        new("gallery", "longest step on the way to the next room", "ms", 16,
            static () => FigureRunner.MeasureMedian(3, static () => OpenGallery(static gallery =>
            {
                gallery.View.GoToNextRoom();
                return Enumerable.Range(0, Frames).Max(_ => gallery.MeasureStep());
            }))),
        new("gallery", "opening the room of a collection", "ms", 1000, static () => FigureRunner.MeasureMedian(3, MeasureOpeningCollection)),
    ];

    static double MeasureInWindow(Func<TestGallery, double> measure)
    {
        using var device = FigureRunner.OpenWindow();
        using var world = new World(seed: 1);
        FeatureLoader.AddAllFeatures(world);
        SampleCity.EnsurePlayerExists();
        SampleGallery.EnsureGalleryIsSelected();
        return measure(new(world, device));
    }

    static double MeasureLoading() => MeasureInWindow(static gallery =>
    {
        gallery.RunFrame();
        return FigureRunner.MeasureMilliseconds(() => OpenGallery(gallery));
    });

    static void OpenGallery(TestGallery gallery)
    {
        gallery.World.Scenes.Load(GalleryPageNames.SceneName);
        gallery.RunUntil(() => gallery.World.Scenes.Find<GalleryView>()?.GetCurrentRoomView() is not null);
    }

    /// <summary>Opens a gallery, shows all price labels and waits until nothing moves any more.</summary>
    static double OpenGallery(Func<TestGallery, double> measure) => MeasureInWindow(gallery =>
    {
        OpenGallery(gallery);
        gallery.View.ToggleNetworthTooltips();
        gallery.RunFrames(2 * Frames);
        return measure(gallery);
    });

    static double MeasureDragging() => OpenGallery(static gallery =>
    {
        EventManager.Instance.DispatchEvent(new TriggerChangePage(GalleryPageNames.RoomEditing));
        gallery.RunFrames(Frames);

        var itemPosition = FindItemOnScreen(gallery);
        gallery.World.Input.AddEvent(new InputEvent(InputKind.PointerDown, itemPosition));
        var angle = 0f;
        return BenchmarkGame.MeasureFrameTime(Frames, () =>
        {
            angle += 0.1f;
            var offset = new Vector2(160 * MathF.Sin(angle), -40 * MathF.Sin(angle * 3));
            gallery.World.Input.AddEvent(new InputEvent(InputKind.PointerMove, itemPosition + offset));
            gallery.RunFrame();
        });
    });

    /// <summary>Returns the position on the screen of an item in the current room.</summary>
    static Vector2 FindItemOnScreen(TestGallery gallery)
    {
        var item = gallery.View.itemGridObjects!.Keys.First();
        var position = gallery.World.Cameras.WorldToScreen(item.GetCollider()!.WorldBounds.Centre);
        return new(position.X, position.Y);
    }

    static double MeasureOpeningCollection() => MeasureInWindow(static game =>
    {
        game.World.Scenes.Load(CollectionPageNames.SceneName);
        game.RunUntil(() => game.World.Scenes.Find<Collection3DController>() is not null);
        var settings = GameData.CollectionSettings.GetCollectionDataById("opera_night")!;
        GameData.Collections.SetSelectedItemCollection(new(settings, new() { collectionId = settings.collectionId }, null, 1));
        return FigureRunner.MeasureMilliseconds(() =>
        {
            var opening = game.World.Scenes.Find<Collection3DController>()!.SetRunningCollection();
            game.RunUntil(() => opening.IsCompleted);
        });
    });

    /// <summary>Runs a gallery in a window.</summary>
    sealed class TestGallery(World world, WindowDevice device)
    {
        readonly GameLoop loop = new(world, device);

        public World World => world;

        public GalleryView View => world.Scenes.Find<GalleryView>()!;

        /// <summary>Runs and draws a frame. Returns the milliseconds that the step took, without the drawing.</summary>
        public double MeasureStep()
        {
            var milliseconds = FigureRunner.MeasureMilliseconds(world.Step);
            loop.DrawFrame();
            device.EndFrame();
            world.EndFrame();
            return milliseconds;
        }

        public void RunFrame() => FigureRunner.RunFrame(world, device);

        public void RunFrames(int count)
        {
            for (; count > 0; count--)
                RunFrame();
        }

        public double MeasureFrameTime() => BenchmarkGame.MeasureFrameTime(Frames, RunFrame);

        public double MeasureFrameAllocation()
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            world.Step();
            loop.DrawFrame();
            var bytes = GC.GetAllocatedBytesForCurrentThread() - before;
            device.EndFrame();
            world.EndFrame();
            return bytes;
        }

        public void RunUntil(Func<bool> isDone)
        {
            for (var frame = 0; !isDone(); frame++)
            {
                if (frame > 3000)
                    throw new InvalidOperationException("the page never opened");
                RunFrame();
            }
        }
    }
}
