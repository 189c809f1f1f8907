using System.Diagnostics;

namespace Bench;

/// <summary>What an auction costs: four rivals bid for a full unit.</summary>
static class AuctionFigures
{
    const string Place = "auction_storage";
    const int Frames = 90, Settling = 400;

    public static IEnumerable<Figure> All =>
    [
        new("auction", "from nothing until the shut door is seen", "ms", 2000, static () => With(device: false, static game => game.RunUntil(AuctionPages.CameraAnimation).Taken)),
        new("auction", "the longest step until all units are filled", "ms", 16, static () => With(device: false, static game =>
        {
            // the first one meets code that has never run
            game.RunUntil(AuctionPages.Auction);
            game.Open();
            return game.RunUntil(AuctionPages.Auction).Longest;
        })),
        new("auction", "a frame of the bidding at the low level", "ms", 33.3, static () => With(device: true, static game =>
        {
            game.RunUntil(AuctionPages.Auction);
            return Table.Median(Frames, game.TimeOfFrame);
        })),
        new("auction", "bytes allocated in a quiet frame of it", "B", 0, static () => With(device: true, static game =>
        {
            game.RunUntil(AuctionPages.Auction);
            // the round begins first, and what moved comes to rest afterwards
            game.Pass(Settling);
            new Vantor.Events.Auction.AuctionPauseSettings { pauseEverything = true }.Trigger();
            game.Pass(Settling);
            return Table.Allocated(Frames, frames =>
            {
                for (; frames > 0; frames--)
                    game.Frame();
            });
        })),
        new("auction", "memory after 20 auctions beyond that after the second", "MB", 6, static () => With(device: false, static game =>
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

    static double With(bool device, Func<Game, double> measure)
    {
        using var game = new Game(device);
        return measure(game);
    }

    sealed class Game : IDisposable
    {
        readonly WindowDevice? device;
        readonly World world = new(seed: 3);

        public Game(bool hasDevice)
        {
            device = hasDevice ? WindowDevice.TryOpen("bench") ?? throw new InvalidOperationException("this figure needs a screen") : null;
            device?.Quality = Quality.Low;
            Features.AddAllTo(world);
            Open();
        }

        /// <summary>Another auction takes the place of this one.</summary>
        public void Open() => world.Scenes.Load(Place);

        public void Pass(int steps)
        {
            for (; steps > 0; steps--)
                world.Step();
        }

        public (double Taken, double Longest) RunUntil(string page)
        {
            var (start, longest) = (Stopwatch.GetTimestamp(), 0.0);
            Frame();
            while (Containers.Get<RuntimePagesScriptable>().Data.currentPage != page)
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
                world.Ui.Composer.Draw(device);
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
