using System.Diagnostics;

namespace Bench;

static class ItemFigures
{
    public static IEnumerable<Figure> All =>
    [
        new("items", "filter and sort 5,000 items by three criteria", "ms", 5, MeasureSorting),
        new("items", "bytes allocated in a frame while 1,000 items scroll", "B", 0, () => MeasureScrolling().Bytes),
        new("items", "frame time while 1,000 items scroll", "ms", 4, () => MeasureScrolling().Milliseconds),
    ];

    /// <summary>Creates items of random types, states and prices.</summary>
    static List<RuntimeItemData> CreateItems(int count)
    {
        var database = GameData.Items;
        var random = new Random(5);
        var items = new List<RuntimeItemData>();
        for (var number = 0; number < count; number++)
        {
            var itemType = database.items[random.Next(database.items.Count)];
            var item = database.CreateRuntimeItemById(itemType.Data.id);
            item.playerItemId = $"{number}";
            item.state = (ItemState)random.Next(3);
            item.price = random.Next(5000);

            // the price would be calculated again if the status were unknown
            item.appraisalStatus = AppraisalStatus.UNAPPRAISABLE;
            items.Add(item);
        }

        return items;
    }

    static double MeasureSorting()
    {
        using var world = new World();
        var items = CreateItems(5000);
        var settings = new SorterItemsSettings
        {
            possibleItemStates = ItemStateFlag.NORMAL | ItemStateFlag.DIRTY,
            possibleItemTypes = ItemTypeFlag.NORMAL,
            possibleItemRarities = ItemRarityFlag.COMMON | ItemRarityFlag.UNCOMMON | ItemRarityFlag.RARE | ItemRarityFlag.EPIC | ItemRarityFlag.LEGENDARY,
            sorterDictionary =
            {
                [ItemSorter.COLLECTION] = new(descending: true, order: 0),
                [ItemSorter.RARITY] = new(descending: true, order: 1),
                [ItemSorter.PRICE] = new(descending: true, order: 2),
            },
        };
        var nanoseconds = FigureRunner.MeasureNanoseconds(20, calls =>
        {
            for (var call = 0; call < calls; call++)
                HelperItemsSorter.SorterItems(settings, items);
        });
        return nanoseconds / 1e6;
    }

    /// <summary>Scrolls a list of cards back and forth at the speed of a fast swipe. Returns the bytes and the milliseconds of one frame.</summary>
    static (double Bytes, double Milliseconds) MeasureScrolling()
    {
        var clock = new ManualClock();
        using var world = new World(clock);
        FeatureLoader.AddAllFeatures(world);
        var list = Canvas.Create("screen").Object.AddDraggableItemList(emptyText: default);
        list.Rect.PlaceAtAnchor(new(0.5f), new(1200, 190));
        list.SetDraggableItems(changeItemPositionCallback: static _ => { }, CreateItems(1000), draggingParent: list.Object);
        var scrollView = list.optionalItemScrollView.scrollRect;

        // warms up the code; the pauses give the JIT compiler time to optimise it in the background
        var device = new HeadlessDevice();
        for (var round = 0; round < 3; round++)
        {
            ScrollBackAndForth(scrollView, world, clock, device);
            Thread.Sleep(300);
        }

        return ScrollBackAndForth(scrollView, world, clock, device);
    }

    /// <returns>The average bytes and milliseconds of a frame.</returns>
    static (double Bytes, double Milliseconds) ScrollBackAndForth(ScrollView scrollView, World world, ManualClock clock, HeadlessDevice device)
    {
        const int frames = 600;
        long bytes = 0, ticks = 0;
        for (var frame = 0; frame < frames; frame++)
        {
            // the angle makes two full turns, so the list moves to the right and to the left twice
            var angle = frame * 4 * MathF.PI / frames;
            scrollView.ScrollOffset = new Vector2(20_000 + 4000 * MathF.Sin(angle), 0);
            clock.Advance(TimeSpan.FromSeconds(GameTime.StepSeconds));

            var bytesBefore = GC.GetAllocatedBytesForCurrentThread();
            var start = Stopwatch.GetTimestamp();
            world.Step();
            device.BeginFrame();
            world.Ui.Renderer.Draw(device);
            world.EndFrame();
            bytes += GC.GetAllocatedBytesForCurrentThread() - bytesBefore;
            ticks += Stopwatch.GetElapsedTime(start).Ticks;
        }

        return (bytes / (double)frames, TimeSpan.FromTicks(ticks).TotalMilliseconds / frames);
    }
}
