namespace Bench;

/// <summary>Opens every place of the game several times, in a separate process, and prints the memory that the process uses at each place.</summary>
sealed class MemoryTour(World world, ManualClock clock, WindowDevice device)
{
    /// <summary>How many steps the game runs for each drawn frame. Most frames aren't drawn, to save time.</summary>
    const int StepsPerDrawnFrame = 8;

    const float SecondsAtPlace = 1.5f, SecondsToLeave = 0.5f;
    const int MaxSteps = 12_000;

    static readonly float[] soundBuffer = new float[2 * SoundWave.SampleRate / GameTime.StepsPerSecond];

    /// <summary>The places that aren't inside a building. The last one is a whole auction, from the first bid to the drive home.</summary>
    static readonly string[] otherPlaces = [MapPageNames.Map, "store", CurrentSeason.SeasonPageName, "league table", CityPages.VisitedCity, AuctionRoute];

    const string AuctionRoute = "haul";

    readonly GameLoop loop = new(world, device);

    readonly string[] places =
    [
        .. GameData.City.BuildingsView.Where(static view => HelperCity.IsBuildingEnterable(view.GetBuildingType()))
            .Select(static view => view.GetBuildingPage()).Distinct(),
        .. otherPlaces,
    ];

    static bool IsInOwnCity => HelperCity.IsCityIdle && !GameData.Player.isVisitingCity && !GameData.Gameplay.isLeavingAuction;

    /// <param name="folder">The folder with the player's data.</param>
    /// <param name="rounds">How often each place is visited.</param>
    public static void VisitAllPlaces(Uri server, string folder, int rounds)
    {
        using var device = FigureRunner.OpenWindow();
        var clock = new ManualClock(DateTimeOffset.UtcNow);
        using var world = BenchmarkGame.StartGame(clock, device, server, folder, CityPages.Main);

        // the game runs as it does in its own window and with a sound device
        world.Window = device;
        world.Audio.HasOutputDevice = true;
        var tour = new MemoryTour(world, clock, device);
        for (var round = 1; round <= rounds; round++)
            tour.VisitPlaces(round);
    }

    /// <summary>Visits each place once, and prints the memory there. <see cref="MemoryFigures"/> reads the printed lines.</summary>
    void VisitPlaces(int round)
    {
        var renderer = device.IsSoftwareRendered ? "software" : "card";
        foreach (var place in places)
        {
            GoToPlace(place);
            Run(SecondsAtPlace);
            Console.WriteLine($"{round}\t{place}\t{ToMegabytes(Environment.WorkingSet)}\t{renderer}");
            ReturnToCity(place);
        }

        // counts only objects that are still referenced, because garbage is collected first
        var referencedBytes = GC.GetTotalMemory(forceFullCollection: true);
        Console.WriteLine($"{round}\treferenced memory at the end of a round\t{ToMegabytes(referencedBytes)}\t");
    }

    static long ToMegabytes(long bytes) => bytes >> 20;

    void GoToPlace(string place)
    {
        // a place without a route of its own is a page
        var openRoute = PageNavigator.FindPageRoute(place)?.OpenPage;
        var opening = openRoute is null ? PageRoute.OpenPageAndWaitUntilLoaded(place) : openRoute();
        for (var steps = 0; !opening.IsCompleted; steps++)
        {
            if (steps >= MaxSteps)
                throw new TimeoutException($"no way leads to {place}: {DescribeOpenPages()}");
            RunStep();
        }
    }

    /// <summary>Leaves a place, and returns when the city has been idle for a while.</summary>
    void ReturnToCity(string place)
    {
        var idleSeconds = 0f;
        for (var attempt = 0; idleSeconds < SecondsAtPlace; attempt++)
        {
            if (attempt > 100)
                throw new TimeoutException($"no way leads home from {place}: {DescribeOpenPages()}");

            if (place == AuctionRoute)
                ContinueAuction();
            else
                GoBack();
            Run(SecondsToLeave);
            idleSeconds = IsInOwnCity ? idleSeconds + SecondsToLeave : 0;
        }
    }

    /// <summary>Does what the player does to get on in an auction, and to drive home at its end.</summary>
    void ContinueAuction()
    {
        // the popup about sold items must be confirmed with a tap
        var confirmButton = world.Scenes.FindAll<Button>().Find(static button => button is { Object.Name: "confirm", CanBeTapped: true });
        if (confirmButton is not null)
            confirmButton.Click();
        // declines an invitation, because Enter would start the next auction
        else if (GameData.Pages.currentPage == MapPageNames.Invitation)
            GoBack();
        else if (!IsInOwnCity)
            PressEnter();
    }

    void PressEnter()
    {
        world.Input.AddEvent(new InputEvent(InputKind.KeyDown, default, Key: Key.Enter));
        world.Input.AddEvent(new InputEvent(InputKind.KeyUp, default, Key: Key.Enter));
    }

    static void GoBack()
    {
        if (!IsInOwnCity && GameData.Pages.GetBackButtonUI() is { CanBeTapped: true } backButton)
            backButton.OnBack();
    }

    static string DescribeOpenPages() => $"\"{GameData.Pages.currentPage}\", \"{GameData.Pages.GetCurrentPopup()}\"";

    void Run(float seconds)
    {
        var stepCount = (int)MathF.Round(seconds * GameTime.StepsPerSecond);
        for (var step = 0; step < stepCount; step++)
            RunStep();
    }

    void RunStep()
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
        BenchmarkGame.WaitForTrackedTasks(world);
    }
}
