using Tests.Game.City;

namespace Tests.Game.Auction;

/// <summary>
/// Base class for tests that play whole auctions. A test says for which units the player bids, and everything else that leads on is pressed automatically.
/// </summary>
public abstract class AuctionGameTest(SamplePlayerProgress progress = SamplePlayerProgress.New, bool isTaught = false) : CityGameTest(progress, isTaught)
{
    static readonly string[] continueButtons = ["stay", "skip", "collect all", "skip collect", "skip all",
        "go on", "continue", "confirm", "normal", "leave", "collect", "take", "letter_open", "letter_later"];

    /// <summary>Set this to wait for every animation instead of skipping it.</summary>
    protected bool neverSkipsAnimations;

    /// <summary>Number of taps that an auction has needed so far. Repeated taps on the same button count once.</summary>
    protected int tapCount;
    Component? lastTappedButton;

    protected static RuntimeGameplayData Auction => DataContainers.Get<RuntimeGameplayScriptable>().Data;

    /// <summary>True if the player is back in the city after an auction, and no popup about its results is open or still to come.</summary>
    protected static bool IsBackInCity => IsCityIdle && !Auction.isLeavingAuction
        && !RuntimeCollectionScriptableData.globalCollectionPageIsOpen && !DataContainers.Get<RuntimeLevelUpScriptable>().Data.IsAvailableToLevelUp();

    protected static int StoredItemCount => Player.playerInventory.itemsData.Count;

