namespace Bench;

/// <summary>A player who goes everywhere, round after round, in a process that holds the game alone. It says what it takes from the machine at each place.</summary>
static class Tour
{
    /// <summary>Not each step is drawn: nobody looks.</summary>
    const int StepsInPicture = 8;

    const float SecondsThere = 1.5f, SecondsToLeave = 0.5f;
    const int MostSteps = 12_000;

    static readonly float[] heard = new float[2 * Wave.Rate / GameTime.StepsPerSecond];

    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    /// <summary>What isn't the inside of a building; last an auction, from the first bid until the car drives home.</summary>
    static readonly string[] elsewhere = [MapPages.Map, "store", Season.Page, "league table", CityPages.Visit, Auction];

    const string Auction = "haul";

    static bool IsHome => HelperCity.IsCityFree && !Containers.Get<RuntimePlayerDataScriptable>().Data.isVisitingCity && !Containers.Get<RuntimeGameplayScriptable>().Data.isLeavingAuction;

    public static void Run(Uri server, string folder, int rounds)
    {
        using var device = Table.OpenWindow();
        var clock = new SteppedClock(DateTimeOffset.UtcNow);
        using var world = PreparedGame.Begin(clock, device, server, folder, CityPages.Main);
        world.Window = device;
        // a loudspeaker takes what is played
        world.Audio.IsHeard = true;
        var loop = new GameLoop(world, device);
        var drawn = device.IsSoftware ? "software" : "card";
        string[] places = [.. City.BuildingsView.Where(static view => HelperCity.IsBuildingEnterable(view.GetBuildingType())).Select(static view => view.GetBuildingPage()).Distinct(), .. elsewhere];
        for (var round = 1; round <= rounds; round++)
        {
            foreach (var place in places)
            {
                var trip = PageTrip.Find(place)?.Go?.Invoke() ?? PageWay.Open(place);
                StepUntil(() => trip.IsCompleted, place);
                Step(SecondsThere);
                Console.WriteLine($"{round}\t{place}\t{Environment.WorkingSet >> 20}\t{drawn}");
                ComeHome(place);
            }
            // what the collector takes, and what the machine has compiled meanwhile, is nothing that was left behind
            Console.WriteLine($"{round}\talive at the end of the round\t{GC.GetTotalMemory(forceFullCollection: true) >> 20}\t");
        }

        void ComeHome(string from)
        {
            for (var (tries, quiet) = (0, 0f); quiet < SecondsThere; quiet = IsHome ? quiet + SecondsToLeave : 0)
            {
                if (tries++ > 100)
                    throw new TimeoutException($"no way leads home from {from}: \"{Pages.currentPage}\", \"{Pages.GetCurrentPopup()}\"");
                // out of an auction leads what lies under Enter, but that the rest is sold wants a tap; a letter that comes then would lead to the next
                if (from == Auction && world.Scenes.FindAll<Button>().Find(static button => button is { Object.Name: "confirm", IsWithinReach: true }) is { } confirm)
                    confirm.Click();
                else if (from == Auction && !IsHome && Pages.currentPage != MapPages.Invitation)
                    foreach (var kind in (InputKind[])[InputKind.KeyDown, InputKind.KeyUp])
                        world.Input.Add(new InputEvent(kind, default, Key: Key.Enter));
                else if (Pages.GetBackButtonUI() is { IsWithinReach: true } back && !IsHome)
                    back.OnBack();
                Step(SecondsToLeave);
            }
        }

        void StepUntil(Func<bool> isThere, string place)
        {
            for (var steps = 0; !isThere(); steps++)
                if (steps < MostSteps)
                    Step(GameTime.StepLength);
                else
                    throw new TimeoutException($"no way leads to {place}: \"{Pages.currentPage}\", \"{Pages.GetCurrentPopup()}\"");
        }

        void Step(float seconds)
        {
            for (var steps = (int)MathF.Round(seconds * GameTime.StepsPerSecond); steps > 0; steps--)
            {
                clock.Advance(TimeSpan.FromSeconds(GameTime.StepLength));
                world.Step();
                world.Audio.Mix(heard);
                if (world.Time.FrameCount % StepsInPicture == 0)
                {
                    loop.Draw();
                    device.EndFrame();
                }
                world.EndFrame();
                for (var pause = new SpinWait(); world.Expected > 0; world.RunContinuations())
                    pause.SpinOnce();
            }
        }
    }
}
