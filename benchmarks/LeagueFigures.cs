using System.Diagnostics;
using Vantor.League;
using Vantor.NetworthViews;
using Vantor.UI;

namespace Bench;

/// <summary>What the league and the ranking cost a player who has everything, at the low level, and what they cost the server.</summary>
static class LeagueFigures
{
    const int Frames = 90;

    /// <summary>In the middle of a week of the league.</summary>
    static readonly DateTime wednesday = new(2030, 5, 8, 12, 0, 0, DateTimeKind.Utc);

    public static IEnumerable<Figure> All =>
    [
        new("league", "from a tap on the plate to the table, gates aside", "ms", 500, static () => In(CityPages.Main, static game =>
        {
            RuntimeLeagueData.Local.showedLeaguePresentation = true;
            return game.Open(static () => EventManager.Instance.DispatchEvent(new TriggerChangePage(LeaguePages.League)), static () => LeagueMenuController.Current is { currentMenu: LeagueMenu.RANKING_MENU });
        })),
        new("league", "from a tap on the head to the hundred richest", "ms", 500, static () => In(CityPages.Main, static game =>
            game.Open(static () => NetworthMenu.Open(NetworthMenu.MenuType.RANKING), static () => World.Current.Scenes.FindAll<PlayerRankingItemView>().Exists(static row => row is { Object.ActiveInHierarchy: true, playerRankingData.rankingPosition: 4 })))),
        new("league", "a frame while a find is dragged", "ms", 33, static () => In("league finds", static game => game.Drag<DraggableItem>(new(0, 160), Wall))),
        new("league", "processor time of such a frame, all cores", "ms", 133, static () => In("league finds", static game => game.Drag<DraggableItem>(new(0, 160), Table.ProcessorTime))),
        new("league", "a frame while the hundred richest scroll", "ms", 33, static () => In("net worth ranking", static game => game.Drag<PlayerRankingItemView>(new(0, 200), Wall))),
        // four cores for a thirtieth of a second; other programs hardly change this one
        new("league", "processor time of such a frame over the town, all cores", "ms", 133, static () => In("net worth ranking", static game => game.Drag<PlayerRankingItemView>(new(0, 200), Table.ProcessorTime))),
        new("league", "bytes allocated in a quiet frame of the table", "B", 0, static () => In("league table", static game => game.Allocated())),
        new("league", "bytes allocated in a quiet frame of the hundred richest", "B", 0, static () => In("net worth ranking", static game => game.Allocated())),
        new("league", "bytes allocated in a quiet frame of one's own report", "B", 0, static () => In("net worth report", static game => game.Allocated())),
        new("league", "founding a group", "ms", 200, static () => Found()),
        new("league", "the server's answer: how the player stands", "ms", 10, static () => Ask("league/get-info", null)),
        new("league", "the server's answer: other finds are shown", "ms", 10, static () => Ask("league/post-score", Swap)),
        new("league", "the server's answer: the hundred richest", "ms", 10, static () => Ask("ranking/global", null)),
    ];

    sealed class Stay(World world, SteppedClock clock, WindowDevice device)
    {
        readonly GameLoop loop = new(world, device);

        public void Step()
        {
            clock.Advance(TimeSpan.FromSeconds(GameTime.StepLength));
            world.Step();
            loop.Draw();
            device.EndFrame();
            world.EndFrame();
        }

        public void Rest(int frames = Frames)
        {
            for (; frames > 0; frames--)
                Step();
        }

        /// <returns>Milliseconds of work of the game and its server until a page stands; what is played meanwhile takes none.</returns>
        public double Open(Action tap, Func<bool> stands)
        {
            var start = Stopwatch.GetTimestamp();
            tap();
            for (var step = 0; !stands(); step++)
            {
                if (step > 3000)
                    throw new InvalidOperationException("it never came");
                clock.Advance(TimeSpan.FromSeconds(GameTime.StepLength));
                world.Step();
                world.EndFrame();
                for (var pause = new SpinWait(); world.Expected > 0; world.RunContinuations())
                    pause.SpinOnce();
            }
            Step();
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }

        /// <param name="measure">Given the number of frames, and one of them.</param>
        public double Drag<T>(Vector2 way, Func<int, Action, double> measure) where T : Component
        {
            var place = world.Scenes.FindAll<T>().Find(static one => one.Object.ActiveInHierarchy)!.Rect.World.Centre;
            world.Input.Add(new InputEvent(InputKind.PointerDown, place));
            var turn = 0f;
            return measure(Frames, () =>
            {
                turn += 0.05f;
                world.Input.Add(new InputEvent(InputKind.PointerMove, place + way * MathF.Abs(MathF.Sin(turn))));
                Step();
            });
        }

