using System.Diagnostics;

namespace Bench;

/// <summary>Measures the speed and memory of an auction in which four rivals bid for a full storage unit.</summary>
static class AuctionFigures
{
    const string Place = "auction_storage";
    const int Frames = 90, Settling = 400;

    /// <summary>The scenes of the other types of auctions. Each has the page that is open on arrival, and the page on which the auction is played.</summary>
    static readonly (string Place, string Arrival, string Page)[] others =
    [
        ("auction_alley", AuctionPages.CameraAnimation, AuctionPages.Auction),
        ("auction_market", AuctionPages.CameraAnimation, AuctionPages.Auction),
        ("auction_vault", AuctionPages.CameraAnimation, AuctionPages.Auction),
        ("auction_stage", QuizPages.Game, QuizPages.Game),
    ];

    public static IEnumerable<Figure> All =>
    [
        new("auction", "loading an auction, until its closed door is shown", "ms", 2000,
            static () => With(hasWindow: false, static game => game.RunUntil(AuctionPages.CameraAnimation).Taken)),
        new("auction", "longest step until all storage units are filled", "ms", 16, static () => With(hasWindow: false, static game =>
        {
            // warms up code that runs for the first time
            game.RunUntil(AuctionPages.Auction);
            game.Open();
            return game.RunUntil(AuctionPages.Auction).Longest;
        })),
        new("auction", "frame time during the bidding, at low quality", "ms", 33.3, static () => With(hasWindow: true, static game =>
        {
            game.RunUntil(AuctionPages.Auction);
            return FigureTable.MeasureMedian(Frames, game.TimeOfFrame);
        })),
        new("auction", "bytes allocated in an idle frame of the bidding", "B", 0,
            static () => With(hasWindow: true, static game => AllocateInQuiet(game, AuctionPages.Auction))),
        new("auction", "other auction types: slowest loading time", "ms", 2000,
            static () => others.Max(static one => With(hasWindow: false, game => game.RunUntil(one.Arrival).Taken, one.Place))),
        new("auction", "other auction types: slowest frame time at low quality", "ms", 33.3, static () => others.Max(static one => With(hasWindow: true, game =>
        {
            game.RunUntil(one.Page);
            game.Pass(Settling);
            return FigureTable.MeasureMedian(Frames, game.TimeOfFrame);
        }, one.Place))),
        new("auction", "other auction types: most bytes allocated in an idle frame", "B", 0,
            static () => others.Max(static one => With(hasWindow: true, game => AllocateInQuiet(game, one.Page), one.Place))),
        new("auction", "memory growth from the 2nd to the 20th auction", "MB", 6, static () => With(hasWindow: false, static game =>
        {
            var second = 0L;
            for (var auction = 1; auction <= 20; auction++)
            {
                game.RunUntil(AuctionPages.Auction);
                game.Open();
                if (auction == 2)
                    second = GC.GetTotalMemory(forceFullCollection: true);
            }
            return (GC.GetTotalMemory(forceFullCollection: true) - second) / 1e6;
        })),
    ];

    internal static double With(bool hasWindow, Func<Game, double> measure, string sceneId = Place)
    {
        using var game = new Game(hasWindow, sceneId);
        return measure(game);
    }

    static double AllocateInQuiet(Game game, string page)
    {
        game.RunUntil(page);
        // lets the round begin, then pauses the auction and waits until nothing moves any more
        game.Pass(Settling);
        new Vantor.Events.Auction.AuctionPauseSettings { pauseEverything = true }.Trigger();
        game.Pass(Settling);
        return FigureTable.MeasureAllocation(Frames, frames =>
        {
            for (; frames > 0; frames--)
                game.Frame();
        });
    }

    internal sealed class Game : IDisposable
    {
        readonly WindowDevice? device;
        readonly World world = new(seed: 3);

        readonly string place;

        public Game(bool hasWindow, string sceneId)
        {
            this.place = sceneId;
            device = hasWindow ? FigureTable.OpenWindow() : null;
            Features.AddAllTo(world);
            new SceneObject("pages").Add<PagesController>().Object.KeepAcrossScenes();
            Open();
        }

        /// <summary>Starts a new auction in place of the current one.</summary>
        public void Open()
        {
            EventManager.Instance.DispatchEvent(new TriggerChangePage(""));
            StandaloneAuction.Start(world, place);
        }

        public void Pass(int steps)
        {
            for (; steps > 0; steps--)
                world.Step();
        }

        public (double Taken, double Longest) RunUntil(string page)
        {
            var (start, longest) = (Stopwatch.GetTimestamp(), 0.0);
            Frame();
            while (DataContainers.Get<RuntimePagesScriptable>().Data.currentPage != page)
            {
                var step = Stopwatch.GetTimestamp();
                world.Step();
                longest = Math.Max(longest, Stopwatch.GetElapsedTime(step).TotalMilliseconds);
                world.EndFrame();
            }
            return (Stopwatch.GetElapsedTime(start).TotalMilliseconds, longest);
        }

        public double TimeOfFrame()
        {
            var start = Stopwatch.GetTimestamp();
            Frame();
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }

        public void Frame()
        {
            world.Step();
            if (device is not null)
            {
                device.BeginFrame();
                world.Cameras.Draw(device);
                world.Ui.Renderer.Draw(device);
                device.EndFrame();
            }
            world.EndFrame();
        }

        public void Dispose()
        {
            world.Dispose();
            device?.Dispose();
        }
    }
}
