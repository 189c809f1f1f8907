using Tests.Game.City;

namespace Tests.Game.Auction;

/// <summary>A player who goes to auctions: he presses what leads on, bids for what he wants, and loads what he won.</summary>
public abstract class AuctionGameTest(SampleProgress progress = SampleProgress.New, bool isTaught = false) : CityGameTest(progress, isTaught)
{
    static readonly string[] waysOn = ["stay", "skip", "collect all", "skip collect", "skip all", "go on", "continue", "confirm", "normal", "leave", "collect", "take", "letter_open", "letter_later"];

    /// <summary>He watches everything to its end.</summary>
    protected bool isPatient;

    /// <summary>How often he had to tap to go on.</summary>
    protected int taps;
    Component? tapped;

    protected static RuntimeGameplayData Auction => Containers.Get<RuntimeGameplayScriptable>().Data;

    /// <summary>And nothing of the auction is still to be celebrated.</summary>
    protected static bool IsHome => IsCityFree && !Auction.isLeavingAuction
        && !RuntimeCollectionScriptableData.globalCollectionPageIsOpen && !Containers.Get<RuntimeLevelUpScriptable>().Data.IsAvailableToLevelUp();

    protected static int Items => Player.playerInventory.itemsData.Count;

    protected PlayerData ReadServer() => GameJson.Read<PlayerData>(Run(AskStaff($"full-game-state/{Player.id}")))!;

    /// <summary>He can enter every auction and outbid everybody.</summary>
    protected void Enrich()
    {
        var state = ReadServer();
        state.playerWallet.sc = Player.playerWallet.sc = 1_000_000;
        state.playerWallet.energy = Player.playerWallet.energy = 200;
        Run(AskStaff("save-full-game-state", GameJson.Write(state)));
    }

    /// <summary>Goes on until he may bid, against rivals who never run out of money.</summary>
    protected ClassicAuctionUnitModel MeetRichRivals()
    {
        PlayUntil(static () => Pages.currentPage == AuctionPages.Auction, static _ => false);
        var unit = (ClassicAuctionUnitModel)Auction.GetCurrentUnit();
        foreach (var rival in World.Scenes.FindAll<BidderBot>())
            rival.Initialize(rival.bidderIndex, unit, int.MaxValue, rival.characterData!);
        var button = World.Scenes.Find<BidButton>()!.button;
        RunUntil(() => button is { Interactable: true, IsWithinReach: true });
        return unit;
    }

    /// <summary>Changes what the player has, on his server and here.</summary>
    protected void Prepare(Action<PlayerData> change, bool alsoHere = true)
    {
        var state = ReadServer();
        change(state);
        if (alsoHere)
            change(Player);
        Run(AskStaff("save-full-game-state", GameJson.Write(state)));
    }

    protected void RunUntilItIsTheirTurn()
    {
        for (var looks = 0; Pages.currentPage is not (AuctionPages.Auction or QuizPages.Game) || Auction.GetCurrentUnit().itemViews.IsReady is false; looks++)
        {
            Assert.True(looks < 900, $"stuck at {Pages.currentPage} {Pages.GetCurrentPopup()}");
            if (World.Scenes.FindAll<Button>().Find(static button => button.Object.Name == "skip" && button.IsWithinReach) is { } skip)
                Press(skip);
            Rest(12);
        }
        Rest(100);
    }

    protected void Enter(string id = "coast_1")
    {
        GoTo(id);
        RunUntil(static () => Pages.currentPage is AuctionPages.CameraAnimation or QuizPages.Game || Pages.GetCurrentPopup() == PowerUpBundleOffer.PageName);
    }

    protected void GoTo(string id)
    {
        var auction = Containers.Get<DatabaseAuctionsScriptable>().GetAuctionById(id)!;
        if (auction.gameplayType == GameplayType.BIG_5)
        {
            // the first ones are his already
            Prepare(state => id = AuctionScripts.OpenVault(state));
            auction = Containers.Get<DatabaseAuctionsScriptable>().GetAuctionById(id)!;
        }
        Send(new OnAuctionEnterButtonPressed(id, auction, hasDiscount: false, nameof(CurrencyType.ENERGY)));
    }

    /// <summary>Taps where the glove taps, and carries what it carries.</summary>
    protected void Follow(HandObjectEffect glove)
    {
        if (glove.effectSettings.handEffectType == HandEffectType.CLICK)
        {
            // it hides neither what it points at nor anything else that could be chosen there
            if (glove.effectReferences.targetObject.Rect is { World: var shown })
                Assert.False(shown.Contains(glove.hand.Rect.World.Centre), $"the glove lies on {glove.effectReferences.targetObject}");
            if (glove.effectReferences.targetObject is { Rect.World: var target, Parent: { } row })
                Assert.DoesNotContain(row.GetAllInBranch<Button>(), beside => !target.Contains(beside.Rect.World.Centre) && !beside.Rect.World.Contains(target.Centre) && beside.Rect.World.Contains(glove.hand.Rect.World.Centre));
            World.Tap(glove.handContent.Object.Position with { Z = 0 });
            return;
        }
        var way = World.Scenes.Find<ObjectEffectsController>()!.GetTargets(glove.effectReferences.targetObjectsSettings);
        var (from, to) = (way[0].targetObject.Rect!.World.Centre, way[1].targetObject);
        var end = World.Cameras.ToScreen(to.Position);
        Drag(from, (to.Rect?.World.Centre ?? new(end.X, end.Y)) - from);
    }

