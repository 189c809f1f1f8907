using Tests.Game.Workshops;
using Vantor.Theatre;

namespace Tests.Game.Purchases;

/// <summary>Tests the theatre, the screen on which players watch ads to shorten waiting times.</summary>
public sealed class AdJourneyTests : WorkshopJourneyTest
{
    static RewardedAdState? GetAdState(string location) => GameData.AdsState.GetRewardedAdState(location);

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
        var city = World.Scenes.Find(GameSceneNames.City);
        World.SetFocus(false);
        Clock.Advance(TimeSpan.FromMinutes(20));
        World.SetFocus(true);
        WatchAd();
        RunUntil(() => World.Scenes.Find(GameSceneNames.City) is { } other && other != city && World.Scenes.Find(GameSceneNames.GameRestart) is null);
        Assert.Equal(1, GetAdState("Cleaning~HurryUp")!.dailyAmountUsed);
    }

    [Fact]
    public void Watching_ads_shortens_cleaning_and_rents_an_extra_machine()
    {
        var menu = StartInWorkshop<CleaningController>(BuildingType.CLEANING);
        var machine = menu.Machines[0];
        PutFirstItemIntoMachine(menu.inventory, machine);
        RunSeconds(1);
        var end = EndOf(machine);

        // starts an ad on a tall screen and leaves it early, which needs a confirmation and brings no reward
        World.Ui.ScreenSizeInPixels = new(1024, 768);
        RunSeconds(0.5f);
        var adCanvas = StartAd(machine.adWatchButton);
        RunSeconds(1.5f);

        // checks that there is no gap between the theatre's stage and the first row of spectators
        Assert.True(adCanvas.spectators[0].Rect!.WorldBounds.Max.Y > adCanvas.textPanel.Parent!.Rect!.WorldBounds.Min.Y);
        GoBack();
        Assert.True(adCanvas.leavePopup.hasEntered);
        Press(adCanvas.leavePopup.Object.GetAllInBranch<ButtonUI>().First(static button => button.Object.Name == "leave").button);
        RunUntil(() => World.Scenes.Find<FakeMediationCanvas>() is null);
        RunSeconds(1);
        Assert.Equal(end, EndOf(machine));
        Assert.Equal(0, GetAdState("Cleaning~HurryUp")!.dailyAmountUsed);
        World.Ui.ScreenSizeInPixels = Canvas.ReferenceSize;
        RunSeconds(0.5f);

        WatchAdOf(machine.adWatchButton);
        RunUntil(() => EndOf(machine) == end!.Value.AddMinutes(-30));
        RunSeconds(0.5f);
        WatchAdOf(machine.adWatchButton);
        RunUntil(() => EndOf(machine) == end!.Value.AddMinutes(-60));
        RunSeconds(0.5f);
        Assert.False(machine.adWatchButton.button.IsInteractable);
        var countdown = machine.adWatchButton.Object.GetInBranch<NoAdsAvailableTagComponent>()!;
        Assert.True(countdown.clockAvailableTag.IsActiveInHierarchy);
        Assert.Equal(Theme.DisabledTextColour, countdown.txtCooldown.Style.Colour);

        var machineCount = menu.Machines.Count;
        WatchAdOf(menu.slotsComponent.rentSlot!.rentSlotButton);
        RunUntil(() => menu.Machines.Count == machineCount + 1);
        LeaveWorkshop();

        static DateTime? EndOf(WorkshopSlotController machine) =>
            GameData.Get<RuntimeCleaningScriptable>().Data.slots.Find(slot => slot.slotNumber == machine.slotNumber)!.endTime;
    }

    [Fact]
    public void Random_taps_never_lock_the_game_or_exceed_the_daily_ad_limit()
    {
        var menu = StartInWorkshop<CleaningController>(BuildingType.CLEANING);
        var machine = menu.Machines[0];
        PutFirstItemIntoMachine(menu.inventory, machine);
        RunSeconds(1);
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

        RunUntil(() =>
        {
            Press(Key.Escape, stepsAfterwards: 2);
            StepWorld(20);
            return World.Scenes.Find<FakeMediationCanvas>() is null;
        });
        Assert.True(GetAdState("Cleaning~HurryUp")!.dailyAmountUsed <= 3);
        Assert.Equal(WaitForTask(SendAsStaff($"full-game-state/{Player.id}")).Length > 0, !GameData.InputState.lockInputs);
    }
}
