using Tests.Game.City;

namespace Tests.Game.Auction;

/// <summary>
/// Base class for tests that play whole auctions. A test says for which units the player bids, and everything else that leads on is pressed automatically.
/// </summary>
public abstract class AuctionGameTest(SamplePlayerProgress progress = SamplePlayerProgress.New, bool isTaught = false) : CityGameTest(progress, isTaught)
{
    /// <summary>Names of the buttons that lead on from a page. If several of them are visible, the first one in this list is pressed.</summary>
    static readonly string[] continueButtons = ["stay", "skip", "collect all", "skip collect", "skip all",
        "go on", "continue", "confirm", "normal", "leave", "collect", "take", "letter_open", "letter_later"];

    /// <summary>The energy that the player pays to enter the auction "coast_1".</summary>
    protected const int EntryEnergy = 3;

    /// <summary>The number of steps after which automatic bidding has started if the player holds the bid button.</summary>
    protected const int AutoBidHoldSteps = 130;

    /// <summary>How many game steps pass between two attempts to press a button that leads on. A second has 60 steps.</summary>
    const int StepsBetweenAttempts = 12;

    /// <summary>The test fails after this number of attempts, because the player is stuck on a page.</summary>
    const int MaxAttempts = 900;

    /// <summary>Set this to wait for every animation instead of skipping it.</summary>
    protected bool neverSkipsAnimations;

    /// <summary>Number of taps that an auction has needed so far. Repeated taps on the same button count once.</summary>
    protected int tapCount;
    Component? lastTappedButton;

    protected static RuntimeGameplayData Auction => GameData.Gameplay;

    /// <summary>True if the player is back in the city after an auction, and no popup about its results is open or still to come.</summary>
    protected static bool IsBackInCity => IsCityIdle && !Auction.isLeavingAuction
        && !RuntimeCollectionScriptableData.globalCollectionPageIsOpen && !GameData.Get<RuntimeLevelUpScriptable>().Data.IsAvailableToLevelUp();

    protected static int StoredItemCount => Player.playerInventory.itemsData.Count;

    /// <summary>The player's level from which the game offers automatic bidding.</summary>
    protected static int AutoBidLevel => GameData.Get<SettingsClassicAuctionGameplayScriptable>().Data.autoBid.unlockLevel;

    /// <summary>Gives the player enough money and energy to enter every auction and win every unit, on the server and in the game.</summary>
    protected void GiveMoneyAndEnergy() => ChangePlayer(static state =>
    {
        state.playerWallet.Coins = 1_000_000;
        state.playerWallet.energy = 200;
    });

    /// <summary>Runs the auction until the player can bid. All rivals get unlimited money, so they answer every bid.</summary>
    /// <returns>The storage unit for which the player can bid.</returns>
    protected ClassicAuctionUnitModel StartBiddingWithRichRivals()
    {
        PlayUntilPage(AuctionPageNames.Auction);
        var unit = (ClassicAuctionUnitModel)Auction.GetCurrentUnit();
        SetMoneyOfAllRivals(unit, int.MaxValue);
        WaitForBidButton();
        WaitForSteadyPrice(unit);
        return unit;
    }

    /// <summary>Waits until no rival has raised the price for a moment. Directly after a rise, the bid button ignores taps.</summary>
    void WaitForSteadyPrice(ClassicAuctionUnitModel unit)
    {
        const int requiredSteps = 20;
        var price = unit.nextBidValue;
        var steadySteps = 0;
        RunUntil(() =>
        {
            steadySteps = unit.nextBidValue == price ? steadySteps + 1 : 0;
            price = unit.nextBidValue;
            return steadySteps > requiredSteps;
        });
    }

    /// <summary>Sets how much each rival can bid for the current unit.</summary>
    protected void SetMoneyOfAllRivals(ClassicAuctionUnitModel unit, int coins)
    {
        foreach (var rival in World.Scenes.FindAll<BidderBot>())
            SetMoneyOfRival(rival, unit, coins);
    }

