using Vantor.App;

namespace Vantor.Tutorial;

/// <summary>
/// The tutorials that explain power-ups and kinds of auctions. Each is shown when the player first needs it. There is at most one in each auction.
/// </summary>
public sealed class AuctionTutorialScript : TutorialScript
{
    const float TimeBarHeight = 60;
    const int Big5AuctionLevel = 13;

    static GuessThePriceData Quiz => GameData.Get<RuntimeGuessThePriceScriptable>().Data;

    /// <summary>The tutorial that has been shown in the current auction, or is being shown.</summary>
    TutorialStageType shownTutorial;

    public override IEnumerable<TutorialStage> TutorialStages =>
    [
        CreateStage(CreateModeTutorial(TutorialStageType.BidOrPass, GameplayType.BID_OR_PASS, "bid_or_pass", "bid_or_pass_1") with
        {
            PointingTarget = LocalTarget.ForObjectNamed("take the offer"),
            BalloonPlacement = new() { anchor = new(0.5f, 1), pivot = new(0.5f, 0), offset = new(0, 2 * TimeBarHeight) },
            IsTargetExpected = static () => CanPay && OfferView is { bidOrPassUIPage.isPageEnabled: true },
            IsDone = static () => OfferView is { isOfferOver: true },
        }),
        CreateStage(
            CreateModeTutorial(TutorialStageType.DutchAuction, GameplayType.DUTCH, "dutch_auction", "dutch_1") with { SecondStep = CreateLastChanceStep() }),
        CreateStage(CreateModeTutorial(TutorialStageType.Big5, GameplayType.BIG_5, "big_5", auctionId: "") with
        {
            PrepareTestPlayer = static player => UnlockBig5AuctionAndGetId(player),
            OpenPage = static () => EnterAuction(UnlockBig5AuctionAndGetId(GameData.Player)),
        }),
        CreateStage(new(TutorialStageType.GuessThePrice, CharacterType.JARROD, "guess_the_price")
        {
            OpenPage = static () => EnterAuction("guess_1"),
            IsPlayerOnTutorialPage = static () => GameData.Pages.currentPage == GuessThePricePageNames.GamePage,
            PointingTarget = new LocalTarget { findTarget = FindRightPriceButton },
            ObjectBesideBalloon = LocalTarget.ForObjectNamed("price 1"),
            BalloonPlacement = new() { anchor = new(0.5f, 1), pivot = new(0.5f, 0), offset = new(Theme.SpacingXL, Theme.SpacingXL) },
            IsDone = static () => Quiz.correctGuesses + Quiz.wrongGuesses > 0,
        }),
        CreateStage(new(TutorialStageType.SneakPeek, CharacterType.JARROD, "sneak_peek")
        {
            OpenPage = static () => EnterAuction("sneak_peek_1"),
            IsPlayerOnTutorialPage = static () => GameData.Pages.currentPage is AuctionPageNames.Transition or AuctionPageNames.Auction
                && GameData.Gameplay.selectedAuction.sneakPeek,
            PointingTarget = new AuctionTarget { itemTargetType = ItemTargetType.ANY_ITEM },
            IsDone = static () => GameData.Pages.currentPage == AuctionPageNames.Auction,
        }),
        CreatePowerUpTutorial<CalculatorPowerUp>(TutorialStageType.PowerUpCalculator, "calculator", "coast_1"),
        CreatePowerUpTutorial<KickPowerUp>(TutorialStageType.PowerUpKick, "kick", "coast_1"),
        // only Dutch auctions have this power-up
        CreatePowerUpTutorial<WalletPowerUp>(TutorialStageType.PowerUpWallet, "wallet", "dutch_1", TutorialStageType.DutchAuction),
    ];

    /// <summary>Returns the button of the right price, so that a player who follows the pointing hand wins the first time.</summary>
    static SceneObject? FindRightPriceButton()
    {
        var rightIndex = Quiz.GetCorrectAlternativeIndex();
        if (rightIndex < 0)
            return null;

        // the names of the buttons count from 1
        return World.Current.Scenes.FindObject($"price {rightIndex + 1}");
    }

    static bool CanPay => GameData.Gameplay.bidderPlayer is { HasMoneyToBid: true };

    static BidOrPassGameplayView? OfferView => World.Current.Scenes.Find<BidOrPassGameplayView>();

    /// <summary>Enters an auction from the city, without the map.</summary>
    public static Task EnterAuction(string auctionId) => PageRoute.OpenPageWithAction(() =>
    {
        var auction = GameData.Get<DatabaseAuctionsScriptable>().GetAuctionById(auctionId)!;
        Send(new OnAuctionEnterButtonPressed(auctionId, auction, hasDiscount: false, nameof(CurrencyType.ENERGY)));
    });

    /// <summary>Lets the player enter a big-five auction: completes the tasks that unlock it, and raises the player's level if it is too low.</summary>
    /// <returns>The id of that auction.</returns>
    public static string UnlockBig5AuctionAndGetId(PlayerData player)
    {
        // new players have no tasks yet
        var taskSet = player.playerAuctionsBigTasks.info.Find(static set => set.bigTasks.Length > 0) ?? throw new PlayerNotReadyException();
        Array.ForEach(taskSet.bigTasks, static task => task.collected = true);
        player.playerStatus.level = Math.Max(player.playerStatus.level, Big5AuctionLevel);
        return GetAuctionUnlockedBy(taskSet).auctionId;
    }

    /// <summary>Returns the auction that the player can enter after doing these tasks. It is one of several auctions at the same place on the map.</summary>
    static MapPinAuctionData GetAuctionUnlockedBy(AuctionBigTasksData taskSet)
    {
        var mapPin = GameData.MapPinSettings.GetGameplayPinDataById(taskSet.gameplayPinId)!;
        return mapPin.auctionsData.Find(auction => auction.order == taskSet.auctionOrder)!;
    }

