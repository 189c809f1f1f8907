using Tests.Game.Workshops;
using Vantor.Assemble;

namespace Tests.Game.Managers;

/// <summary>Somebody with much to do, and two who would help.</summary>
public sealed class ManagerJourneyTests() : WorkshopJourneyTest(SampleProgress.Full)
{
    ManagerController Manager => World.Scenes.Find<ManagerController>()!;

    void BuyFor(IAPButton button)
    {
        RunUntil(() => IAPController.Instance.hasSuccessfullyInitialized);
        Press(button);
        Pay();
        RunUntil(static () => Pages.GetCurrentPopup() == StorePages.BuySuccess);
        Rest(60);
        GoBack();
    }

    [Fact]
    public void Ava_comes_for_an_hour_then_for_a_play_and_goes_when_her_time_is_up()
    {
        var shop = Enter<PawnshopBuildingMenu>(BuildingType.PAWNSHOP);
        Assert.True(Manager.popUpManager.transition.hasEntered);
        var slot = shop.GetSlots().Last(static slot => slot.GetOfferData() is { IsOnTable: false });
        var (now, end) = (GameTimeController.GetServerCurrentTime(), slot.GetOfferData()!.endTime!.Value);
        Press(Manager.popUpManager.freeButton);
        RunUntil(() => Manager.managerIcon.stateTransition.hasEntered && slot.GetOfferData()!.endTime < end);
        Assert.InRange((slot.GetOfferData()!.endTime!.Value - now) / (end - now), 0.69, 0.72);
        RunUntil(() => slot.managerBuffTransition.hasEntered);

        // her time passes while the player is away
        LeaveFor(TimeSpan.FromMinutes(61));
        GoOnTo<PawnshopBuildingMenu>(BuildingType.PAWNSHOP);
        Assert.False(Manager.managerIcon.stateTransition.hasEntered);
        Press(Manager.managerIcon.buttonUI.button!);
        Rest(60);
        Press(Manager.popUpManager.adButton);
        WatchPlay();
        RunUntil(() => Manager.managerIcon.stateTransition.hasEntered);
        Assert.Equal(20, Manager.Discount.Percent);

        // and now before his eyes
        var own = Player.playerBuffs.pawnshopManager;
        own.CheckChanges(new() { id = own.id, costType = own.costType, expirationDate = GameTimeController.GetServerCurrentTime().AddSeconds(2) });
        Assert.True(Manager.managerIcon.stateTransition.hasEntered);
        Rest(130);
        Assert.False(Manager.managerIcon.stateTransition.hasEntered);
        Leave();
    }

    [Fact]
    public void Darek_and_gold_are_bought_and_there_after_a_restart()
    {
        Start();
        Arrive();
        var menu = EnterHall();
        var parts = menu.Object.GetInBranch<AssembleFrameAssemblingMenu>(withInactive: true)!;
        Assert.True(menu.hall.IsGolden && parts.goldenOfferIcon.hasEntered);
        Press(parts.goldenPicture);
        RunUntil(() => parts.popUpGoldenOffer.transition.hasEntered);
        Rest(60);
        BuyFor(parts.popUpGoldenOffer.offerButton);
        RunUntil(() => menu.CurrentSlot!.goldenPurchased);
        Rest(60);
        Assert.Equal((true, false, false), (menu.hall.IsGolden, parts.goldenOfferIcon.hasEntered, parts.popUpGoldenOffer.transition.hasEntered));

        var end = menu.CurrentSlot!.assembleEndTime;
        Manager.TriggerManagerPopUp();
        Rest(60);
        Press(Manager.popUpManager.freeButton);
        RunUntil(() => menu.hall.IsManaged && menu.CurrentSlot!.assembleEndTime < end);

        HelperCore.ResetGame();
        Arrive();
        menu = EnterHall();
        Assert.True(menu.hall.IsManaged && menu.hall.IsGolden && menu.CurrentSlot!.goldenPurchased);
    }

    /// <summary>To the vehicle that is being built.</summary>
    AssembleBuildingMenu EnterHall()
    {
        var menu = GoOnTo<AssembleBuildingMenu>(BuildingType.ASSEMBLE);
        menu.SelectSlot(menu.RuntimeAssembleData.slots!.FindIndex(static slot => slot.HasItem()));
        Rest(120);
        return menu;
    }
}