    protected static void SetMoneyOfRival(BidderBot rival, ClassicAuctionUnitModel unit, int coins) =>
        rival.Initialize(rival.bidderIndex, unit, maxBid: coins, rival.characterData!);

    /// <summary>Keeps the rivals from kicking the player out of the bidding. Call it before the player enters the auction.</summary>
    protected static void PreventKicks() => GameData.Get<SettingsBidderBotScriptable>().Data.powerUps.kick.chanceToUse = 0;

    /// <summary>Returns the button with this name that the player can tap now, or null if there is none.</summary>
    protected Button? FindButton(string name) => World.Scenes.FindAll<Button>().Find(button => button.Object.Name == name && button.CanBeTapped);

    /// <summary>Waits until a popup has opened and the player can tap its buttons.</summary>
    protected void WaitForPopup(string popup)
    {
        RunUntilPopupOpens(popup);
        RunSeconds(1);
    }

    /// <summary>Waits until the player can press the bid button, and returns the button.</summary>
    protected Button WaitForBidButton()
    {
        var button = World.Scenes.Find<BidButton>()!.button;
        RunUntil(() => button is { IsInteractable: true, CanBeTapped: true });
        return button;
    }

    /// <summary>Changes the player's data on the server, and in the running game, too, unless <paramref name="alsoInGame"/> is false.</summary>
    protected void ChangePlayer(Action<PlayerData> change, bool alsoInGame = true)
    {
        var state = ServerPlayer;
        change(state);
        if (alsoInGame)
            change(Player);
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));
    }

    /// <summary>Checks that the player has as many coins, gems and items on the server as in the game.</summary>
    protected void AssertSameCoinsAndItemsOnServer()
    {
        var serverPlayer = ServerPlayer;
        Assert.Equal(serverPlayer.playerWallet.Coins, Player.playerWallet.Coins);
        Assert.Equal(serverPlayer.playerWallet.Gems, Player.playerWallet.Gems);
        Assert.Equal(serverPlayer.playerInventory.itemsData.Count, StoredItemCount);
    }

    /// <summary>Skips everything that comes before the bidding for the current unit.</summary>
    protected void RunUntilBidding()
    {
        for (var attempts = 0; !CanBid(); attempts++)
        {
            Assert.True(attempts < MaxAttempts, $"stuck at {Pages.currentPage} {Pages.GetCurrentPopup()}");
            if (FindButton("skip") is { } skipButton)
                Press(skipButton);
            RunSteps(StepsBetweenAttempts);
        }

        // waits until the page has opened completely
        RunSteps(100);

        static bool CanBid() => Pages.currentPage is AuctionPageNames.Auction or GuessThePricePageNames.GamePage
            && Auction.GetCurrentUnit().itemViews.IsReady;
    }

    /// <summary>Enters an auction from the city, and waits until it has opened. If the game offers power-ups first, that offer stays open.</summary>
    protected void EnterAuction(string auctionId = "coast_1")
    {
        RequestAuctionEntry(auctionId);
        RunUntil(static () => Pages.currentPage is AuctionPageNames.CameraAnimation or GuessThePricePageNames.GamePage
            || Pages.IsTopPopup(PowerUpBundleOffer.PageName));
    }

    /// <summary>Does the same as the button that enters an auction. Doesn't wait until the auction has opened.</summary>
    protected void RequestAuctionEntry(string auctionId)
    {
        var auction = FindAuction(auctionId);

        // big-five auctions are locked at first, and open in a fixed order
        if (auction.gameplayType == GameplayType.BIG_5)
        {
            auctionId = UnlockNextBigFiveAuction();
            auction = FindAuction(auctionId);
        }

        Send(new OnAuctionEnterButtonPressed(auctionId, auction, hasDiscount: false, paymentCurrency: nameof(CurrencyType.ENERGY)));

        static SettingsAuctionData FindAuction(string id) => GameData.Get<DatabaseAuctionsScriptable>().GetAuctionById(id)!;
    }

    /// <summary>Unlocks the next big-five auction of the player, and returns its id.</summary>
    string UnlockNextBigFiveAuction()
    {
        var auctionId = "";
        ChangePlayer(state => auctionId = AuctionTutorialScript.UnlockBig5AuctionAndGetId(state));
        return auctionId;
    }

    /// <summary>Does what the tutorial's pointing hand shows: taps the object that it points at, or drags it to its destination.</summary>
    /// <param name="glove">The pointing hand, which wears a glove.</param>
    protected void PerformShownGesture(HandObjectEffect glove)
    {
        if (glove.effectSettings.handEffectType == HandEffectType.CLICK)
        {
            AssertGloveCoversNoButton(glove);
            World.Tap(glove.handContent.Object.Position);
            return;
        }

        // the hand drags the first of its two targets to the second one
        var targets = World.Scenes.Find<ObjectEffectsController>()!.GetRequestTargets(glove.effectReferences.targetObjectsSettings);
        var start = targets[0].targetObject.Rect!.WorldBounds.Centre;
        var destination = GetScreenPosition(targets[1].targetObject);
        Drag(start, offset: destination - start);
    }

    /// <summary>Returns where an object is on the screen. It can be a part of the interface, or an object in the 3D world.</summary>
    Vector2 GetScreenPosition(SceneObject target)
    {
        if (target.Rect is { } interfacePart)
            return interfacePart.WorldBounds.Centre;

        var position = World.Cameras.WorldToScreen(target.Position);
        return new(position.X, position.Y);
    }

    /// <summary>Checks that the pointing hand covers neither the middle of its target nor another button beside it.</summary>
    static void AssertGloveCoversNoButton(HandObjectEffect glove)
    {
        // before the hand appears, it hasn't got its place yet
        var isInvisible = glove.fadingPart.Alpha == 0;
        if (isInvisible)
            return;

        // a target in the 3D world has no area on the screen
        var target = glove.effectReferences.targetObject;
        if (target.Rect is null)
            return;

        var targetArea = target.Rect.WorldBounds;
        var handCentre = glove.hand.Rect.WorldBounds.Centre;
        Assert.False(targetArea.Contains(handCentre), $"the glove lies on {target}");

        // the hand may not cover another button in the same part of the page either
        var buttonsNearby = target.Parent?.GetAllInBranch<Button>() ?? [];
        var otherButtons = buttonsNearby.FindAll(button => !BelongsToTarget(button));
        Assert.DoesNotContain(otherButtons, button => button.Rect.WorldBounds.Contains(handCentre));

        // the target can be a part of its button, or the button a part of the target
        bool BelongsToTarget(Button button)
        {
            var buttonArea = button.Rect.WorldBounds;
            return targetArea.Contains(buttonArea.Centre) || buttonArea.Contains(targetArea.Centre);
        }
    }

    /// <summary>Plays a whole auction and returns to the city. Popups about results are closed without collecting rewards.</summary>
    /// <param name="wantsUnit">Returns whether the player bids for the unit with this index.</param>
    protected void PlayAuction(string auctionId, Func<int, bool> wantsUnit)
    {
        EnterAuction(auctionId);
        FinishAuction(wantsUnit);
    }

    /// <summary>Plays the current auction to its end and returns to the city.</summary>
    /// <param name="wantsUnit">Returns whether the player bids for the unit with this index.</param>
    protected void FinishAuction(Func<int, bool> wantsUnit)
    {
        PlayUntil(HasLeftAuction, wantsUnit);

        // closes the popups and the invitation that open in the city after an auction, one after the other
        WaitForNextPageOrIdleCity();
        while (!IsBackInCity)
        {
            // only the page about a new level needs another key, with which the player collects the rewards
            var closingKey = Pages.IsTopPopup(LevelUpController.IN_LEVEL_UP_PAGE) ? Key.Enter : Key.Escape;
            Press(closingKey);
            WaitForNextPageOrIdleCity();
        }

        RunSeconds(1);

        static bool HasLeftAuction() => Pages.currentPage == CityPages.Main && !Auction.isLeavingAuction
            && !RuntimeCollectionScriptableData.globalCollectionPageIsOpen && !AuctionReportSender.HasUnsentReport;

        void WaitForNextPageOrIdleCity() =>
            RunUntil(static () => IsBackInCity || Pages.HasPopupOpen || Pages.currentPage == MapPageNames.Invitation);
    }

    /// <summary>Plays until a page is open, as <see cref="PlayUntil"/> does. A popup may lie above the page.</summary>
    protected void PlayUntilPage(string page, Func<int, bool>? wantsUnit = null) => PlayUntil(() => Pages.currentPage == page, wantsUnit);

    /// <summary>Plays the current auction to its end, as <see cref="PlayUntil"/> does, and also collects the rewards in the popups that follow.</summary>
    protected void PlayUntilBackInCity(Func<int, bool>? wantsUnit = null) => PlayUntil(static () => IsBackInCity, wantsUnit);

    /// <summary>Plays auctions until the condition is true. Presses whatever button leads on from the open page, again and again.</summary>
    /// <param name="isDone">The condition.</param>
    /// <param name="wantsUnit">
    /// Returns whether the player bids for the unit with this index. The rivals get all other units. If it is null, the player bids for no unit.
    /// </param>
    protected void PlayUntil(Func<bool> isDone, Func<int, bool>? wantsUnit = null)
    {
        for (var attempts = 0; !isDone(); attempts++)
        {
            Assert.True(attempts < MaxAttempts, $"stuck: {DescribeOpenPage()}");

            // Enter doesn't close every popup, so each seventh attempt tries Escape instead
            var fallbackKey = attempts % 7 == 6 ? Key.Escape : Key.Enter;
            var wantsCurrentUnit = wantsUnit is not null && wantsUnit(Auction.currentUnitIndex);
            PressContinueButton(wantsCurrentUnit, fallbackKey);
            RunSteps(StepsBetweenAttempts);
        }
    }

    /// <summary>Returns a text for failed tests, which says where the player is and which buttons can be tapped.</summary>
    protected static string DescribeOpenPage()
    {
        var isCollectionOpen = RuntimeCollectionScriptableData.globalCollectionPageIsOpen;
        var hasNewLevel = GameData.Get<RuntimeLevelUpScriptable>().Data.IsAvailableToLevelUp();
        var buttons = World.Current.Scenes.FindAll<Button>().FindAll(static button => button.CanBeTapped)
            .Select(static button => $"{button.Object.Parent?.Name}/{button.Object.Name} {button.IsInteractable}");
        return $"""
            page {Pages.currentPage}, popup {Pages.GetCurrentPopup()}, auction "{Auction.selectedAuction.id}", unit {Auction.currentUnitIndex}
            city free {IsCityIdle}, leaving {Auction.isLeavingAuction}, collection {isCollectionOpen}, level {hasNewLevel}
            within reach: {string.Join(", ", buttons)}
            """;
    }

    /// <summary>Returns the names of the buttons that win the current unit, or leave it to the rivals. Each type of auction has one of them.</summary>
    static string[] GetDecisionButtons(bool wantsUnit)
    {
        var quiz = GameData.Get<RuntimeGuessThePriceScriptable>().Data;
        if (wantsUnit)
            return ["bid", "take the offer", GetPriceButton(quiz.GetCorrectAlternativeIndex())];
        return ["pass", "leave the offer", GetPriceButton(quiz.GetWrongAlternativeIndexes().FirstOrDefault())];

        // the price quiz numbers its buttons from 1
        static string GetPriceButton(int priceIndex) => $"price {priceIndex + 1}";
    }

    /// <summary>Returns the button that leads on from the open page, or null if there is none.</summary>
    /// <param name="wantsUnit">True to win the current unit, false to leave it to the rivals. Only matters on pages that ask for this decision.</param>
    Button? FindContinueButton(bool wantsUnit)
    {
        var usableButtons = World.Scenes.FindAll<Button>().FindAll(static button => button is { IsInteractableInHierarchy: true, CanBeTapped: true });

        // if the page has several of these buttons, the first one in this order is used
        string[] buttonNames = [.. continueButtons, .. GetDecisionButtons(wantsUnit), "close"];
        foreach (var name in buttonNames)
        {
            var isSkipButton = name.StartsWith("skip", StringComparison.Ordinal);
            if (isSkipButton && neverSkipsAnimations)
                continue;

            if (usableButtons.Find(button => button.Object.Name == name) is { } continueButton)
                return continueButton;
        }

        return null;
    }

    /// <summary>Returns the next item that the player can load onto the car, or null if there is none or another page is open.</summary>
    ItemCell? FindItemToLoad()
    {
        var haul = GameData.Haul;
        if (Pages.currentPage != AuctionPageNames.Haul || Pages.HasPopupOpen || !haul.HasSpaceOnCar || !haul.HasSpaceOnInventory)
            return null;

        return World.Scenes.Find<HaulView>()?.GetCells()?.Find(cell =>
            !cell.IsDestroyed && !haul.carItems.Contains(cell.runtimeItemData!) && IsWithinReach(cell));

        // returns false if something else covers the middle of the cell, so that a tap wouldn't hit it
        bool IsWithinReach(ItemCell cell) => World.Ui.Input.FindElementAt(cell.Rect.WorldBounds.Centre)?.GetInParents<ItemCell>() == cell;
    }

    /// <summary>Loads the next item onto the car, or presses the button or key that leads on from the open page. Does nothing if there is none.</summary>
    /// <param name="wantsUnit">True to win the current unit, false to leave it to the rivals. Only matters on pages that ask for this decision.</param>
    /// <param name="fallbackKey">The key to press if the page has none of the known buttons.</param>
    protected void PressContinueButton(bool wantsUnit, Key fallbackKey)
    {
        var button = FindItemToLoad() ?? (Component?)FindContinueButton(wantsUnit);
        if (button is not null)
        {
            PressAndCountTap(button);
            return;
        }

        // while an item is presented, a tap anywhere on the screen leads on
        if (Pages.IsTopPopup(AuctionPageNames.NewItem))
        {
            tapCount++;
            TapMiddleOfScreen();
            return;
        }

        // outside an auction, this key also closes pages such as the map
        var isPageOpenAboveCity = Pages.currentPage != CityPages.Main && City.isCityLoaded && !Auction.hasEntered;
        if (Pages.HasPopupOpen || isPageOpenAboveCity)
            Press(fallbackKey, stepsAfterwards: 0);
    }

    /// <summary>Returns where the sides of these items are on the screen: 0 is the left edge of the screen, and 1 the right one.</summary>
    protected List<float> GetItemSidesOnScreen(IEnumerable<ItemView> itemViews)
    {
        var sides = new List<float>();
        foreach (var itemView in itemViews)
        {
            var bounds = itemView.GetCollider()!.WorldBounds;
            sides.Add(GetScreenFraction(bounds.Min));
            sides.Add(GetScreenFraction(bounds.Max));
        }

        return sides;

        float GetScreenFraction(Vector3 position) => World.Cameras.WorldToScreen(position).X / World.Ui.ScreenSizeInPixels.X;
    }

    protected void TapMiddleOfScreen() => World.TapAt(World.Ui.ScreenSizeInPixels / 2);

    void PressAndCountTap(Component button)
    {
        // counts repeated taps on the same button only once, because a tapped button may stay visible for a moment
        if (button != lastTappedButton)
            tapCount++;
        lastTappedButton = button;
        Press(button);
    }
}
