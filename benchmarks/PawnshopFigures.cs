using System.Diagnostics;
using Vantor.UI;

namespace Bench;

/// <summary>Measures the speed and memory of the pawnshop with an item and a buyer at each of its six slots.</summary>
static class PawnshopFigures
{
    const int Frames = 90;

    static readonly string[] itemConfigIds = ["pocket_watch", "snare_drum", "tin_robot", "golden_mirror", "concert_violin", "royal_crown"];

    public static IEnumerable<Figure> All =>
    [
        new("pawnshop", "opening a pawnshop with six items", "ms", 500,
            static () => FigureRunner.MeasureMedian(3, static () => MeasureInPawnshop(static (_, openingTime) => openingTime))),
        new("pawnshop", "frame time at low quality", "ms", 33.3, static () => MeasureInPawnshop(static (frame, _) => FigureRunner.MeasureMedian(Frames, () =>
        {
            var start = Stopwatch.GetTimestamp();
            frame();
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }))),
        // 133 ms is the time of four processor cores for a thirtieth of a second. Unlike the frame time, it hardly depends on other programs.
        new("pawnshop", "processor time of such a frame, on all cores", "ms", 133,
            static () => MeasureInPawnshop(static (frame, _) => FigureRunner.MeasureProcessorTime(Frames, frame))),
        new("pawnshop", "bytes allocated in an idle frame", "B", 0,
            static () => MeasureInPawnshop(static (frame, _) => FigureRunner.MeasureFrameAllocation(Frames, frame))),
    ];

    /// <param name="measure">Receives an action that runs a whole frame, and the milliseconds that it took to open the pawnshop.</param>
    static double MeasureInPawnshop(Func<Action, double, double> measure)
    {
        using var device = FigureRunner.OpenWindow();
        using var world = new World(seed: 1);
        FeatureLoader.AddAllFeatures(world);
        InProcessServer.GetOrCreate(world).FixedResponses[EndpointType.GetPawnshopInfo] =
            GameJson.Serialize(new GetPawnshopResponse { playerPawnshop = CreateFullPawnshop() });
        world.Step();
        var openingTime = MeasureOpening(world, Frame);

        // waits until all buyers have arrived
        while (!world.Scenes.FindAll<SlotPawnshop>().TrueForAll(static slot => slot.characterGroup.hasEntered))
            Frame();
        for (var frame = 0; frame < 120; frame++)
            Frame();
        return measure(Frame, openingTime);

        void Frame() => FigureRunner.RunFrame(world, device);
    }

    /// <summary>Opens the pawnshop, and returns the milliseconds until it is drawn for the first time.</summary>
    static double MeasureOpening(World world, Action runFrame)
    {
        var start = Stopwatch.GetTimestamp();
        StandaloneScenes.OpenInterior(world, BuildingType.PAWNSHOP);
        while (world.Scenes.Find<PawnshopBuildingMenu>() is not { } menu || menu.GetSlots().Count == 0)
        {
            world.Step();
            world.EndFrame();
        }

        runFrame();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    /// <summary>Creates the data of a pawnshop with an item and a buyer at each slot.</summary>
    static PlayerPawnshopSaveDate CreateFullPawnshop()
    {
        var building = GameData.PlayerCity.GetBuildingSaveData(BuildingType.PAWNSHOP)!;
        building.cityBuildingStatus = BuildingStatus.NORMAL;
        building.level = 5;
        GameData.Get<DatabaseBuildingsScriptable>().LinkBuildingToSettings(building);
        return new()
        {
            playerBuildingId = building.playerBuildingId,
            boughtSlots = itemConfigIds.Length - 2,
            pawnshopSlots = [.. itemConfigIds.Select(CreateSlot)],
        };
    }

    static PawnShopSlotData CreateSlot(string itemConfigId, int index)
    {
        var now = GameTimeController.GetServerCurrentTime();
        var item = GameData.Items.CreateRuntimeItem($"laid-{index}", itemConfigId, now, ItemState.NORMAL);
        var rules = GameData.Get<SettingsPawnshopScriptable>().Data;
        var offerType = rules.offerTaxRate[(index * 2 + 1) % rules.offerTaxRate.Length];
        return new()
        {
            slotNumber = index + 1,
            item = item,
            offer = new()
            {
                offerId = $"offer-{index}",
                value = offerType.GetValue(item.price),
                priceDiff = offerType.rate,
                character = index * 3,
                endTime = now + rules.GetOfferTime(item, 1),
            },
        };
    }
}
