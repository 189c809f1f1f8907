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
        new("pawnshop", "frame time at low quality", "ms", 33.3,
            static () => MeasureInPawnshop(static (runFrame, _) => BenchmarkGame.MeasureFrameTime(Frames, runFrame))),
        // 133 ms is the time of four processor cores for a thirtieth of a second. Unlike the frame time, it hardly depends on other programs.
        new("pawnshop", "processor time of such a frame, on all cores", "ms", 133,
            static () => MeasureInPawnshop(static (runFrame, _) => FigureRunner.MeasureProcessorTime(Frames, runFrame))),
        new("pawnshop", "bytes allocated in an idle frame", "B", 0,
            static () => MeasureInPawnshop(static (runFrame, _) => FigureRunner.MeasureFrameAllocation(Frames, runFrame))),
    ];

    /// <param name="measure">Receives an action that runs a whole frame, and the milliseconds that it took to open the pawnshop.</param>
    static double MeasureInPawnshop(Func<Action, double, double> measure)
    {
        using var device = FigureRunner.OpenWindow();
        using var world = new World(seed: 1);
        FeatureLoader.AddAllFeatures(world);
        var server = InProcessServer.GetOrCreate(world);
        server.FixedResponses[EndpointType.GetPawnshopInfo] = GameJson.Serialize(new GetPawnshopResponse { playerPawnshop = CreateFullPawnshop() });
        world.Step();
        var openingTime = MeasureOpening(world, RunFrame);

        // waits until all buyers have arrived, and two more seconds
        while (!world.Scenes.FindAll<SlotPawnshop>().TrueForAll(static slot => slot.characterGroup.hasEntered))
            RunFrame();
        for (var frame = 0; frame < 2 * GameTime.StepsPerSecond; frame++)
            RunFrame();
        return measure(RunFrame, openingTime);

        void RunFrame() => FigureRunner.RunFrame(world, device);
    }

    /// <summary>Opens the pawnshop, and returns the milliseconds until it is drawn for the first time.</summary>
    static double MeasureOpening(World world, Action runAndDrawFrame)
    {
        var start = Stopwatch.GetTimestamp();
        StandaloneScenes.OpenInterior(world, BuildingType.PAWNSHOP);
        while (world.Scenes.Find<PawnshopBuildingMenu>() is not { } menu || menu.GetSlots().Count == 0)
        {
            world.Step();
            world.EndFrame();
        }

        runAndDrawFrame();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    /// <summary>Creates the data of a pawnshop with an item and a buyer at each slot.</summary>
    static PlayerPawnshopSaveDate CreateFullPawnshop()
    {
        var building = GameData.PlayerCity.GetBuildingSaveData(BuildingType.PAWNSHOP)!;
        building.cityBuildingStatus = BuildingStatus.NORMAL;
        building.level = 5;
        GameData.Get<DatabaseBuildingsScriptable>().LinkBuildingToSettings(building);

        // the player has bought all slots except those that every pawnshop has from the start
        const int initialSlotCount = 2;
        return new()
        {
            playerBuildingId = building.playerBuildingId,
            boughtSlots = itemConfigIds.Length - initialSlotCount,
            pawnshopSlots = [.. itemConfigIds.Select(CreateSlot)],
        };
    }

    static PawnShopSlotData CreateSlot(string itemConfigId, int index)
    {
        var now = GameTimeController.GetServerCurrentTime();
        var item = GameData.Items.CreateRuntimeItem($"laid-{index}", itemConfigId, now, ItemState.NORMAL);
        return new() { slotNumber = index + 1, item = item, offer = CreateOffer(item, index, now) };
    }

    /// <summary>Creates a buyer's offer for the item in a slot. Each slot has another buyer.</summary>
    static PawnshopOfferData CreateOffer(RuntimeItemData item, int slotIndex, DateTime now)
    {
        var rules = GameData.Get<SettingsPawnshopScriptable>().Data;

        // the types of offers are sorted from the lowest price to the highest
        OfferTaxRateData[] usedOfferTypes = [rules.offerTaxRate[1], rules.offerTaxRate[3], rules.offerTaxRate[5]];
        var offerType = usedOfferTypes[slotIndex % usedOfferTypes.Length];
        return new()
        {
            offerId = $"offer-{slotIndex}",
            value = offerType.GetValue(item.price),
            priceDiff = offerType.rate,
            character = slotIndex * 3,
            endTime = now + rules.GetOfferDuration(item, benefitTime: 1),
        };
    }
}
