using Vantor.Assemble;
using Vantor.Cleanning;
using Vantor.College;
using Vantor.RepairShop;

namespace Bench;

/// <summary>Measures the speed and memory of the workshops' rooms with six busy machines.</summary>
static class WorkshopFigures
{
    const int Frames = 90, MachineCount = 6;

    static readonly Workshop[] workshops =
    [
        new(BuildingType.CLEANING, static world => world.Scenes.Find<CleaningController>(),
            static menu => StartMachines(GameData.Get<RuntimeCleaningScriptable>().Data, ((CleaningController)menu).Refresh)),
        new(BuildingType.REPAIRSHOP, static world => world.Scenes.Find<RepairShopController>(),
            static menu => StartMachines(GameData.Get<RuntimeRepairShopScriptable>().Data, ((RepairShopController)menu).Refresh)),
        new(BuildingType.COLLEGE, static world => world.Scenes.Find<CollegeController>(),
            static menu => StartMachines(GameData.Get<RuntimeCollegeScriptable>().Data, ((CollegeController)menu).Refresh)),
        new(BuildingType.DISMANTLE, static world => world.Scenes.Find<DismantleBuildingMenu>(),
            static menu => StartMachines(((DismantleBuildingMenu)menu).PressData, ((DismantleBuildingMenu)menu).Refresh)),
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
                () => FigureRunner.MeasureMedian(3, () => MeasureInWorkshop(workshop, static (_, taken) => taken - FigureRunner.GateMilliseconds))),
            new("workshops", $"{name}: frame time at low quality", "ms", 33,
                () => MeasureInWorkshop(workshop, static (frame, _) => FigureRunner.MeasureMedian(Frames, () => FigureRunner.MeasureMilliseconds(frame)))),
            new("workshops", $"{name}: bytes allocated in an idle frame", "B", 0,
                () => MeasureInWorkshop(workshop, static (frame, _) => FigureRunner.MeasureFrameAllocation(Frames, frame))),
        ];
    });

    /// <summary>Puts an item into each of the workshop's machines, which need an hour for it.</summary>
    static void StartMachines<T>(PlayerWorkshopData<T> record, Action refresh) where T : WorkshopSlotData, new()
    {
        var endTime = GameTimeController.GetServerCurrentTime().AddHours(1);
        var items = GameData.Inventory.itemsData;
        record.slots = [.. Enumerable.Range(1, MachineCount).Select(number => new T { slotNumber = number, item = items[number], endTime = endTime })];
        refresh();
    }

    /// <param name="measure">Receives an action that runs a whole frame, and the milliseconds that it took to open the room.</param>
    static double MeasureInWorkshop(Workshop workshop, Func<Action, double, double> measure)
    {
        using var device = FigureRunner.OpenWindow();
        using var world = new World(seed: 1);
        FeatureLoader.AddAllFeatures(world);
        InProcessServer.GetOrCreate(world);
        RunFrame();
        var openingTime = FigureRunner.MeasureMilliseconds(() => OpenRoom(world, workshop, RunFrame));
        RunTwoSeconds();
        workshop.StartMachines?.Invoke(workshop.FindMenu(world)!);
        RunTwoSeconds();
        return measure(RunFrame, openingTime);

        void RunTwoSeconds()
        {
            for (var frame = 0; frame < 2 * GameTime.StepsPerSecond; frame++)
                RunFrame();
        }

        void RunFrame() => FigureRunner.RunFrame(world, device);
    }

    /// <summary>Opens the workshop's room, and runs frames until its menu has been drawn.</summary>
    static void OpenRoom(World world, Workshop workshop, Action runFrame)
    {
        StandaloneScenes.OpenInterior(world, workshop.Type, workshop.Variant);
        for (var frame = 0; !IsMenuShown(); frame++)
        {
            if (frame > 600)
                throw new InvalidOperationException(
                    $"{workshop.Type} never opened: {GameData.Pages.currentPage}, {workshop.FindMenu(world)?.Object.Path}");
            runFrame();
        }

        runFrame();

        bool IsMenuShown() => workshop.FindMenu(world)?.Object.IsActiveInHierarchy == true;
    }

    /// <param name="StartMachines">Starts six machines. Null for assembly halls, which build only one vehicle at a time.</param>
    sealed record Workshop(BuildingType Type, Func<World, BaseBuildingMenu?> FindMenu, Action<BaseBuildingMenu>? StartMachines = null, string Variant = "");
}