    /// <summary>There and home again. What he has reached on the way is celebrated, but nothing is collected for it.</summary>
    protected void Play(string id, Func<int, bool> wants)
    {
        Enter(id);
        PlayHome(wants);
    }

    protected void PlayHome(Func<int, bool> wants)
    {
        PlayUntil(static () => Pages.currentPage == CityPages.Main && !Auction.isLeavingAuction && !RuntimeCollectionScriptableData.globalCollectionPageIsOpen && !AuctionReports.HasUnsent, wants);
        for (RunUntil(Stops); !IsHome; RunUntil(Stops))
            Press(Pages.GetCurrentPopup() == LevelUpController.IN_LEVEL_UP_PAGE ? Key.Enter : Key.Escape);
        Rest(60);

        static bool Stops() => IsHome || Pages.HasPopupOpen || Pages.currentPage == MapPages.Invitation;
    }

    /// <param name="wants">Whether he bids for a unit; the others he leaves to his rivals.</param>
    protected void PlayUntil(Func<bool> isDone, Func<int, bool> wants)
    {
        for (var looks = 0; !isDone(); looks++)
        {
            Assert.True(looks < 900, $"stuck: {Describe()}");
            GoOn(wants(Auction.currentUnitIndex), looks % 7 < 6 ? Key.Enter : Key.Escape);
            Rest(12);
        }
    }

    protected static string Describe()
    {
        var buttons = World.Current.Scenes.FindAll<Button>().FindAll(static button => button.IsWithinReach)
            .Select(static button => $"{button.Object.Parent?.Name}/{button.Object.Name} {button.Interactable}");
        return $"""
            page {Pages.currentPage}, popup {Pages.GetCurrentPopup()}, auction "{Auction.selectedAuction.id}", unit {Auction.currentUnitIndex}
            city free {IsCityFree}, leaving {Auction.isLeavingAuction}, collection {RuntimeCollectionScriptableData.globalCollectionPageIsOpen}, level {Containers.Get<RuntimeLevelUpScriptable>().Data.IsAvailableToLevelUp()}
            within reach: {string.Join(", ", buttons)}
            """;
    }

    /// <summary>How each kind of auction is won or left.</summary>
    static string[] GetChoices(bool wantsUnit)
    {
        var quiz = Containers.Get<RuntimeGuessThePriceScriptable>().Data;
        var guess = wantsUnit ? quiz.GetCorrectAlternativeIndex() : quiz.GetWrongAlternativeIndexes().FirstOrDefault();
        return wantsUnit ? ["bid", "take the offer", $"price {guess + 1}"] : ["pass", "leave the offer", $"price {guess + 1}"];
    }

    Button? FindWayOn(bool wantsUnit)
    {
        var buttons = World.Scenes.FindAll<Button>().FindAll(static button => button is { CanBeUsed: true, IsWithinReach: true });
        return waysOn.Where(name => !isPatient || !name.StartsWith("skip", StringComparison.Ordinal)).Concat(GetChoices(wantsUnit)).Append("close")
            .Select(name => buttons.Find(button => button.Object.Name == name)).FirstOrDefault(static one => one is not null);
    }

    /// <param name="answer">What he presses when a popup shows nothing that leads on.</param>
    protected void GoOn(bool wantsUnit, Key answer)
    {
        var haul = Containers.Get<RuntimeHaulScriptable>().Data;
        if (Pages is { currentPage: AuctionPages.Haul, HasPopupOpen: false } && haul is { HasSpaceOnCar: true, HasSpaceOnInventory: true }
            && World.Scenes.Find<HaulView>()?.GetCells()?.Find(cell => !cell.IsDestroyed && !haul.carItems.Contains(cell.runtimeItemData!)
                && World.Ui.Pointers.Raycast(cell.Rect.World.Centre)?.GetInParents<ItemCell>() == cell) is { } cell)
            TapOn(cell);
        else if (FindWayOn(wantsUnit) is { } way)
            TapOn(way);
        else if (Pages.GetCurrentPopup() == AuctionPages.NewItem)
        {
            taps++;
            World.Tap(new(World.Ui.ScreenSize / 2, 0));
        }
        else if (Pages.HasPopupOpen || Pages.currentPage is not CityPages.Main && City.isCityLoaded && !Auction.hasEntered)
            foreach (var kind in (InputKind[])[InputKind.KeyDown, InputKind.KeyUp])
                World.Input.Add(new InputEvent(kind, default, Key: answer));
    }

    void TapOn(Component button)
    {
        // what has been tapped may take a moment to go
        taps += button == tapped ? 0 : 1;
        Press(tapped = button);
    }
}
