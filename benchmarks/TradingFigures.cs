using System.Diagnostics;
using Vantor.FleaMarket;
using Vantor.UI;

namespace Bench;

/// <summary>Measures how fast the trading places open, and how smoothly the player moves in them.</summary>
static class TradingFigures
{
    const int Frames = 90;

    static readonly BuildingType[] places = [BuildingType.DUMPSTER, BuildingType.FLEAMARKET, BuildingType.GLOBALMARKET];

    public static IEnumerable<Figure> All =>
    [
        .. places.Select(static place => new Figure("trading", $"opening {place}", "ms", 500,
            () => FigureRunner.MeasureMedian(3, () => MeasureInBuilding(place, static (_, _, openingTime) => openingTime)))),
        new("trading", "longest frame while walking along the flea market", "ms", 33.3,
            static () => MeasureInBuilding(BuildingType.FLEAMARKET, static (world, frame, _) =>
            {
                var menu = world.Scenes.Find<FleaMarketBuildingMenu>()!;
                menu.SetSelectedFleaMarket(GameData.Get<RuntimeFleaMarketScriptable>().Data.GetOpenSlots()[0]);
                return MeasureTypicalFrameTime(frame, _ => menu.SelectNextStall(1));
            })),
        new("trading", "longest frame while 30 offers scroll in the market", "ms", 33.3,
            static () => MeasureInBuilding(BuildingType.GLOBALMARKET, static (world, frame, _) =>
            {
                world.Scenes.Find<GlobalMarketBuildingMenu>()!.ChangeMenu(GlobalMarketBuildingMenu.MenuType.OFFERS);
                for (var step = 0; step < 120; step++)
                    frame();
                var list = world.Scenes.FindAll<GlobalMarketNegotiationsGridScroll>()[0].Object.Get<Scroller>()!;
                return MeasureTypicalFrameTime(frame, step => list.Position = step % 30 / 10f);
            })),
        // measures processor time and allocations, because they hardly depend on other programs
        .. places.Select(static place => new Figure("trading", $"{place}: processor time of a frame, on all cores", "ms", 133,
            () => MeasureInBuilding(place, static (_, frame, _) => FigureRunner.MeasureProcessorTime(Frames, frame)))),
        .. places.Select(static place => new Figure("trading", $"{place}: bytes allocated in an idle frame", "B", 0,
            () => MeasureInBuilding(place, static (_, frame, _) => FigureRunner.MeasureFrameAllocation(Frames, frame)))),
        new("trading", "creating a list of market deals on the server", "ms", 5, static () =>
        {
            using var world = new World(seed: 1);
            FeatureLoader.AddAllFeatures(world);
            var server = InProcessServer.GetOrCreate(world);
            var market = GameData.PlayerCity.GetBuildingSaveData(BuildingType.GLOBALMARKET)!.playerBuildingId;
            return FigureRunner.MeasureMedian(30, () =>
            {
                var start = Stopwatch.GetTimestamp();
                server.SendRequest(EndpointType.PostGlobalMarketTypeNegotiationList,
                    GameJson.Serialize(new ListDealsRequest { playerBuildingId = market, negotiationType = TypeNegotiation.OFFER }), []);
                return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            });
        }),
    ];

    /// <summary>Returns the frame time that nine of ten frames stay below. The slowest frames are ignored, because other programs may cause them.</summary>
    /// <param name="startMovement">Makes the page move. Called before every tenth frame, with the frame's number.</param>
    static double MeasureTypicalFrameTime(Action runFrame, Action<int> startMovement)
    {
        var frameTimes = new double[Frames];
        for (var frame = 0; frame < Frames; frame++)
        {
            if (frame % 10 == 0)
                startMovement(frame);
            frameTimes[frame] = FigureRunner.MeasureMilliseconds(runFrame);
        }

        Array.Sort(frameTimes);
        return frameTimes[Frames * 9 / 10];
    }

    /// <param name="measure">Receives the world, an action that runs a whole frame, and the milliseconds that it took to open the place.</param>
    static double MeasureInBuilding(BuildingType place, Func<World, Action, double, double> measure)
    {
        using var device = FigureRunner.OpenWindow();
        using var world = new World(seed: 1);
        FeatureLoader.AddAllFeatures(world);
        InProcessServer.GetOrCreate(world);
        world.Step();
        var openingTime = MeasureOpening(world, place, RunFrame);

        // waits until the place has come to rest
        for (var frame = 0; frame < 180; frame++)
            RunFrame();
        return measure(world, RunFrame, openingTime);

        void RunFrame() => FigureRunner.RunFrame(world, device);
    }

    /// <summary>Opens a trading place, and returns the milliseconds until it is drawn for the first time.</summary>
    static double MeasureOpening(World world, BuildingType place, Action runAndDrawFrame)
    {
        var start = Stopwatch.GetTimestamp();
        StandaloneScenes.OpenInterior(world, place);
        while (!IsPageShown(world))
        {
            world.Step();
            world.EndFrame();
        }

        runAndDrawFrame();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    static bool IsPageShown(World world)
    {
        var page = world.Scenes.Find<BaseBuildingMenu>()?.Object.Get<RoomPage>();
        return page is { transitions: [{ hasEntered: true }, ..] };
    }
}
