using Tests.Game.Workshops;
using Vantor.Assemble;
using Vantor.Theatre;

namespace Tests.Game.Managers;

/// <summary>Tests hiring managers for the pawnshop and the garage, with gems, with ads and with money.</summary>
public sealed class ManagerJourneyTests() : WorkshopJourneyTest(SamplePlayerProgress.Full)
{
    ManagerController Manager => World.Scenes.Find<ManagerController>()!;

    FakeMediationCanvas? AdCanvas => World.Scenes.Find<FakeMediationCanvas>();

    void BuyWithCard(IAPButton button)
    {
        RunUntil(() => IAPController.Instance.hasSuccessfullyInitialized);
        Press(button);
        PayWithPracticeCard();
        RunUntilPopupOpens(StorePageNames.BuySuccess);
        RunSeconds(1);
        GoBack();
    }

    [Fact]
    public void Pawnshop_manager_shortens_the_waiting_time_and_leaves_after_an_hour()
    {
        changesOnlyClientData = true;
        var shop = StartInWorkshop<PawnshopBuildingMenu>(BuildingType.PAWNSHOP);
        Assert.True(Manager.popUpManager.transition.hasEntered);
        var slot = shop.GetSlots().FindAll(static slot => slot.GetOfferData() is { HasBuyer: false }).MaxBy(static slot => slot.GetOfferData()!.endTime)!;
        var now = GameTimeController.GetServerCurrentTime();
        var end = slot.GetOfferData()!.endTime!.Value;
        Press(Manager.popUpManager.freeButton);
        RunUntil(() => Manager.managerIcon.stateTransition.hasEntered && slot.GetOfferData()!.endTime < end);
        Assert.InRange((slot.GetOfferData()!.endTime!.Value - now) / (end - now), 0.69, 0.72);
        RunUntil(() => slot.managerBuffTransition.hasEntered);
        RunSteps(400);
        Assert.Equal(0, MeasureAllocatedBytes(() => RunFramesWithoutTime(60)));

        // stays away until the manager's time has ended
        SpendTimeInBackground(TimeSpan.FromMinutes(61));
        EnterWorkshop<PawnshopBuildingMenu>(BuildingType.PAWNSHOP);
        Assert.False(Manager.managerIcon.stateTransition.hasEntered);
        Press(Manager.managerIcon.buttonUI.button!);
        RunSeconds(1);
        Press(Manager.popUpManager.adButton);
        WatchAd();
        RunUntil(() => Manager.managerIcon.stateTransition.hasEntered);
        Assert.Equal(20, Manager.CurrentDiscount.Percent);

        // lets the manager's time end in two seconds, while the player is in the shop
        var ownManager = Player.playerBuffs.pawnshopManager;
        ownManager.CheckChanges(
            new() { id = ownManager.id, costType = ownManager.costType, expirationDate = GameTimeController.GetServerCurrentTime().AddSeconds(2) });
        Assert.True(Manager.managerIcon.stateTransition.hasEntered);
        RunSteps(130);
        Assert.False(Manager.managerIcon.stateTransition.hasEntered);
        LeaveWorkshop();
    }

    [Fact]
    public void Assembly_manager_and_golden_skin_remain_after_a_restart()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var menu = EnterAssemblyHall();
        var parts = menu.Object.GetInBranch<AssembleFrameAssemblingMenu>(withInactive: true)!;
        Assert.True(menu.hallRoom.HasGoldenLight && parts.goldenOfferIcon.hasEntered);
        Press(parts.goldenPicture);
        RunUntil(() => parts.popUpGoldenOffer.transition.hasEntered);
        RunSeconds(1);
        BuyWithCard(parts.popUpGoldenOffer.offerButton);
        RunUntil(() => menu.CurrentSlot!.goldenPurchased);
        RunSeconds(1);
        Assert.True(menu.hallRoom.HasGoldenLight);
        Assert.False(parts.goldenOfferIcon.hasEntered);
        Assert.False(parts.popUpGoldenOffer.transition.hasEntered);

        var end = menu.CurrentSlot!.assembleEndTime;
        Manager.TriggerManagerPopUp();
        RunSeconds(1);
        Press(Manager.popUpManager.freeButton);
        RunUntil(() => menu.hallRoom.HasManager && menu.CurrentSlot!.assembleEndTime < end);

