using System.Numerics;
using Engine;
using Engine.Platform;
using Vantor;
using Vantor.App;
using Vantor.Databases;
using Vantor.Helper;
using Vantor.RuntimeData;
using Vantor.UI.Kit;

namespace Bench;

static class ItemFigures
{
    public static IEnumerable<Figure> All =>
    [
        new("items", "filter and sort 5,000 items by three criteria", "ms", 5, Sorting),
        new("items", "memory for a frame in which 1,000 items scroll", "B", 0, () => Scrolling().Bytes),
        new("items", "a frame in which 1,000 items scroll", "ms", 4, () => Scrolling().Milliseconds),
    ];

    static List<RuntimeItemData> Make(int count)
    {
        var database = Containers.Get<DatabaseItemsScriptable>();
        var chance = new Random(5);
        return [.. Enumerable.Range(0, count).Select(number =>
        {
            var item = database.CreateRuntimeItemById(database.items[chance.Next(database.items.Count)].Data.id);
            (item.playerItemId, item.state, item.price) = ($"{number}", (ItemState)chance.Next(3), chance.Next(5000));
            item.appraisalStatus = AppraisalStatus.UNAPPRAISABLE;
            return item;
        })];
    }

    static double Sorting()
    {
        using var world = new World();
        var items = Make(5000);
        var settings = new SorterItemsSettings
        {
            possibleItemStates = ItemStateFlag.NORMAL | ItemStateFlag.DIRTY, possibleItemTypes = ItemTypeFlag.NORMAL, possibleItemRarities = (ItemRarityFlag)31,
            sorterDictionary = { [ItemSorter.COLLECTION] = new(true, 0), [ItemSorter.RARITY] = new(true, 1), [ItemSorter.PRICE] = new(true, 2) },
        };
        return Table.Nanoseconds(3, calls =>
        {
            for (var call = 0; call < calls; call++)
                HelperItemsSorter.SorterItems(settings, items);
        }) / 1e6;
    }

    /// <summary>A list is scrolled to its end and back, then once more: that time counts.</summary>
    static (double Bytes, double Milliseconds) Scrolling()
    {
        const int frames = 600;
        var clock = new SteppedClock();
        using var world = new World(clock);
        Features.AddAllTo(world);
        var device = new HeadlessDevice();
        var list = Canvas.Create("screen").Object.DraggableItems("");
        list.Rect.Stretch(60);
        list.SetDraggableItems(static _ => { }, Make(1000), list.Object);
        var scroll = list.optionalItemScrollView.scrollRect;
        for (var round = 0; round < 3; round++)
        {
            Roll();
            Thread.Sleep(300);
        }
        var before = GC.GetAllocatedBytesForCurrentThread();
        var start = System.Diagnostics.Stopwatch.GetTimestamp();
        Roll();
        return ((GC.GetAllocatedBytesForCurrentThread() - before) / (double)frames, System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalMilliseconds / frames);

        void Roll()
        {
            for (var frame = 0; frame < frames; frame++)
            {
                scroll.Position = new Vector2(MathF.Sin(frame * MathF.PI / frames), 1);
                clock.Advance(TimeSpan.FromSeconds(GameTime.StepLength));
                world.Step();
                device.BeginFrame();
                world.Ui.Composer.Draw(device);
                world.EndFrame();
            }
        }
    }
}
