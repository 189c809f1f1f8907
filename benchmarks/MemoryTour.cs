namespace Bench;

/// <summary>Opens every place of the game several times, in a separate process, and prints the memory that the process uses at each place.</summary>
static class MemoryTour
{
    /// <summary>How many steps the game runs for each drawn frame. Most frames aren't drawn, to save time.</summary>
    const int StepsPerDrawnFrame = 8;

    const float SecondsAtPlace = 1.5f, SecondsToLeave = 0.5f;
    const int MaxSteps = 12_000;

    static readonly float[] soundBuffer = new float[2 * SoundWave.SampleRate / GameTime.StepsPerSecond];

    /// <summary>The places that aren't inside a building. The last one is a whole auction, from the first bid to the drive home.</summary>
    static readonly string[] otherPlaces = [MapPageNames.Map, "store", CurrentSeason.SeasonPageName, "league table", CityPages.VisitedCity, AuctionRoute];

    const string AuctionRoute = "haul";

    static bool IsInOwnCity => HelperCity.IsCityIdle && !GameData.Player.isVisitingCity
        && !GameData.Gameplay.isLeavingAuction;

    public static void VisitAllPlaces(Uri server, string folder, int rounds)
    {
        using var device = FigureRunner.OpenWindow();
        var clock = new ManualClock(DateTimeOffset.UtcNow);
        using var world = BenchmarkGame.StartGame(clock, device, server, folder, CityPages.Main);
        world.Window = device;

        // makes the game mix its sounds, as it does with a real sound device
        world.Audio.HasOutputDevice = true;
        var loop = new GameLoop(world, device);
        var renderer = device.IsSoftwareRendered ? "software" : "card";
        string[] places = [.. GameData.City.BuildingsView.Where(static view => HelperCity.IsBuildingEnterable(view.GetBuildingType()))
            .Select(static view => view.GetBuildingPage()).Distinct(), .. otherPlaces];
        for (var round = 1; round <= rounds; round++)
        {
            foreach (var place in places)
            {
                var route = PageNavigator.FindPageRoute(place)?.OpenPage?.Invoke() ?? PageRoute.OpenPageAndWaitUntilLoaded(place);
                StepUntil(() => route.IsCompleted, place);
                Step(SecondsAtPlace);
                Console.WriteLine($"{round}\t{place}\t{Environment.WorkingSet >> 20}\t{renderer}");
                ReturnToCity(place);
            }

            // counts only objects that are still referenced, because garbage is collected first
            Console.WriteLine($"{round}\treferenced memory at the end of a round\t{GC.GetTotalMemory(forceFullCollection: true) >> 20}\t");
        }

        void ReturnToCity(string from)
        {
            for (var (tries, idleSeconds) = (0, 0f); idleSeconds < SecondsAtPlace; idleSeconds = IsInOwnCity ? idleSeconds + SecondsToLeave : 0)
            {
                if (tries++ > 100)
                    throw new TimeoutException($"no way leads home from {from}: \"{GameData.Pages.currentPage}\", \"{GameData.Pages.GetCurrentPopup()}\"");
                // Leaves an auction by pressing Enter, except for the popup about sold items, which needs a tap. An invitation isn't answered with Enter,
                // because that would start the next auction.
                if (from == AuctionRoute
                    && world.Scenes.FindAll<Button>().Find(static button => button is { Object.Name: "confirm", CanBeTapped: true }) is { } confirm)
                    confirm.Click();
                else if (from == AuctionRoute && !IsInOwnCity && GameData.Pages.currentPage != MapPageNames.Invitation)
                    foreach (var kind in (InputKind[])[InputKind.KeyDown, InputKind.KeyUp])
                        world.Input.AddEvent(new InputEvent(kind, default, Key: Key.Enter));
                else if (GameData.Pages.GetBackButtonUI() is { CanBeTapped: true } back && !IsInOwnCity)
                    back.OnBack();
                Step(SecondsToLeave);
            }
        }

        void StepUntil(Func<bool> isThere, string place)
        {
            for (var steps = 0; !isThere(); steps++)
                if (steps < MaxSteps)
                    Step(GameTime.StepSeconds);
                else
                    throw new TimeoutException($"no way leads to {place}: \"{GameData.Pages.currentPage}\", \"{GameData.Pages.GetCurrentPopup()}\"");
        }

        void Step(float seconds)
        {
            for (var steps = (int)MathF.Round(seconds * GameTime.StepsPerSecond); steps > 0; steps--)
            {
                clock.Advance(TimeSpan.FromSeconds(GameTime.StepSeconds));
                world.Step();
                world.Audio.Mix(soundBuffer);
                if (world.Time.StepCount % StepsPerDrawnFrame == 0)
                {
                    loop.DrawFrame();
                    device.EndFrame();
                }

                world.EndFrame();
                for (var pause = new SpinWait(); world.TrackedTaskCount > 0; world.RunContinuations())
                    pause.SpinOnce();
            }
        }
    }
}
