using Tests.Game.City;

namespace Tests.Game.Auction;

/// <summary>
/// Base class for tests with whole auctions. The simulated player bids for chosen units, loads the items and presses every button that leads on.
/// </summary>
public abstract class AuctionGameTest(SampleProgress progress = SampleProgress.New, bool isTaught = false) : CityGameTest(progress, isTaught)
{
    static readonly string[] continueButtons = ["stay", "skip", "collect all", "skip collect", "skip all",
        "go on", "continue", "confirm", "normal", "leave", "collect", "take", "letter_open", "letter_later"];

    /// <summary>True if the player never skips an animation.</summary>
    protected bool neverSkips;

    /// <summary>The number of different buttons that the player has pressed to go on.</summary>
    protected int tapCount;
    Component? tapped;

    protected static RuntimeGameplayData Auction => DataContainers.Get<RuntimeGameplayScriptable>().Data;

    /// <summary>True if the player is back in the city, and no popup about the auction's results is open or waiting.</summary>
    protected static bool IsHome => IsCityFree && !Auction.isLeavingAuction
        && !RuntimeCollectionScriptableData.globalCollectionPageIsOpen && !DataContainers.Get<RuntimeLevelUpScriptable>().Data.IsAvailableToLevelUp();

    protected static int Items => Player.playerInventory.itemsData.Count;

    protected PlayerData ReadServer() => GameJson.Read<PlayerData>(Run(SendAsStaff($"full-game-state/{Player.id}")))!;

    /// <summary>Gives the player enough money and energy to enter every auction and win every unit.</summary>
    protected void GiveMoneyAndEnergy()
    {
        var state = ReadServer();
        state.playerWallet.sc = Player.playerWallet.sc = 1_000_000;
        state.playerWallet.energy = Player.playerWallet.energy = 200;
        Run(SendAsStaff("save-full-game-state", GameJson.Write(state)));
    }

    /// <summary>Runs the auction until the player can bid, and gives all rivals unlimited money.</summary>
    protected ClassicAuctionUnitModel StartBiddingWithRichRivals()
    {
        PlayUntil(static () => Pages.currentPage == AuctionPages.Auction, static _ => false);
        var unit = (ClassicAuctionUnitModel)Auction.GetCurrentUnit();
        foreach (var rival in World.Scenes.FindAll<BidderBot>())
            rival.Initialize(rival.bidderIndex, unit, int.MaxValue, rival.characterData!);
        var button = World.Scenes.Find<BidButton>()!.button;
        RunUntil(() => button is { Interactable: true, CanBeTapped: true });
        return unit;
    }

    /// <summary>Changes the player's data on the server and in the game.</summary>
    protected void ChangePlayer(Action<PlayerData> change, bool alsoHere = true)
    {
        var state = ReadServer();
        change(state);
        if (alsoHere)
            change(Player);
        Run(SendAsStaff("save-full-game-state", GameJson.Write(state)));
    }

    protected void RunUntilBidding()
    {
        for (var looks = 0; Pages.currentPage is not (AuctionPages.Auction or QuizPages.Game) || Auction.GetCurrentUnit().itemViews.IsReady is false; looks++)
        {
            Assert.True(looks < 900, $"stuck at {Pages.currentPage} {Pages.GetCurrentPopup()}");
            if (World.Scenes.FindAll<Button>().Find(static button => button.Object.Name == "skip" && button.CanBeTapped) is { } skip)
                Press(skip);
            RunSteps(12);
        }
        RunSteps(100);
    }

    protected void Enter(string id = "coast_1")
    {
        GoTo(id);
        RunUntil(static () => Pages.currentPage is AuctionPages.CameraAnimation or QuizPages.Game || Pages.GetCurrentPopup() == PowerUpBundleOffer.PageName);
    }

    protected void GoTo(string id)
    {
        var auction = DataContainers.Get<DatabaseAuctionsScriptable>().GetAuctionById(id)!;
        if (auction.gameplayType == GameplayType.BIG_5)
        {
            // the player already owns the first relics
            ChangePlayer(state => id = AuctionTutorialScripts.UnlockBig5Auction(state));
            auction = DataContainers.Get<DatabaseAuctionsScriptable>().GetAuctionById(id)!;
        }
        Send(new OnAuctionEnterButtonPressed(id, auction, hasDiscount: false, nameof(CurrencyType.ENERGY)));
    }

    /// <summary>Does what the tutorial's glove shows: taps or drags the object that it points at.</summary>
    protected void FollowTutorialGlove(HandObjectEffect glove)
    {
        if (glove.effectSettings.handEffectType == HandEffectType.CLICK)
        {
            // the glove must cover neither its target nor any other button beside it
            if (glove.effectReferences.targetObject.Rect is { WorldBounds: var shown })
                Assert.False(shown.Contains(glove.hand.Rect.WorldBounds.Centre), $"the glove lies on {glove.effectReferences.targetObject}");
            if (glove.effectReferences.targetObject is { Rect.WorldBounds: var target, Parent: { } row })
                Assert.DoesNotContain(row.GetAllInBranch<Button>(), beside => !target.Contains(beside.Rect.WorldBounds.Centre)
                    && !beside.Rect.WorldBounds.Contains(target.Centre) && beside.Rect.WorldBounds.Contains(glove.hand.Rect.WorldBounds.Centre));
            World.Tap(glove.handContent.Object.Position with { Z = 0 });
            return;
        }
        var way = World.Scenes.Find<ObjectEffectsController>()!.GetTargets(glove.effectReferences.targetObjectsSettings);
        var (from, to) = (way[0].targetObject.Rect!.WorldBounds.Centre, way[1].targetObject);
        var end = World.Cameras.ToScreen(to.Position);
        Drag(from, (to.Rect?.WorldBounds.Centre ?? new(end.X, end.Y)) - from);
    }

