using System.Diagnostics;
using Microsoft.AspNetCore.Http;
using Vantor.FleaMarket;
using Vantor.UI;

namespace Bench;

/// <summary>How soon the places stand where the player trades, and how smoothly he moves in them.</summary>
static class TradingFigures
{
    const int Frames = 90;

    static readonly BuildingType[] places = [BuildingType.DUMPSTER, BuildingType.FLEAMARKET, BuildingType.GLOBALMARKET];

    public static IEnumerable<Figure> All =>
    [
        .. places.Select(static place => new Figure("trading", $"{place}: what it takes to open", "ms", 500, () => Table.Median(3, () => Run(place, null)))),
        new("trading", "the longest frame while one walks along the stalls", "ms", 33.3, static () => Run(BuildingType.FLEAMARKET, static (world, frame) =>
        {
            var lane = world.Scenes.Find<FleaMarketBuildingMenu>()!;
            lane.SetSelectedFleaMarket(Containers.Get<RuntimeFleaMarketScriptable>().Data.GetOpenSlots()[0]);
            return Usual(frame, _ => lane.Walk(1));
        })),
        new("trading", "the same while 30 cards scroll through the hall", "ms", 33.3, static () => Run(BuildingType.GLOBALMARKET, static (world, frame) =>
        {
            world.Scenes.Find<GlobalMarketBuildingMenu>()!.ChangeMenu(GlobalMarketBuildingMenu.MenuType.OFFERS);
            for (var step = 0; step < 120; step++)
                frame();
            var list = world.Scenes.FindAll<GlobalMarketNegotiationsGridScroll>()[0].Object.Get<Scroller>()!;
            return Usual(frame, step => list.Position = step % 30 / 10f);
        })),
        // other programs hardly change these
        .. places.Select(static place => new Figure("trading", $"{place}: processor time of a frame, all cores", "ms", 133, () => Run(place, static (_, frame) => Table.ProcessorTime(Frames, frame)))),
        .. places.Select(static place => new Figure("trading", $"{place}: bytes allocated in a quiet frame", "B", 0, () => Run(place, static (_, frame) => Table.AllocatedInFrame(Frames, frame)))),
        new("trading", "a list of deals on the server", "ms", 5, static () =>
        {
            using var desk = new Desk();
            return Table.Median(30, () =>
            {
                var start = Stopwatch.GetTimestamp();
                desk.Ask(EndpointType.PostGlobalMarketTypeNegotiationList, GameJson.Write(new NegotiationListRequest { playerBuildingId = desk.IdOf(BuildingType.GLOBALMARKET), negotiationType = TypeNegotiation.OFFER }), []);
                return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            });
        }),
    ];

    /// <summary>Nine of ten frames take at most so long; others work on this machine too.</summary>
    static double Usual(Action frame, Action<int> move)
    {
        var taken = new double[Frames];
        for (var step = 0; step < Frames; step++)
        {
            if (step % 10 == 0)
                move(step);
            var start = Stopwatch.GetTimestamp();
            frame();
            taken[step] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        Array.Sort(taken);
        return taken[Frames * 9 / 10];
    }

    /// <summary>A server without a line, for one rich player.</summary>
    sealed class Desk : IDisposable
    {
        readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("desk-");
        readonly Dictionary<string, Operation> operations = Families.Create(Shared.Settings).SelectMany(static family => family.Operations).ToDictionary(static operation => operation.Path);
        readonly Store store;
        readonly Player player;

        public Desk()
        {
            store = new Store(Path.Combine(folder.FullName, "players.db"));
            player = new Player("ada", store, new Random(7));
            new NewPlayers(Shared.Settings, SampleProgress.Full).Begin(player, Now);
        }

        static DateTime Now => DateTime.UtcNow;

        public string IdOf(BuildingType type) => player.City.buildingsData.Find(building => building.buildingType == type)!.playerBuildingId;

        public string Ask(EndpointType endpoint, string body, IEnumerable<KeyValuePair<string, string>> headers)
        {
            var sent = new HeaderDictionary();
            foreach (var (name, value) in headers)
                sent[name] = value;
            return GameJson.Write(operations[EndpointPaths.Of(endpoint)!].Answer(player, new Call(sent, Encoding.UTF8.GetBytes(body), Now)));
        }

        public void Dispose()
        {
            store.Dispose();
            folder.Delete(recursive: true);
        }
    }

    /// <param name="measure">Given a whole frame; without it, the milliseconds are told that it took to open the place.</param>
    static double Run(BuildingType place, Func<World, Action, double>? measure)
    {
        using var device = WindowDevice.TryOpen("bench") ?? throw new InvalidOperationException("this figure needs a screen");
        device.Quality = Quality.Low;
        using var desk = new Desk();
        using var world = new World(seed: 1);
        Features.AddAllTo(world);
        SampleCity.UseWithoutPlayer();
        foreach (var type in places)
        {
            var building = Containers.Get<RuntimePlayerCityScriptable>().Data.GetBuildingSaveData(type)!;
            (building.cityBuildingStatus, building.level, building.playerBuildingId) = (BuildingStatus.NORMAL, 4, desk.IdOf(type));
            Containers.Get<DatabaseBuildingsScriptable>().AdjustBuildingReference(building);
        }
        EventManager.Instance.AddListener<TriggerWebRequest>(request =>
        {
            var json = desk.Ask(request.endpoint, request.jsonBody, request.extraHeaders ?? []);
            request.prepare?.Invoke(json);
            request.asyncReturn?.Invoke(new(json, true, 200, ""));
        });
        world.Step();
        var start = Stopwatch.GetTimestamp();
        Alone.EnterRoom(world, place);
        while (world.Scenes.Find<BaseBuildingMenu>()?.Object.Get<RoomPage>() is not { transitions: [{ hasEntered: true }, ..] })
        {
            world.Step();
            world.EndFrame();
        }
        Frame();
        var taken = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        if (measure is null)
            return taken;
        for (var frame = 0; frame < 180; frame++)
            Frame();
        return measure(world, Frame);

        void Frame() => Table.Frame(world, device);
    }
}
