using System.Diagnostics;
using Vantor.UI;

namespace Bench;

/// <summary>Measures the speed and memory of a gallery with six full rooms at the lowest quality.</summary>
static class GalleryFigures
{
    const int Frames = 90;

    public static IEnumerable<Figure> All =>
    [
        new("gallery", "loading a gallery with six full rooms", "ms", 500, static () => FigureTable.MeasureMedian(3, Load)),
        new("gallery", "frame time with all price labels", "ms", 33, static () => Enter(static gallery => gallery.MedianFrame())),
        new("gallery", "frame time while an item is dragged", "ms", 33, Drag),
        new("gallery", "bytes allocated in an idle frame", "B", 0, static () => Enter(static gallery => FigureTable.MeasureMedian(Frames, gallery.Allocated))),
        new("gallery", "longest step on the way to the next room", "ms", 16, static () => FigureTable.MeasureMedian(3, static () => Enter(static gallery =>
        {
            gallery.View.GoToNextRoom();
            return Enumerable.Range(0, Frames).Max(_ => gallery.Step());
        }))),
        new("gallery", "opening the room of a collection", "ms", 1000, static () => FigureTable.MeasureMedian(3, OpenCollection)),
    ];

    /// <summary>Runs a gallery in a window.</summary>
    sealed class TestGallery(World world, WindowDevice device)
    {
        readonly GameLoop loop = new(world, device);

        public World World => world;

        public GalleryView View => world.Scenes.Find<GalleryView>()!;

        public double Step()
        {
            var taken = Taken(world.Step);
            loop.Draw();
            device.EndFrame();
            world.EndFrame();
            return taken;
        }

        public double MedianFrame() => FigureTable.MeasureMedian(Frames, () => Taken(() => Step()));

        public double Allocated()
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            world.Step();
            loop.Draw();
            var bytes = GC.GetAllocatedBytesForCurrentThread() - before;
            device.EndFrame();
            world.EndFrame();
            return bytes;
        }

        public void StepUntil(Func<bool> isDone)
        {
            for (var frame = 0; !isDone(); frame++)
            {
                if (frame > 3000)
                    throw new InvalidOperationException("it never came");
                Step();
            }
        }
    }

    static double Taken(Action run)
    {
        var start = Stopwatch.GetTimestamp();
        run();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    static double InWindow(Func<TestGallery, double> measure)
    {
        using var device = FigureTable.OpenWindow();
        using var world = new World(seed: 1);
        Features.AddAllTo(world);
        SampleCity.UseWithoutPlayer();
        SampleGallery.UseWithoutGallery();
        return measure(new(world, device));
    }

    static double Load() => InWindow(static gallery =>
    {
        gallery.Step();
        return Taken(() => Enter(gallery));
    });

    static void Enter(TestGallery gallery)
    {
        gallery.World.Scenes.Load(GalleryPages.Scene);
        gallery.StepUntil(() => gallery.World.Scenes.Find<GalleryView>()?.GetCurrentRoomView() is not null);
    }

    /// <summary>Opens a gallery, shows all price labels and waits until nothing moves any more.</summary>
    static double Enter(Func<TestGallery, double> measure) => InWindow(gallery =>
    {
        Enter(gallery);
        gallery.View.ToggleNetworthTooltips();
        for (var frame = 0; frame < 2 * Frames; frame++)
            gallery.Step();
        return measure(gallery);
    });

    static double Drag() => Enter(static gallery =>
    {
        EventManager.Instance.DispatchEvent(new TriggerChangePage(GalleryPages.Edit));
        for (var frame = 0; frame < Frames; frame++)
            gallery.Step();
        var itemPosition = gallery.World.Cameras.ToScreen(gallery.View.itemGridObjects!.Keys.First().GetCollider()!.Bounds.Centre);
        gallery.World.Input.Add(new InputEvent(InputKind.PointerDown, new(itemPosition.X, itemPosition.Y)));
        var angle = 0f;
        return FigureTable.MeasureMedian(Frames, () => Taken(() =>
        {
            gallery.World.Input.Add(new InputEvent(InputKind.PointerMove,
                new(itemPosition.X + 160 * MathF.Sin(angle += 0.1f), itemPosition.Y - 40 * MathF.Sin(angle * 3))));
            gallery.Step();
        }));
    });

    static double OpenCollection() => InWindow(static game =>
    {
        game.World.Scenes.Load(CollectionPages.Scene);
        game.StepUntil(() => game.World.Scenes.Find<Collection3DController>() is not null);
        var settings = DataContainers.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById("opera_night")!;
        DataContainers.Get<RuntimeCollectionsScriptable>().CurrentData
            .SetSelectedItemCollection(new(settings, new() { collectionId = settings.collectionId }, null, 1));
        return Taken(() =>
        {
            var opening = game.World.Scenes.Find<Collection3DController>()!.SetRunningCollection();
            game.StepUntil(() => opening.IsCompleted);
        });
    });
}