    /// <summary>Plays a whole auction and returns to the city. Popups about results are closed without collecting rewards.</summary>
    protected void Play(string id, Func<int, bool> wants)
    {
        Enter(id);
        PlayHome(wants);
    }

    protected void PlayHome(Func<int, bool> wants)
    {
        PlayUntil(static () => Pages.currentPage == CityPages.Main && !Auction.isLeavingAuction
            && !RuntimeCollectionScriptableData.globalCollectionPageIsOpen && !AuctionReportSender.HasUnsent, wants);
        for (RunUntil(Stops); !IsHome; RunUntil(Stops))
            Press(Pages.GetCurrentPopup() == LevelUpController.IN_LEVEL_UP_PAGE ? Key.Enter : Key.Escape);
        RunSteps(60);

        static bool Stops() => IsHome || Pages.HasPopupOpen || Pages.currentPage == MapPages.Invitation;
    }

    /// <param name="wants">Returns whether the player bids for the unit with this index. The others are left to the rivals.</param>
    protected void PlayUntil(Func<bool> isDone, Func<int, bool> wants)
    {
        for (var looks = 0; !isDone(); looks++)
        {
            Assert.True(looks < 900, $"stuck: {DescribeOpenPage()}");
            PressContinueButton(wants(Auction.currentUnitIndex), looks % 7 < 6 ? Key.Enter : Key.Escape);
            RunSteps(12);
        }
    }

    protected static string DescribeOpenPage()
    {
        var buttons = World.Current.Scenes.FindAll<Button>().FindAll(static button => button.CanBeTapped)
            .Select(static button => $"{button.Object.Parent?.Name}/{button.Object.Name} {button.Interactable}");
        return $"""
            page {Pages.currentPage}, popup {Pages.GetCurrentPopup()}, auction "{Auction.selectedAuction.id}", unit {Auction.currentUnitIndex}
            city free {IsCityFree}, leaving {Auction.isLeavingAuction}, collection {RuntimeCollectionScriptableData.globalCollectionPageIsOpen}, level {DataContainers.Get<RuntimeLevelUpScriptable>().Data.IsAvailableToLevelUp()}
            within reach: {string.Join(", ", buttons)}
            """;
    }

    /// <summary>Returns the names of the buttons that win or leave a unit, for all types of auctions.</summary>
    static string[] GetChoices(bool wantsUnit)
    {
        var quiz = DataContainers.Get<RuntimeGuessThePriceScriptable>().Data;
        var guess = wantsUnit ? quiz.GetCorrectAlternativeIndex() : quiz.GetWrongAlternativeIndexes().FirstOrDefault();
        return wantsUnit ? ["bid", "take the offer", $"price {guess + 1}"] : ["pass", "leave the offer", $"price {guess + 1}"];
    }

    Button? FindWayOn(bool wantsUnit)
    {
        var buttons = World.Scenes.FindAll<Button>().FindAll(static button => button is { CanBeUsed: true, CanBeTapped: true });
        return continueButtons.Where(name => !neverSkips || !name.StartsWith("skip", StringComparison.Ordinal)).Concat(GetChoices(wantsUnit)).Append("close")
            .Select(name => buttons.Find(button => button.Object.Name == name)).FirstOrDefault(static one => one is not null);
    }

    /// <param name="answer">The key to press when a popup has none of the usual buttons.</param>
    protected void PressContinueButton(bool wantsUnit, Key answer)
    {
        var haul = DataContainers.Get<RuntimeHaulScriptable>().Data;
        if (Pages is { currentPage: AuctionPages.Haul, HasPopupOpen: false } && haul is { HasSpaceOnCar: true, HasSpaceOnInventory: true }
            && World.Scenes.Find<HaulView>()?.GetCells()?.Find(cell => !cell.IsDestroyed && !haul.carItems.Contains(cell.runtimeItemData!)
                && World.Ui.Input.Raycast(cell.Rect.WorldBounds.Centre)?.GetInParents<ItemCell>() == cell) is { } cell)
            TapOn(cell);
        else if (FindWayOn(wantsUnit) is { } way)
            TapOn(way);
        else if (Pages.GetCurrentPopup() == AuctionPages.NewItem)
        {
            tapCount++;
            World.Tap(new(World.Ui.ScreenSize / 2, 0));
        }
        else if (Pages.HasPopupOpen || Pages.currentPage is not CityPages.Main && City.isCityLoaded && !Auction.hasEntered)
            foreach (var kind in (InputKind[])[InputKind.KeyDown, InputKind.KeyUp])
                World.Input.Add(new InputEvent(kind, default, Key: answer));
    }

    void TapOn(Component button)
    {
        // a tapped button may stay visible for a moment, so it counts only once
        tapCount += button == tapped ? 0 : 1;
        Press(tapped = button);
    }
}