        HelperCore.ResetGame();
        WaitForCityAndClosePopups();
        menu = EnterAssemblyHall();
        Assert.True(menu.hallRoom.HasManager && menu.hallRoom.HasGoldenLight && menu.CurrentSlot!.goldenPurchased);
    }

    void BuyWithLatePayment(IAPButton button)
    {
        RunUntil(() => IAPController.Instance.hasSuccessfullyInitialized);
        World.GetSingleton<TestPaymentSettings>().NextPaymentResult = TestPaymentSettings.TestPaymentResult.Late;
        Press(button);
        PayWithPracticeCard();
        RunUntilPopupOpens(StorePageNames.BuyError);
        RunSeconds(1);
        GoBack();
    }

    [Fact]
    public void Manager_popup_closes_when_a_delayed_payment_hires_the_manager()
    {
        StartInWorkshop<PawnshopBuildingMenu>(BuildingType.PAWNSHOP);
        Press(Manager.popUpManager.freeButton);
        RunUntil(() => Manager.managerIcon.stateTransition.hasEntered);
        SpendTimeInBackground(TimeSpan.FromMinutes(61));
        EnterWorkshop<PawnshopBuildingMenu>(BuildingType.PAWNSHOP);
        Press(Manager.managerIcon.buttonUI.button!);
        RunSeconds(1);
        BuyWithLatePayment(Manager.popUpManager.buffIAPButton);
        Assert.True(Manager.popUpManager.transition.hasEntered);
        RunUntil(() => Manager.managerIcon.stateTransition.hasEntered);
        RunSeconds(1);
        Assert.False(Manager.popUpManager.transition.hasEntered);
    }

    [Fact]
    public void Manager_popup_closes_when_the_manager_is_hired_despite_a_lost_response()
    {
        StartInWorkshop<PawnshopBuildingMenu>(BuildingType.PAWNSHOP);
        LoseResponses();
        Press(Manager.popUpManager.freeButton);
        RunUntilPopupOpens(StorePageNames.BuyError);
        RunSeconds(1);
        GoBack();
        RunUntil(() => Manager.managerIcon.stateTransition.hasEntered);
        Assert.False(Manager.popUpManager.transition.hasEntered);

        SpendTimeInBackground(TimeSpan.FromMinutes(61));
        EnterWorkshop<PawnshopBuildingMenu>(BuildingType.PAWNSHOP);
        Press(Manager.managerIcon.buttonUI.button!);
        RunSeconds(1);
        LoseResponses();
        Press(Manager.popUpManager.adButton);
        WatchAd();

        // this time, the manager arrives while the popup about the lost connection is still open
        RunUntil(() => Manager.managerIcon.stateTransition.hasEntered);
        Assert.Equal(StorePageNames.BuyError, Pages.GetCurrentPopup());
        Assert.False(Manager.popUpManager.transition.hasEntered);

        void LoseResponses()
        {
            for (var response = 0; response < 4; response++)
                Proxy.NextFaults.Enqueue(Net.FaultyProxy.Fault.ClosedBeforeResponse);
        }
    }

    [Fact]
    public void Golden_skin_offer_disappears_after_a_delayed_payment()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var menu = EnterAssemblyHall();
        var parts = menu.Object.GetInBranch<AssembleFrameAssemblingMenu>(withInactive: true)!;
        Press(parts.goldenPicture);
        RunUntil(() => parts.popUpGoldenOffer.transition.hasEntered);
        RunSeconds(1);
        BuyWithLatePayment(parts.popUpGoldenOffer.offerButton);
        Assert.True(parts.popUpGoldenOffer.transition.hasEntered);
        RunUntil(() => menu.CurrentSlot!.goldenPurchased);
        RunSeconds(1);
        Assert.False(parts.goldenOfferIcon.hasEntered);
        Assert.False(parts.popUpGoldenOffer.transition.hasEntered);
    }

    /// <summary>Taps at random in the popup for hiring a manager, in ads and in payments. Afterwards, the input must not be locked.</summary>
    [Fact]
    public void Manager_hire_count_matches_the_server_after_random_taps()
    {
        StartInWorkshop<PawnshopBuildingMenu>(BuildingType.PAWNSHOP);
        var random = new Random(7);
        var hired = 0;
        EventManager.Instance.AddListener<OnManagerBuffBought>(_ => hired++);
        for (var tap = 0; tap < 500; tap++)
        {
            var buttons = World.Scenes.FindAll<Button>()
                .FindAll(static button => button is { IsInteractable: true, CanBeTapped: true } && IsMeant(button.Object));
            // opens the popup for hiring a manager, or presses a random button in it
            if (Manager.popUpManager.transition.hasEntered ? random.Next(9) == 0 : buttons.Count == 0)
                Manager.TriggerManagerPopUp();
            else if (buttons.Count > 0)
                Press(buttons[random.Next(buttons.Count)]);
            StepWorld(random.Next(40));
            if (tap % 100 == 99)
                EndWork();
        }

        // waits until no ad or payment has been open for five seconds
        for (var quiet = 0; quiet < 300; quiet = AdCanvas is null && World.Scenes.Find<PaymentWindow>() is null ? quiet + 1 : 0, StepWorld(1))
            if (AdCanvas is { closeButton.IsActiveSelf: true } adCanvas)
                Press(adCanvas.closeButton.Get<Button>()!);
            else if (World.Scenes.Find<PaymentWindow>() is { buttonRow.IsActiveInHierarchy: true } window)
                Press(window.buttonRow.GetAllInBranch<Button>()[0]);
        Assert.True(hired > 1);
        Assert.Equal(hired, ServerPlayer.playerBuffs.pawnshopManager.hasBoughtCounter);
        Assert.False(GameData.InputState.lockInputs);

        // Ends the manager's time on the server and in the game.
        void EndWork()
        {
            var state = ServerPlayer;
            state.playerBuffs.pawnshopManager.expirationDate = GameTimeController.GetServerCurrentTime().AddSeconds(-1);
            WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));
            Player.playerBuffs.pawnshopManager.CheckChanges(state.playerBuffs.pawnshopManager);
        }

        static bool IsMeant(SceneObject button) => button.GetInParents<PopUpManager>() is not null || button.GetInParents<ManagerIcon>() is not null
            || button.GetInParents<FakeMediationCanvas>() is not null || button.GetInParents<PaymentWindow>() is not null
            || button.GetInParents<StoreBuySuccessPopup>() is not null || button.GetInParents<StoreBuyErrorPopup>() is not null;
    }

    /// <summary>Enters the assembly hall, and selects the slot with the vehicle that is being built.</summary>
    AssembleBuildingMenu EnterAssemblyHall()
    {
        var menu = EnterWorkshop<AssembleBuildingMenu>(BuildingType.ASSEMBLE);
        menu.SelectSlot(menu.RuntimeAssembleData.slots!.FindIndex(static slot => slot.HasItem()));
        RunSeconds(2);
        return menu;
    }
}
