namespace Bench;

/// <summary>A player who goes everywhere, round after round, in a process that holds the game alone. It says what it takes from the machine at each place.</summary>
static class Tour
{
    /// <summary>Not each step is drawn: nobody looks.</summary>
    const int StepsInPicture = 6;

    const float SecondsThere = 2, SecondsToLeave = 0.5f;
    const int MostSteps = 12_000;

    static readonly float[] heard = new float[2 * Wave.Rate / GameTime.StepsPerSecond];

    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    /// <summary>Ways there that are more than a page's name.</summary>
    static readonly string[] ways = ["store", "league table", CityPages.Visit, "haul"];

    public static void Run(Uri server, string folder, int rounds)
    {
        using var device = WindowDevice.TryOpen("bench") ?? throw new InvalidOperationException("this figure needs a screen");
        var clock = new SteppedClock(DateTimeOffset.UtcNow);
        using var world = PreparedGame.Begin(clock, device, server, folder, CityPages.Main);
        world.Window = device;
        // a loudspeaker takes what is played
        world.Audio.IsHeard = true;
        var loop = new GameLoop(world, device);
        var drawn = device.IsSoftware ? "software" : "card";
        string[] places = [.. City.BuildingsView.Where(static view => HelperCity.IsBuildingEnterable(view.GetBuildingType())).Select(static view => view.GetBuildingPage()).Distinct(), MapPages.Map, Season.Page, .. ways];
        for (var round = 1; round <= rounds; round++)
            foreach (var place in places)
            {
                var trip = ways.Contains(place) ? PageTrip.Find(place)!.Go!() : PageWay.Open(place);
                StepUntil(() => trip.IsCompleted, place);
                Step(SecondsThere);
                Console.WriteLine($"{round}\t{place}\t{Environment.WorkingSet >> 20}\t{drawn}");
                ComeHome(place);
            }

        void ComeHome(string from)
        {
            for (var tries = 0; !PageWay.IsCityFree || Containers.Get<RuntimePlayerDataScriptable>().Data.isVisitingCity; tries++)
            {
                if (tries > 100)
                    throw new TimeoutException($"no way leads home from {from}");
                // out of an auction leads what lies under Enter
                var key = from == "haul" && tries % 5 < 4 ? Key.Enter : Key.Escape;
                world.Input.Add(new InputEvent(InputKind.KeyDown, default, Key: key));
                world.Input.Add(new InputEvent(InputKind.KeyUp, default, Key: key));
                Step(SecondsToLeave);
            }
        }

        void StepUntil(Func<bool> isThere, string place)
        {
            for (var steps = 0; !isThere(); steps++)
                if (steps < MostSteps)
                    Step(GameTime.StepLength);
                else
                    throw new TimeoutException($"no way leads to {place}");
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