    /// <summary>Creates the tutorial that explains a kind of auction. It is shown while the first storage unit of such an auction is sold.</summary>
    static OptionalTutorial CreateModeTutorial(TutorialStageType type, GameplayType gameplayType, string textKey, string auctionId) =>
        new(type, CharacterType.JARROD, textKey)
        {
            OpenPage = () => EnterAuction(auctionId),
            IsPlayerOnTutorialPage = () => GameData.Gameplay.selectedAuction.gameplayType == gameplayType
                && GameData.Gameplay.currentUnitIndex == 0 && GameData.Pages.currentPage == AuctionPageNames.Auction,
            PointingTarget = LocalTarget.ForObjectNamed("bid"),
            IsTargetExpected = static () => CanPay,
            IsDone = HasPlayerBid,
        };

    /// <summary>Returns true if the player has made a bid for the current storage unit.</summary>
    public static bool HasPlayerBid() => GameData.Gameplay.auctionUnitModels.Count > 0
        && GameData.Gameplay.GetCurrentUnit() is ClassicAuctionUnitModel { bidsByPlayer: > 0 };

    /// <summary>
    /// Creates the step that is shown when a rival is about to bid. It points at the rival and at the bid button. <see cref="DutchGameplayController"/> starts
    /// the step, and tells it the rival's portrait.
    /// </summary>
    static ObjectEffectTutorialState CreateLastChanceStep()
    {
        var portraitSetLater = new LocalTarget { waitReference = true };
        return new()
        {
            tutorialName = DutchGameplayController.FocusRivalStepName,
            isTargetExpected = IsPortraitSet,
            targetObjectsSettings = new() { targetSettingsData = [PointingTutorialState.CreateArrowSettings(portraitSetLater), CreateHandAtBidButton()] },
        };

        bool IsPortraitSet() => portraitSetLater.target.NullIfDestroyed() is not null;
    }

    /// <summary>Creates a hand that points at the bid button until the player taps anywhere.</summary>
    static TargetObjectSettingsData CreateHandAtBidButton() => new()
    {
        target = LocalTarget.ForObjectNamed("bid"),
        effectSettings = [new HandEffectSettings()],
        hasTrigger = true,
        triggersSettings = [new AnyClickTriggerSettings()],

        // the player can tap other buttons while the tutorial searches for the bid button
        setLoadingReference = false,
    };

    /// <summary>
    /// Creates the tutorial that explains a power-up. During the tutorial, this power-up is free, and no other power-up appears. The tutorial must start before
    /// the auction builds its power-ups, because they check only then whether they may appear.
    /// </summary>
    TutorialStage CreatePowerUpTutorial<T>(TutorialStageType type, string powerUpId, string auctionId, params List<TutorialStageType> previousTutorials)
        where T : PowerUpBase =>
        CreateStage(new(type, CharacterType.JARROD, powerUpId)
        {
            OpenPage = () => EnterAuction(auctionId),
            IsPlayerOnTutorialPage = static () => GameData.Gameplay.currentUnitIndex == 0 && GameData.Pages.currentPage != AuctionPageNames.Results,
            StartRequirements = [new WaitRequerimentTutorial { checkTutoriaList = previousTutorials }, new WaitRequirementNewPowerUp { powerUpId = powerUpId }],
            IsTargetExpected = static () => FindShownPowerUp<T>() is not null,
            PointingTarget = new LocalTarget { findTarget = static () => FindShownPowerUp<T>()?.references.BuyButtonObject },
            // places the speech balloon beside the button, because above the button it would cover the rivals
            BalloonPlacement = new() { anchor = new(0, 1), pivot = new(1, 0), offset = new(-2 * Theme.SpacingXL, 0) },
            IsDone = () => GameData.Gameplay.powerUpsUsed.ContainsKey(powerUpId),
        });

    static T? FindShownPowerUp<T>() where T : PowerUpBase
    {
        var powerUp = World.Current.Scenes.Find<T>();
        return powerUp?.showingThisPowerUp == true ? powerUp : null;
    }

    /// <summary>
    /// Creates the stage of a tutorial. All tutorials of this class have no time limit, and wait while a popup is open. Each auction has at most one of them.
    /// </summary>
    TutorialStage CreateStage(OptionalTutorial tutorial)
    {
        var sharedSettings = tutorial with { IsPlayerOnTutorialPage = CanShow, IsTargetExpected = CanPoint, HasNoTimeLimit = true };
        var stage = sharedSettings.CreateStage();

        // the other tutorials must now wait for the next auction
        stage.OnStageStart += _ => shownTutorial = tutorial.StageType;
        return stage;

        // called in each frame, also in the city
        bool CanShow()
        {
            ForgetTutorialOfLastAuction();
            return IsInAuction && !WasOtherTutorialShown(tutorial.StageType) && tutorial.IsPlayerOnTutorialPage();
        }

        // without a condition of its own, a tutorial can point at its target at any time
        bool CanPoint() => !GameData.Pages.HasPopupOpen && tutorial.IsTargetExpected?.Invoke() != false;
    }

    /// <summary>Allows a tutorial in the next auction, as soon as the player has left this one.</summary>
    void ForgetTutorialOfLastAuction()
    {
        if (!IsInAuction)
            shownTutorial = TutorialStageType.None;
    }

    static bool IsInAuction => GameData.Gameplay.hasEntered && !GameData.Gameplay.isLeavingAuction;

    /// <summary>Checks whether another tutorial than this one was shown in the current auction.</summary>
    bool WasOtherTutorialShown(TutorialStageType tutorial) => shownTutorial != TutorialStageType.None && shownTutorial != tutorial;
}