        public double Allocated()
        {
            Rest();
            return Table.AllocatedInFrame(Frames, () =>
            {
                world.Step();
                loop.Draw();
                device.EndFrame();
                world.EndFrame();
            });
        }
    }

    static double Wall(int frames, Action frame) => Table.Median(frames, () =>
    {
        var start = Stopwatch.GetTimestamp();
        frame();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    });

    static double In(string page, Func<Stay, double> measure)
    {
        var folder = Directory.CreateTempSubdirectory("league-");
        var clock = new SteppedClock(wednesday);
        var server = Task.Run(() => GameServer.Start(new ServerOptions
        {
            DataFolder = folder.FullName, ContentFolder = Path.Combine(AppContext.BaseDirectory, "content"), Clock = clock, Seed = 1, NewPlayersAre = SampleProgress.Full,
        })).GetAwaiter().GetResult();
        try
        {
            using var device = WindowDevice.TryOpen("bench") ?? throw new InvalidOperationException("this figure needs a screen");
            device.Quality = Quality.Low;
            using var world = new World(clock, seed: 1);
            world.Ui.ScreenSize = new(device.Width, device.Height);
            DataFolder.Path = folder.FullName;
            APIEndpoints.Use(new ServerAddresses().With(server.Address.ToString()));
            FirebaseController.Auth = new IdentityService(new ServerConnection(clock), DataFolder.File("identity.json"));
            world.Slot<OutsideServices>().Games = new DeviceAccount(DataFolder.File("account"), static () => FirebaseController.Auth!.AccountCredential);
            Features.AddAllTo(world);
            new PageTrip(world, clock).Go(page);
            var stay = new Stay(world, clock, device);
            stay.Rest();
            return measure(stay);
        }
        finally
        {
            Task.Run(async () => await server.DisposeAsync()).GetAwaiter().GetResult();
            folder.Delete(recursive: true);
        }
    }

    /// <summary>Shows the same finds in another order.</summary>
    static object Swap(PlayerLeagueResponse standing) =>
        standing.playerLeagueScore!.items.Select(static slot => new LeagueScoreItem { slotNumber = 6 - slot.slotNumber, playerItemId = slot.item!.playerItemId });

    /// <param name="body">Made from how things stand; none for a question.</param>
    static double Ask(string path, Func<PlayerLeagueResponse, object>? body) => ServerFigures.With(async server =>
    {
        using var connection = new ServerConnection(TimeProvider.System);
        var token = GameJson.Read<IdentityAnswer>(await Send(HttpMethod.Post, "identity/sign-in", "", """{"credential":"a credential for the benchmark alone"}"""))!.token;
        await Send(HttpMethod.Get, "player/game-state", token, "");
        var taken = new double[Frames];
        for (var round = -Frames; round < Frames; round++)
        {
            var sent = body is null ? "" : GameJson.Write(body(GameJson.Read<PlayerLeagueResponse>(await Send(HttpMethod.Get, "league/get-info", token, ""))!));
            var start = Stopwatch.GetTimestamp();
            await Send(body is null ? HttpMethod.Get : HttpMethod.Post, path, token, sent);
            if (round >= 0)
                taken[round] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        Array.Sort(taken);
        return taken[Frames / 2];

        async Task<string> Send(HttpMethod method, string path, string token, string body)
        {
            var answer = await connection.Send(method, server.Address + path, [new(RequestHeaders.UserToken, token), new(RequestHeaders.RequestId, Guid.NewGuid().ToString("N"))], body, TimeSpan.FromSeconds(15));
            return answer.IsSuccess ? answer.Text : throw new InvalidOperationException($"{path}: {answer.Status} {answer.Text}");
        }
    }, new SteppedClock(wednesday), SampleProgress.Full);

    static double Found()
    {
        var settings = Shared.Settings;
        var folder = Directory.CreateTempSubdirectory("league-");
        using var store = new Store(Path.Combine(folder.FullName, "players.db"));
        var (player, groups) = (new Player("ada", store, new Random(1)), new LeagueGroups(settings, LeagueTable.Read(settings)));
        var week = LeagueWeek.At(wednesday, settings);
        var taken = Table.Median(15, () =>
        {
            week = week.Next;
            var start = Stopwatch.GetTimestamp();
            groups.Join(player, week, week.FindRules(settings).GetDivisionByOrder(6)!, week.Start);
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        });
        store.Dispose();
        folder.Delete(recursive: true);
        return taken;
    }
}
