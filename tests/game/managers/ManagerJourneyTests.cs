using Tests.Game.Workshops;
using Vantor.Assemble;
using Vantor.Theatre;

namespace Tests.Game.Managers;

/// <summary>Tests hiring managers for the pawnshop and the garage, with gems, with ads and with money.</summary>
public sealed class ManagerJourneyTests() : WorkshopJourneyTest(SamplePlayerProgress.Full)
{
    ManagerController Manager => World.Scenes.Find<ManagerController>()!;

    /// <summary>True if the popup that offers to hire the manager is open.</summary>
    bool IsHiringPopupOpen => Manager.popUpManager.transition.hasEntered;

    /// <summary>True if the page of the building shows that the manager is hired.</summary>
    bool IsManagerAtWork => Manager.managerIcon.stateTransition.hasEntered;

    FakeMediationCanvas? AdCanvas => World.Scenes.Find<FakeMediationCanvas>();

    void OpenHiringPopup()
    {
        Press(Manager.managerIcon.buttonUI.button!);
        RunSeconds(1);
    }

    /// <summary>Spends an hour outside the game, after which the contract of the manager has ended, and enters the pawnshop again.</summary>
    void ReturnToPawnshopAfterAnHour()
    {
        SpendTimeInBackground(TimeSpan.FromMinutes(61));
        EnterWorkshop<PawnshopBuildingMenu>(BuildingType.PAWNSHOP);
    }

    /// <summary>Buys a product with the practice card, and closes the popup that confirms the purchase.</summary>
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
        changesOnlyClientData = true; // the server doesn't know that the second contract ends early
        var shop = StartInWorkshop<PawnshopBuildingMenu>(BuildingType.PAWNSHOP);
        Assert.True(IsHiringPopupOpen);

        // the free manager must shorten the time until a buyer comes by about 30 %
        var slot = FindSlotWithLongestWait(shop);
        var now = GameTimeController.GetServerCurrentTime();
        var endWithoutManager = slot.GetOfferData()!.endTime!.Value;
        Press(Manager.popUpManager.freeButton);
        RunUntil(() => IsManagerAtWork && slot.GetOfferData()!.endTime < endWithoutManager);
        var endWithManager = slot.GetOfferData()!.endTime!.Value;
        var remainingPart = (endWithManager - now) / (endWithoutManager - now);
        Assert.InRange(remainingPart, 0.69, 0.72);

        // the page must allocate no memory in each frame
        RunUntil(() => slot.managerBuffTransition.hasEntered);
        RunSteps(400);
        Assert.Equal(0, MeasureAllocatedBytes(() => RunFramesWithoutTime(60)));

        // the manager must have left after an hour
        ReturnToPawnshopAfterAnHour();
        Assert.False(IsManagerAtWork);

        // the player can hire the manager again for an ad, which must shorten the waiting time by 20 %
        OpenHiringPopup();
        Press(Manager.popUpManager.adButton);
        WatchAd();
        RunUntil(() => IsManagerAtWork);
        Assert.Equal(20, Manager.CurrentDiscount.Percent);

