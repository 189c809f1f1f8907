using Tests.Game.Workshops;
using Vantor.Theatre;

namespace Tests.Game.Purchases;

/// <summary>Tests the theatre, the screen on which players watch ads to shorten waiting times.</summary>
public sealed class AdJourneyTests : WorkshopJourneyTest
{
    /// <summary>The number of ads that the player has watched today to shorten the cleaning of items.</summary>
    static int CleaningAdCount => GameData.AdsState.GetRewardedAdState("Cleaning~HurryUp")!.dailyAmountUsed;

    /// <summary>Starts the game, and begins to clean an item in the first machine of the laundry.</summary>
    CleaningController StartCleaningItem()
    {
        var laundry = StartInWorkshop<CleaningController>(BuildingType.CLEANING);
        PutFirstItemIntoMachine(laundry.inventory, laundry.Machines[0]);
        RunSeconds(1);
        return laundry;
    }

    /// <summary>Presses an ad button, and waits until the ad is open.</summary>
    FakeMediationCanvas StartAd(AdButton button)
    {
        Press(button);
        RunUntil(() => World.Scenes.Find<FakeMediationCanvas>() is not null);
        return World.Scenes.Find<FakeMediationCanvas>()!;
    }

    void WatchAdOf(AdButton button)
    {
        StartAd(button);
        WatchAd();
    }

    [Fact]
    public void Ad_finished_after_a_long_break_counts_despite_the_game_restart()
    {
        var machine = StartCleaningItem().Machines[0];
        StartAd(machine.adWatchButton);

        // the player leaves the game for 20 minutes during the ad
        var oldCityScene = World.Scenes.Find(GameSceneNames.City);
        World.SetFocus(false);
        Clock.Advance(TimeSpan.FromMinutes(20));
        World.SetFocus(true);

        // after such a long break, the game restarts as soon as the ad has ended
        WatchAd();
        RunUntil(HasGameRestarted);
        Assert.Equal(1, CleaningAdCount);

        bool HasGameRestarted()
        {
            var isRestarting = World.Scenes.Find(GameSceneNames.GameRestart) is not null;
            var cityScene = World.Scenes.Find(GameSceneNames.City);
            return !isRestarting && cityScene is not null && cityScene != oldCityScene;
        }
    }

    [Fact]
    public void Watching_ads_shortens_cleaning_and_rents_an_extra_machine()
    {
        var laundry = StartCleaningItem();
        var machine = laundry.Machines[0];
        var initialEndTime = GetEndTime();

        // an ad that the player leaves early doesn't shorten the wait
        LeaveAdEarlyOnTallScreen(machine.adWatchButton);
        Assert.Equal(initialEndTime, GetEndTime());
        Assert.Equal(0, CleaningAdCount);

        // each of the next two ads shortens it by half an hour; then the player must wait for another one
        foreach (var savedMinutes in (int[])[30, 60])
        {
            WatchAdOf(machine.adWatchButton);
            RunUntil(() => GetEndTime() == initialEndTime.AddMinutes(-savedMinutes));
            RunSeconds(0.5f);
        }

        AssertShowsTimeUntilNextAd(machine.adWatchButton);

        // an ad at another place rents a machine
        var machineCount = laundry.Machines.Count;
        WatchAdOf(laundry.slotsComponent.rentSlot!.rentSlotButton);
        RunUntil(() => laundry.Machines.Count == machineCount + 1);
        LeaveWorkshop();

        DateTime GetEndTime() =>
            GameData.Get<RuntimeCleaningScriptable>().Data.slots.Find(slot => slot.slotNumber == machine.slotNumber)!.endTime!.Value;
    }

    /// <summary>Checks that an ad button is disabled, and shows when the next ad is available.</summary>
    static void AssertShowsTimeUntilNextAd(AdButton adButton)
    {
        Assert.False(adButton.button.IsInteractable);
        var countdown = adButton.Object.GetInBranch<NoAdsAvailableTagComponent>()!;
        Assert.True(countdown.clockAvailableTag.IsActiveInHierarchy);
        Assert.Equal(Theme.DisabledTextColour, countdown.txtCooldown.Style.Colour);
    }

    /// <summary>Starts an ad on a tall screen, makes the screen wider, and leaves the ad before its end. Checks the layout on both screens.</summary>
    void LeaveAdEarlyOnTallScreen(AdButton button)
    {
        World.Ui.ScreenSizeInPixels = new(1024, 768);
        RunSeconds(0.5f);
        var theatre = StartAd(button);
        RunSeconds(1.5f);
        AssertNoGapBelowTheatre(theatre);

        World.Ui.ScreenSizeInPixels = Canvas.ReferenceSize;
        RunSeconds(0.5f);
        Assert.True(theatre.closeButton.Rect!.WorldBounds.Max.Y <= Canvas.ReferenceSize.Y);

        // the back key only asks whether the player wants to leave the ad
        GoBack();
        Assert.True(theatre.leavePopup.hasEntered);
        var leaveButton = theatre.leavePopup.Object.GetAllInBranch<ButtonUI>().First(static button => button.Object.Name == "leave");
        Press(leaveButton.button);
        RunUntil(() => World.Scenes.Find<FakeMediationCanvas>() is null);
        RunSeconds(1);
    }

    /// <summary>Checks that the spectators in front of the theatre cover its lower edge.</summary>
    static void AssertNoGapBelowTheatre(FakeMediationCanvas theatre)
    {
        var spectatorTop = theatre.spectators[0].Rect!.WorldBounds.Max.Y;
        var theatreBottom = theatre.textPanel.Parent!.Rect!.WorldBounds.Min.Y;
        Assert.True(spectatorTop > theatreBottom);
    }

    [Fact]
    public void Random_taps_never_lock_the_game_or_exceed_the_daily_ad_limit()
    {
        var machine = StartCleaningItem().Machines[0];
        var random = new Random(Seed: 3);
        for (var tap = 0; tap < 400; tap++)
        {
            PressEscapeOrAdButton(machine, random);
            StepWorld(random.Next(40));
        }

        // the Escape key must lead out of the last ad
        RunUntil(() =>
        {
            Press(Key.Escape, stepsAfterwards: 2);
            StepWorld(20);
            return World.Scenes.Find<FakeMediationCanvas>() is null;
        });

        const int maxAdsPerDay = 3;
        Assert.True(CleaningAdCount <= maxAdsPerDay);

        // neither the server nor the game is locked
        var serverResponse = WaitForTask(SendAsStaff($"full-game-state/{Player.id}"));
        Assert.NotEmpty(serverResponse);
        Assert.False(GameData.InputState.lockInputs);
    }

    /// <summary>Presses the Escape key, the button that closes the open ad, or the machine's button that starts an ad.</summary>
    void PressEscapeOrAdButton(WorkshopSlotController machine, Random random)
    {
        var ad = World.Scenes.Find<FakeMediationCanvas>();
        if (random.Next(4) == 0)
            Press(Key.Escape, stepsAfterwards: 2);
        else if (ad is { closeButton.IsActiveSelf: true } && random.Next(2) == 0)
            Press(ad.closeButton.Get<Button>()!);
        else if (machine.NullIfDestroyed()?.adWatchButton.Object.IsActiveInHierarchy == true)
            Press(machine.adWatchButton);
    }
}