    /// <summary>Gives the player enough money and energy to enter every auction and win every unit, on the server and in the game.</summary>
    protected void GiveMoneyAndEnergy()
    {
        var state = ServerPlayer;
        state.playerWallet.sc = Player.playerWallet.sc = 1_000_000;
        state.playerWallet.energy = Player.playerWallet.energy = 200;
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));
    }

    /// <summary>Runs the auction until the player can bid. All rivals get unlimited money, so they answer every bid.</summary>
    protected ClassicAuctionUnitModel StartBiddingWithRichRivals()
    {
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Auction, static _ => false);
        var unit = (ClassicAuctionUnitModel)Auction.GetCurrentUnit();
        foreach (var rival in World.Scenes.FindAll<BidderBot>())
            rival.Initialize(rival.bidderIndex, unit, int.MaxValue, rival.characterData!);
        var button = World.Scenes.Find<BidButton>()!.button;
        RunUntil(() => button is { IsInteractable: true, CanBeTapped: true });
        return unit;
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

    /// <summary>Skips everything that comes before the bidding for the current unit.</summary>
    protected void RunUntilBidding()
    {
        for (var looks = 0; Pages.currentPage is not (AuctionPageNames.Auction or GuessThePricePageNames.GamePage)
            || Auction.GetCurrentUnit().itemViews.IsReady is false; looks++)
        {
            Assert.True(looks < 900, $"stuck at {Pages.currentPage} {Pages.GetCurrentPopup()}");
            if (World.Scenes.FindAll<Button>().Find(static button => button.Object.Name == "skip" && button.CanBeTapped) is { } skip)
                Press(skip);
            RunSteps(12);
        }
        RunSteps(100);
    }

    /// <summary>Enters an auction from the city, and waits until it has opened.</summary>
    protected void EnterAuction(string auctionId = "coast_1")
    {
        RequestAuctionEntry(auctionId);
        RunUntil(static () => Pages.currentPage is AuctionPageNames.CameraAnimation or GuessThePricePageNames.GamePage
            || Pages.GetCurrentPopup() == PowerUpBundleOffer.PageName);
    }

    /// <summary>Sends the event of the button that enters an auction, without waiting for the result.</summary>
    protected void RequestAuctionEntry(string auctionId)
    {
        var auction = DataContainers.Get<DatabaseAuctionsScriptable>().GetAuctionById(auctionId)!;
        if (auction.gameplayType == GameplayType.BIG_5)
        {
            // completes the tasks that unlock an auction in a vault, and uses that auction
            ChangePlayer(state => auctionId = AuctionTutorialScript.UnlockBig5AuctionAndGetId(state));
            auction = DataContainers.Get<DatabaseAuctionsScriptable>().GetAuctionById(auctionId)!;
        }
        Send(new OnAuctionEnterButtonPressed(auctionId, auction, hasDiscount: false, nameof(CurrencyType.ENERGY)));
    }

    /// <summary>Does what the tutorial's pointing hand shows: taps the object that it points at, or drags it to its destination.</summary>
    protected void FollowTutorialGlove(HandObjectEffect glove)
    {
        if (glove.effectSettings.handEffectType == HandEffectType.CLICK)
        {
            // checks that the hand covers neither its target nor another button beside it
            if (glove.effectReferences.targetObject.Rect is { WorldBounds: var shown })
                Assert.False(shown.Contains(glove.hand.Rect.WorldBounds.Centre), $"the glove lies on {glove.effectReferences.targetObject}");
            if (glove.effectReferences.targetObject is { Rect.WorldBounds: var target, Parent: { } row })
                Assert.DoesNotContain(row.GetAllInBranch<Button>(), beside => !target.Contains(beside.Rect.WorldBounds.Centre)
                    && !beside.Rect.WorldBounds.Contains(target.Centre) && beside.Rect.WorldBounds.Contains(glove.hand.Rect.WorldBounds.Centre));
            World.Tap(glove.handContent.Object.Position with { Z = 0 });
            return;
        }
        var dragTargets = World.Scenes.Find<ObjectEffectsController>()!.GetRequestTargets(glove.effectReferences.targetObjectsSettings);
        var (from, to) = (dragTargets[0].targetObject.Rect!.WorldBounds.Centre, dragTargets[1].targetObject);
        var destination = World.Cameras.WorldToScreen(to.Position);
        Drag(from, (to.Rect?.WorldBounds.Centre ?? new(destination.X, destination.Y)) - from);
    }

    /// <summary>Plays a whole auction and returns to the city. Popups about results are closed without collecting rewards.</summary>
    protected void PlayAuction(string auctionId, Func<int, bool> wantsUnit)
    {
        EnterAuction(auctionId);
        FinishAuction(wantsUnit);
    }

    /// <summary>Plays the current auction to its end and returns to the city.</summary>
    protected void FinishAuction(Func<int, bool> wantsUnit)
    {
        PlayUntil(static () => Pages.currentPage == CityPages.Main && !Auction.isLeavingAuction
            && !RuntimeCollectionScriptableData.globalCollectionPageIsOpen && !AuctionReportSender.HasUnsentReport, wantsUnit);
        for (RunUntil(Stops); !IsBackInCity; RunUntil(Stops))
            Press(Pages.GetCurrentPopup() == LevelUpController.IN_LEVEL_UP_PAGE ? Key.Enter : Key.Escape);
        RunSteps(60);

        static bool Stops() => IsBackInCity || Pages.HasPopupOpen || Pages.currentPage == MapPageNames.Invitation;
    }

    /// <summary>Plays auctions until the condition is true, by pressing the button that leads on again and again.</summary>
    /// <param name="wantsUnit">Returns whether the player bids for the unit with this index. The rivals get all other units.</param>
    protected void PlayUntil(Func<bool> isDone, Func<int, bool> wantsUnit)
    {
        for (var looks = 0; !isDone(); looks++)
        {
            Assert.True(looks < 900, $"stuck: {DescribeOpenPage()}");
            PressContinueButton(wantsUnit(Auction.currentUnitIndex), looks % 7 < 6 ? Key.Enter : Key.Escape);
            RunSteps(12);
        }
    }

    protected static string DescribeOpenPage()
    {
        var buttons = World.Current.Scenes.FindAll<Button>().FindAll(static button => button.CanBeTapped)
            .Select(static button => $"{button.Object.Parent?.Name}/{button.Object.Name} {button.IsInteractable}");
        return $"""
            page {Pages.currentPage}, popup {Pages.GetCurrentPopup()}, auction "{Auction.selectedAuction.id}", unit {Auction.currentUnitIndex}
            city free {IsCityIdle}, leaving {Auction.isLeavingAuction}, collection {RuntimeCollectionScriptableData.globalCollectionPageIsOpen}, level {DataContainers.Get<RuntimeLevelUpScriptable>().Data.IsAvailableToLevelUp()}
            within reach: {string.Join(", ", buttons)}
            """;
    }

    /// <summary>Returns the names of the buttons that win the current unit or leave it to the rivals, for all types of auctions.</summary>
    static string[] GetDecisionButtons(bool wantsUnit)
    {
        var quiz = DataContainers.Get<RuntimeGuessThePriceScriptable>().Data;
        var guess = wantsUnit ? quiz.GetCorrectAlternativeIndex() : quiz.GetWrongAlternativeIndexes().FirstOrDefault();
        return wantsUnit ? ["bid", "take the offer", $"price {guess + 1}"] : ["pass", "leave the offer", $"price {guess + 1}"];
    }

    Button? FindContinueButton(bool wantsUnit)
    {
        var buttons = World.Scenes.FindAll<Button>().FindAll(static button => button is { IsInteractableInHierarchy: true, CanBeTapped: true });
        return continueButtons.Where(name => !neverSkipsAnimations || !name.StartsWith("skip", StringComparison.Ordinal))
            .Concat(GetDecisionButtons(wantsUnit)).Append("close")
            .Select(name => buttons.Find(button => button.Object.Name == name)).FirstOrDefault(static button => button is not null);
    }

    /// <summary>Presses the button that leads on, or loads the next item onto the car.</summary>
    /// <param name="fallbackKey">The key to press if a popup has none of the known buttons.</param>
    protected void PressContinueButton(bool wantsUnit, Key fallbackKey)
    {
        var haul = DataContainers.Get<RuntimeHaulScriptable>().Data;
        if (Pages is { currentPage: AuctionPageNames.Haul, HasPopupOpen: false } && haul is { HasSpaceOnCar: true, HasSpaceOnInventory: true }
            && World.Scenes.Find<HaulView>()?.GetCells()?.Find(cell => !cell.IsDestroyed && !haul.carItems.Contains(cell.runtimeItemData!)
                && World.Ui.Input.FindElementAt(cell.Rect.WorldBounds.Centre)?.GetInParents<ItemCell>() == cell) is { } cell)
            PressAndCountTap(cell);
        else if (FindContinueButton(wantsUnit) is { } continueButton)
            PressAndCountTap(continueButton);
        else if (Pages.GetCurrentPopup() == AuctionPageNames.NewItem)
        {
            tapCount++;
            World.Tap(new(World.Ui.ScreenSizeInPixels / 2, 0));
        }
        else if (Pages.HasPopupOpen || Pages.currentPage is not CityPages.Main && City.isCityLoaded && !Auction.hasEntered)
            foreach (var kind in (InputKind[])[InputKind.KeyDown, InputKind.KeyUp])
                World.Input.AddEvent(new InputEvent(kind, default, Key: fallbackKey));
    }

    void PressAndCountTap(Component button)
    {
        // counts repeated taps on the same button only once, because a tapped button may stay visible for a moment
        tapCount += button == lastTappedButton ? 0 : 1;
        Press(lastTappedButton = button);
    }
}