        // when the contract ends, the manager must also leave while the player is in the shop
        LetContractEndInTwoSeconds();
        Assert.True(IsManagerAtWork);
        RunSteps(130);
        Assert.False(IsManagerAtWork);
        LeaveWorkshop();
    }

    /// <summary>Returns the slot whose item will be the last one to get a buyer.</summary>
    static SlotPawnshop FindSlotWithLongestWait(PawnshopBuildingMenu shop)
    {
        var unsoldSlots = shop.GetSlots().FindAll(static slot => slot.GetOfferData() is { HasBuyer: false });
        return unsoldSlots.MaxBy(static slot => slot.GetOfferData()!.endTime)!;
    }

    /// <summary>Changes the end of the manager's contract, in the game only.</summary>
    static void LetContractEndInTwoSeconds()
    {
        var manager = Player.playerBuffs.pawnshopManager;
        var newEnd = GameTimeController.GetServerCurrentTime().AddSeconds(2);
        manager.CheckChanges(new() { id = manager.id, costType = manager.costType, expirationDate = newEnd });
    }

    [Fact]
    public void Assembly_manager_and_golden_skin_remain_after_a_restart()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var menu = EnterVehicleHall();
        var partsPage = GetPartsPage(menu);

        // the hall must offer a golden skin for the vehicle, and have a golden light
        Assert.True(menu.hallRoom.HasGoldenLight);
        Assert.True(partsPage.goldenOfferIcon.hasEntered);

        // when the player has bought the skin, the light must stay, and the offer must disappear
        OpenGoldenOffer(partsPage);
        BuyWithCard(partsPage.popUpGoldenOffer.offerButton);
        RunUntil(() => menu.CurrentSlot!.goldenPurchased);
        RunSeconds(1);
        Assert.True(menu.hallRoom.HasGoldenLight);
        Assert.False(partsPage.goldenOfferIcon.hasEntered);
        Assert.False(partsPage.popUpGoldenOffer.transition.hasEntered);

        // a free manager must shorten the assembly
        var endWithoutManager = menu.CurrentSlot!.assembleEndTime;
        Manager.TriggerManagerPopUp();
        RunSeconds(1);
        Press(Manager.popUpManager.freeButton);
        RunUntil(() => menu.hallRoom.HasManager && menu.CurrentSlot!.assembleEndTime < endWithoutManager);

        // both must still be there after a restart
        HelperCore.ResetGame();
        WaitForCityAndClosePopups();
        menu = EnterVehicleHall();
        Assert.True(menu.hallRoom.HasManager);
        Assert.True(menu.hallRoom.HasGoldenLight);
        Assert.True(menu.CurrentSlot!.goldenPurchased);
    }

    /// <summary>Returns the page that shows the parts of the vehicle, and offers the golden skin.</summary>
    static AssembleFrameAssemblingMenu GetPartsPage(AssembleBuildingMenu menu) =>
        menu.Object.GetInBranch<AssembleFrameAssemblingMenu>(withInactive: true)!;

    void OpenGoldenOffer(AssembleFrameAssemblingMenu partsPage)
    {
        Press(partsPage.goldenPicture);
        RunUntil(() => partsPage.popUpGoldenOffer.transition.hasEntered);
        RunSeconds(1);
    }

    /// <summary>Buys a product with a payment that is only confirmed some time later. Closes the popup that says so.</summary>
    void BuyWithLatePayment(IAPButton button)
    {
        RunUntil(() => IAPController.Instance.hasSuccessfullyInitialized);
        World.GetSingleton<TestPaymentSettings>().NextPaymentResult = TestPaymentSettings.TestPaymentResult.Late;
        Press(button);
        PayWithPracticeCard();
        RunUntilPopupOpens(StorePageNames.FailedOrLatePurchase); // this popup also reports late payments
        RunSeconds(1);
        GoBack();
    }

    [Fact]
    public void Manager_popup_closes_when_a_delayed_payment_hires_the_manager()
    {
        // only the first contract is free
        StartInWorkshop<PawnshopBuildingMenu>(BuildingType.PAWNSHOP);
        Press(Manager.popUpManager.freeButton);
        RunUntil(() => IsManagerAtWork);
        ReturnToPawnshopAfterAnHour();

        // hires the manager for money. The popup must stay open until the payment is confirmed
        OpenHiringPopup();
        BuyWithLatePayment(Manager.popUpManager.buffIAPButton);
        Assert.True(IsHiringPopupOpen);

        // when the payment has been confirmed, the manager arrives, and the popup must be closed
        RunUntil(() => IsManagerAtWork);
        RunSeconds(1);
        Assert.False(IsHiringPopupOpen);
    }

    [Fact]
    public void Manager_popup_closes_when_the_manager_is_hired_despite_a_lost_response()
    {
        // the game loses the responses when it hires the free manager
        StartInWorkshop<PawnshopBuildingMenu>(BuildingType.PAWNSHOP);
        FailNextRequests(count: 4);
        Press(Manager.popUpManager.freeButton);
        RunUntilPopupOpens(StorePageNames.FailedOrLatePurchase);
        RunSeconds(1);
        GoBack();
        RunUntil(() => IsManagerAtWork);
        Assert.False(IsHiringPopupOpen);

        // an hour later, it loses the responses when it hires the manager for an ad
        ReturnToPawnshopAfterAnHour();
        OpenHiringPopup();
        FailNextRequests(count: 4);
        Press(Manager.popUpManager.adButton);
        WatchAd();

        // this time, the manager arrives while the popup about the lost connection is still open
        RunUntil(() => IsManagerAtWork);
        Assert.Equal(StorePageNames.FailedOrLatePurchase, Pages.GetCurrentPopup());
        Assert.False(IsHiringPopupOpen);
    }

    [Fact]
    public void Golden_skin_offer_disappears_after_a_delayed_payment()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var menu = EnterVehicleHall();
        var partsPage = GetPartsPage(menu);

        // the offer of the golden skin must stay open until the payment is confirmed
        OpenGoldenOffer(partsPage);
        BuyWithLatePayment(partsPage.popUpGoldenOffer.offerButton);
        Assert.True(IsOfferOpen());

        // when the player owns the skin, the offer and its icon must disappear
        RunUntil(() => menu.CurrentSlot!.goldenPurchased);
        RunSeconds(1);
        Assert.False(partsPage.goldenOfferIcon.hasEntered);
        Assert.False(IsOfferOpen());

        bool IsOfferOpen() => partsPage.popUpGoldenOffer.transition.hasEntered;
    }

    /// <summary>Taps at random in the popup for hiring a manager, in ads and in payments. Afterwards, the input must not be locked.</summary>
    [Fact]
    public void Manager_hire_count_matches_the_server_after_random_taps()
    {
        StartInWorkshop<PawnshopBuildingMenu>(BuildingType.PAWNSHOP);
        var random = new Random(7);
        var hiredCount = 0;
        EventManager.Instance.AddListener<OnManagerBuffBought>(_ => hiredCount++);
        for (var tap = 0; tap < 500; tap++)
        {
            OpenPopupOrPressButton(random);
            StepWorld(random.Next(40));

            // lets the manager leave after each hundred taps, so that the player can hire the manager again
            if (tap % 100 == 99)
                EndManagerContract();
        }

        // the game and the server must have counted the same number of contracts
        CloseAdsAndPayments();
        Assert.True(hiredCount > 1);
        Assert.Equal(hiredCount, ServerPlayer.playerBuffs.pawnshopManager.hasBoughtCounter);
        Assert.False(GameData.InputState.lockInputs);
    }

    /// <summary>Presses a random button that has to do with hiring. If there is none, opens the hiring popup.</summary>
    void OpenPopupOrPressButton(Random random)
    {
        var buttons = World.Scenes.FindAll<Button>()
            .FindAll(static button => button is { IsInteractable: true, CanBeTapped: true } && IsUsedForHiring(button.Object));

        // the popup can also be requested a second time while it is open
        if (IsHiringPopupOpen && random.Next(9) == 0)
            Manager.TriggerManagerPopUp();
        else if (buttons.Count > 0)
            Press(buttons[random.Next(buttons.Count)]);
        else if (!IsHiringPopupOpen)
            Manager.TriggerManagerPopUp();
    }

    /// <summary>Returns whether a button belongs to the manager, to an ad, or to a payment.</summary>
    static bool IsUsedForHiring(SceneObject button) => button.GetInParents<PopUpManager>() is not null || button.GetInParents<ManagerIcon>() is not null
        || button.GetInParents<FakeMediationCanvas>() is not null || button.GetInParents<PaymentWindow>() is not null
        || button.GetInParents<StoreBuySuccessPopup>() is not null || button.GetInParents<StoreBuyErrorPopup>() is not null;

    /// <summary>Ends the contract of the manager at once, on the server and in the game.</summary>
    void EndManagerContract()
    {
        var state = ServerPlayer;
        state.playerBuffs.pawnshopManager.expirationDate = GameTimeController.GetServerCurrentTime().AddSeconds(-1);
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));
        Player.playerBuffs.pawnshopManager.CheckChanges(state.playerBuffs.pawnshopManager);
    }

    /// <summary>Closes all ads and cancels all payments, until neither has been open for five seconds.</summary>
    void CloseAdsAndPayments()
    {
        const int StepsInFiveSeconds = 5 * GameTime.StepsPerSecond;
        var stepsWithoutWindows = 0;
        while (stepsWithoutWindows < StepsInFiveSeconds)
        {
            // an ad can't be closed before its close button appears
            if (AdCanvas is { closeButton.IsActiveSelf: true } ad)
                Press(ad.closeButton.Get<Button>()!);
            else if (World.Scenes.Find<PaymentWindow>() is { buttonRow.IsActiveInHierarchy: true } paymentWindow)
                Press(paymentWindow.buttonRow.GetAllInBranch<Button>()[0]); // the button that cancels the payment

            var isWindowOpen = AdCanvas is not null || World.Scenes.Find<PaymentWindow>() is not null;
            stepsWithoutWindows = isWindowOpen ? 0 : stepsWithoutWindows + 1;
            StepWorld(1);
        }
    }

    /// <summary>Enters the assembly hall, and selects the slot with the vehicle that is being built.</summary>
    AssembleBuildingMenu EnterVehicleHall()
    {
        var menu = EnterWorkshop<AssembleBuildingMenu>(BuildingType.ASSEMBLE);
        menu.SelectSlot(menu.RuntimeAssembleData.slots!.FindIndex(static slot => slot.HasItem()));
        RunSeconds(2);
        return menu;
    }
}
