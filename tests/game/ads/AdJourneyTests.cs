using Tests.Game.Workshops;
using Vantor.Theatre;

namespace Tests.Game.Purchases;

/// <summary>Tests the theatre, the screen on which players watch ads to shorten waiting times.</summary>
public sealed class AdJourneyTests : WorkshopJourneyTest
{
    /// <summary>The number of ads that the player has watched today to shorten the cleaning of items.</summary>
    static int CleaningAdCount => GameData.AdsState.GetRewardedAdState("Cleaning~HurryUp")!.dailyAmountUsed;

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
        var machine = StartInWorkshop<CleaningController>(BuildingType.CLEANING).Machines[0];
        PutFirstItemIntoMachine(World.Scenes.Find<CleaningController>()!.inventory, machine);
        RunSeconds(1);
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
        var menu = StartInWorkshop<CleaningController>(BuildingType.CLEANING);
        var machine = menu.Machines[0];
        PutFirstItemIntoMachine(menu.inventory, machine);
        RunSeconds(1);
        var initialEndTime = GetEndTime();

        // an ad that the player leaves early doesn't shorten the wait
        LeaveAdEarlyOnTallScreen(machine.adWatchButton);
        Assert.Equal(initialEndTime, GetEndTime());
        Assert.Equal(0, CleaningAdCount);

        // each of the next two ads shortens it by half an hour
        WatchAdOf(machine.adWatchButton);
        RunUntil(() => GetEndTime() == initialEndTime.AddMinutes(-30));
        RunSeconds(0.5f);
        WatchAdOf(machine.adWatchButton);
        RunUntil(() => GetEndTime() == initialEndTime.AddMinutes(-60));
        RunSeconds(0.5f);

        // then the button is disabled, and shows when the next ad is available
        Assert.False(machine.adWatchButton.button.IsInteractable);
        var countdown = machine.adWatchButton.Object.GetInBranch<NoAdsAvailableTagComponent>()!;
        Assert.True(countdown.clockAvailableTag.IsActiveInHierarchy);
        Assert.Equal(Theme.DisabledTextColour, countdown.txtCooldown.Style.Colour);

        // an ad at another place rents a machine
        var machineCount = menu.Machines.Count;
        WatchAdOf(menu.slotsComponent.rentSlot!.rentSlotButton);
        RunUntil(() => menu.Machines.Count == machineCount + 1);
        LeaveWorkshop();

        DateTime GetEndTime() =>
            GameData.Get<RuntimeCleaningScriptable>().Data.slots.Find(slot => slot.slotNumber == machine.slotNumber)!.endTime!.Value;
    }

    void LeaveAdEarlyOnTallScreen(AdButton button)
    {
        World.Ui.ScreenSizeInPixels = new(1024, 768);
        RunSeconds(0.5f);
        var theatre = StartAd(button);
        RunSeconds(1.5f);
        AssertNoGapBelowTheatre(theatre);

        // the back key only asks whether the player wants to leave the ad
        GoBack();
        Assert.True(theatre.leavePopup.hasEntered);
        var leaveButton = theatre.leavePopup.Object.GetAllInBranch<ButtonUI>().First(static button => button.Object.Name == "leave");
        Press(leaveButton.button);
        RunUntil(() => World.Scenes.Find<FakeMediationCanvas>() is null);
        RunSeconds(1);

        World.Ui.ScreenSizeInPixels = Canvas.ReferenceSize;
        RunSeconds(0.5f);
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
        var menu = StartInWorkshop<CleaningController>(BuildingType.CLEANING);
        var machine = menu.Machines[0];
        PutFirstItemIntoMachine(menu.inventory, machine);
        RunSeconds(1);

        // presses the back key, the button that closes an ad, or the one that starts an ad
        var random = new Random(3);
        for (var tap = 0; tap < 400; tap++)
        {
            var adCanvas = World.Scenes.Find<FakeMediationCanvas>();
            if (random.Next(4) == 0)
                Press(Key.Escape, stepsAfterwards: 2);
            else if (adCanvas is { closeButton.IsActiveSelf: true } && random.Next(2) == 0)
                Press(adCanvas.closeButton.Get<Button>()!);
            else if (machine.NullIfDestroyed()?.adWatchButton.Object.IsActiveInHierarchy == true)
                Press(machine.adWatchButton);
            StepWorld(random.Next(40));
        }

        // the Escape key must lead out of the last ad
        RunUntil(() =>
        {
            Press(Key.Escape, stepsAfterwards: 2);
            StepWorld(20);
            return World.Scenes.Find<FakeMediationCanvas>() is null;
        });

        // the player can watch three of these ads a day
        const int maxAdsPerDay = 3;
        Assert.True(CleaningAdCount <= maxAdsPerDay);

        // neither the server nor the game is locked
        var serverResponse = WaitForTask(SendAsStaff($"full-game-state/{Player.id}"));
        Assert.NotEmpty(serverResponse);
        Assert.False(GameData.InputState.lockInputs);
    }
}
