using System.Diagnostics;
using Vantor.Events.Auction;

namespace Bench;

/// <summary>Measures the speed and memory of an auction in which four rivals bid for a full storage unit.</summary>
static class AuctionFigures
{
    const string StorageScene = "auction_storage";
    const int Frames = 90, SettlingSteps = 400;

    /// <summary>The scenes of the other types of auctions. Each has the page that is open on arrival, and the page on which the auction is played.</summary>
    static readonly (string Place, string Arrival, string Page)[] otherAuctionTypes =
    [
        ("auction_alley", AuctionPageNames.CameraAnimation, AuctionPageNames.Auction),
        ("auction_market", AuctionPageNames.CameraAnimation, AuctionPageNames.Auction),
        ("auction_vault", AuctionPageNames.CameraAnimation, AuctionPageNames.Auction),
        ("auction_stage", GuessThePricePageNames.GamePage, GuessThePricePageNames.GamePage),
    ];

    public static IEnumerable<Figure> All =>
    [
        new("auction", "loading an auction, until its closed door is shown", "ms", 2000,
            static () => MeasureInAuction(hasWindow: false, static game => game.RunUntilPage(AuctionPageNames.CameraAnimation).Taken)),
        new("auction", "longest step until all storage units are filled", "ms", 16, static () => MeasureInAuction(hasWindow: false, static game =>
        {
            // warms up code that runs for the first time
            game.RunUntilPage(AuctionPageNames.Auction);
            game.StartAuction();
            return game.RunUntilPage(AuctionPageNames.Auction).Longest;
        })),
        new("auction", "frame time during the bidding, at low quality", "ms", 33.3, static () => MeasureInAuction(hasWindow: true, static game =>
        {
            game.RunUntilPage(AuctionPageNames.Auction);
            return FigureRunner.MeasureMedian(Frames, game.MeasureFrameTime);
        })),
        new("auction", "bytes allocated in an idle frame of the bidding", "B", 0,
            static () => MeasureInAuction(hasWindow: true, static game => MeasureIdleAllocation(game, AuctionPageNames.Auction))),
        new("auction", "other auction types: slowest loading time", "ms", 2000,
            static () => otherAuctionTypes.Max(static one => MeasureInAuction(hasWindow: false, game => game.RunUntilPage(one.Arrival).Taken, one.Place))),
        new("auction", "other auction types: slowest frame time at low quality", "ms", 33.3,
            static () => otherAuctionTypes.Max(static one => MeasureInAuction(hasWindow: true, game =>
            {
                game.RunUntilPage(one.Page);
                game.RunSteps(SettlingSteps);
                return FigureRunner.MeasureMedian(Frames, game.MeasureFrameTime);
            }, one.Place))),
        new("auction", "other auction types: most bytes allocated in an idle frame", "B", 0,
            static () => otherAuctionTypes.Max(static one => MeasureInAuction(hasWindow: true, game => MeasureIdleAllocation(game, one.Page), one.Place))),
        new("auction", "memory growth from the 2nd to the 20th auction", "MB", 6, static () => MeasureInAuction(hasWindow: false, static game =>
        {
            var second = 0L;
            for (var auction = 1; auction <= 20; auction++)
            {
                game.RunUntilPage(AuctionPageNames.Auction);
                game.StartAuction();
                if (auction == 2)
                    second = GC.GetTotalMemory(forceFullCollection: true);
            }

            return (GC.GetTotalMemory(forceFullCollection: true) - second) / 1e6;
        })),
    ];

    internal static double MeasureInAuction(bool hasWindow, Func<AuctionGame, double> measure, string sceneId = StorageScene)
    {
        using var game = new AuctionGame(hasWindow, sceneId);
        return measure(game);
    }

    /// <summary>Returns the bytes that a frame allocates while an auction is paused and nothing moves.</summary>
    static double MeasureIdleAllocation(AuctionGame game, string page)
    {
        game.RunUntilPage(page);

        // pauses the auction after the round has begun, and waits until nothing moves any more
        game.RunSteps(SettlingSteps);
        new AuctionPauseSettings { pauseEverything = true }.Trigger();
        game.RunSteps(SettlingSteps);

        return FigureRunner.MeasureAllocation(Frames, frameCount =>
        {
            for (var frame = 0; frame < frameCount; frame++)
                game.RunFrame();
        });
    }

    internal sealed class AuctionGame : IDisposable
    {
        readonly WindowDevice? device;
        readonly World world = new(seed: 3);

        readonly string sceneId;

        public AuctionGame(bool hasWindow, string sceneId)
        {
            this.sceneId = sceneId;
            device = hasWindow ? FigureRunner.OpenWindow() : null;
            FeatureLoader.AddAllFeatures(world);
            new SceneObject("pages").Add<PagesController>().Object.KeepAcrossScenes();
            StartAuction();
        }

        /// <summary>Starts a new auction in place of the current one.</summary>
        public void StartAuction()
        {
            EventManager.Instance.DispatchEvent(new TriggerChangePage(""));
            StandaloneAuction.StartAuction(world, sceneId);
        }

        public void RunSteps(int steps)
        {
            for (; steps > 0; steps--)
                world.Step();
        }

        /// <summary>Runs the game until this page is open.</summary>
        /// <returns>The milliseconds that this took, and those of the longest step.</returns>
        public (double Taken, double Longest) RunUntilPage(string page)
        {
            var start = Stopwatch.GetTimestamp();
            var longestStep = 0.0;
            RunFrame();
            while (GameData.Pages.currentPage != page)
            {
                var stepStart = Stopwatch.GetTimestamp();
                world.Step();
                longestStep = Math.Max(longestStep, Stopwatch.GetElapsedTime(stepStart).TotalMilliseconds);
                world.EndFrame();
            }

            return (Stopwatch.GetElapsedTime(start).TotalMilliseconds, longestStep);
        }

        public double MeasureFrameTime()
        {
            var start = Stopwatch.GetTimestamp();
            RunFrame();
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }

        /// <summary>Runs one step of the game, and draws it if there is a window.</summary>
        public void RunFrame()
        {
            world.Step();
            if (device is not null)
                Draw(device);
            world.EndFrame();
        }

        void Draw(WindowDevice device)
        {
            device.BeginFrame();
            world.Cameras.Draw(device);
            world.Ui.Renderer.Draw(device);
            device.EndFrame();
        }

        public void Dispose()
        {
            world.Dispose();
            device?.Dispose();
        }
    }
}
