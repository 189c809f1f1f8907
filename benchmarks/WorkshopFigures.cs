using System.Diagnostics;
using Vantor.Assemble;
using Vantor.Cleanning;
using Vantor.College;
using Vantor.RepairShop;

namespace Bench;

/// <summary>Measures the speed and memory of the workshops' rooms with six busy machines.</summary>
static class WorkshopFigures
{
    const int Frames = 90, Running = 6;

    /// <param name="Fill">Starts six machines. Null for assembly halls, which build only one vehicle at a time.</param>
    sealed record Workshop(BuildingType Type, Func<World, BaseBuildingMenu?> Menu, Action<BaseBuildingMenu>? Fill = null, string Variant = "");

    static readonly Workshop[] workshops =
    [
        new(BuildingType.CLEANING, static world => world.Scenes.Find<CleaningController>(),
            static menu => Run(DataContainers.Get<RuntimeCleaningScriptable>().Data, ((CleaningController)menu).Refresh)),
        new(BuildingType.REPAIRSHOP, static world => world.Scenes.Find<RepairShopController>(),
            static menu => Run(DataContainers.Get<RuntimeRepairShopScriptable>().Data, ((RepairShopController)menu).Refresh)),
        new(BuildingType.COLLEGE, static world => world.Scenes.Find<CollegeController>(),
            static menu => Run(DataContainers.Get<RuntimeCollegeScriptable>().Data, ((CollegeController)menu).Refresh)),
        new(BuildingType.DISMANTLE, static world => world.Scenes.Find<DismantleBuildingMenu>(),
            static menu => Run(((DismantleBuildingMenu)menu).PressRecord, ((DismantleBuildingMenu)menu).Refresh)),
        new(BuildingType.ASSEMBLE, static world => world.Scenes.Find<AssembleBuildingMenu>()),
        new(BuildingType.ASSEMBLE, static world => world.Scenes.Find<AssembleBuildingMenu>(), Variant: "aircraft"),
        new(BuildingType.ASSEMBLE, static world => world.Scenes.Find<AssembleBuildingMenu>(), Variant: "watercraft"),
    ];

    public static IEnumerable<Figure> All => workshops.SelectMany(static workshop =>
    {
        var name = $"{workshop.Type} {workshop.Variant}".Trim().ToLowerInvariant();
        return (Figure[])
        [
            new("workshops", $"{name}: opening the room, without the gate animation", "ms", 500,
                () => FigureTable.MeasureMedian(3, () => Enter(workshop, static (_, taken) => taken - FigureTable.GateMilliseconds))),
            new("workshops", $"{name}: frame time at low quality", "ms", 33,
                () => Enter(workshop, static (frame, _) => FigureTable.MeasureMedian(Frames, () => Taken(frame)))),
            new("workshops", $"{name}: bytes allocated in an idle frame", "B", 0,
                () => Enter(workshop, static (frame, _) => FigureTable.MeasureFrameAllocation(Frames, frame))),
        ];
    });

    static double Taken(Action run)
    {
        var start = Stopwatch.GetTimestamp();
        run();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    static void Run<T>(PlayerWorkshopData<T> record, Action refresh) where T : WorkshopSlotData, new()
    {
        var now = GameTimeController.GetServerCurrentTime();
        var items = DataContainers.Get<RuntimePlayerInventoryScriptable>().Data.itemsData;
        record.slots = [.. Enumerable.Range(1, Running).Select(number => new T { slotNumber = number, item = items[number], endTime = now.AddHours(1) })];
        refresh();
    }

    /// <param name="measure">Receives an action that runs a whole frame, and the milliseconds that it took to open the room.</param>
    static double Enter(Workshop workshop, Func<Action, double, double> measure)
    {
        using var device = FigureTable.OpenWindow();
        using var world = new World(seed: 1);
        Features.AddAllTo(world);
        InProcessServer.GetOrCreate(world);
        Frame();
        var milliseconds = Taken(() =>
        {
            StandaloneScenes.OpenInterior(world, workshop.Type, workshop.Variant);
            for (var frame = 0; workshop.Menu(world) is not { Object.ActiveInHierarchy: true }; frame++)
            {
                if (frame > 600)
                    throw new InvalidOperationException(
                        $"{workshop.Type} never opened: {DataContainers.Get<RuntimePagesScriptable>().Data.currentPage}, {workshop.Menu(world)?.Object.Path}");
                Frame();
            }
            Frame();
        });
        RunFrames();
        workshop.Fill?.Invoke(workshop.Menu(world)!);
        RunFrames();
        return measure(Frame, milliseconds);

        void RunFrames()
        {
            for (var frame = 0; frame < 120; frame++)
                Frame();
        }

        void Frame() => FigureTable.RunFrame(world, device);
    }
}
