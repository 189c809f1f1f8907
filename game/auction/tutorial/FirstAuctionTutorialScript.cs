namespace Vantor.Tutorial;

/// <summary>
/// The tutorial in the first auction. The player breaks a lock, looks at a guitar, bids until the storage unit is won, and collects the items.
/// </summary>
public sealed class FirstAuctionTutorialScript : TutorialScript
{
    const float PriceSeconds = 2.2f;

    static ClassicAuctionUnitModel? Unit => GameData.Gameplay is { auctionUnitModels.Count: > 0 } gameplay
        ? gameplay.GetCurrentUnit() as ClassicAuctionUnitModel : null;

    /// <summary>True once the inspection of the storage unit is over.</summary>
    static bool HasInspected => GameData.Pages.currentPage is AuctionPageNames.Auction or AuctionPageNames.Results;

    public override IEnumerable<TutorialStage> TutorialStages => [new TutorialStage(TutorialStageType.FirstAuction)
    {
        suitsSituation = static () => GameData.Gameplay.hasEntered,
        tutorialStates =
        [
            new WaitRequerimentsState
            {
                tutorialName = "Curtain",
                waitRequirementsSettingsList = [new() { waitRequirements = new() { waitRequirements = [new WaitRequirementNoLoadingScreen()] } }],
            },
            LargeCharacterTutorialStepFactory.CreateStep("StartGameplayMessage", CharacterType.JARROD, "first_lock", LockTarget, isOnRight: true),
            new PointingTutorialState("SecondGameplayMessage", new AuctionTarget { itemTargetType = ItemTargetType.FIRST_AUCTION_ITEM },
                isDone: static () => HasInspected, CharacterType.JARROD, "first_look",
                endTriggers: new ItemClickTriggerSettings { itemTargetType = ItemTargetType.FIRST_AUCTION_ITEM })
            { isTargetExpected = static () => GameData.Pages.currentPage == AuctionPageNames.Inspect },
            new DelayTimeTutorialState
            {
                tutorialName = "Price",
                delayTime = PriceSeconds,
                isDone = static () => HasInspected,
                enterStateEvent = new CallbackList().Add(PlayGuitar),
            },
            new PointingTutorialState("BidButton", LocalTarget.ForObjectNamed("bid"), isDone: static () => Unit is { bidsByPlayer: > 0 },
                CharacterType.JARROD, "first_bid") { isTargetExpected = static () => GameData.Pages.currentPage == AuctionPageNames.Auction },
            new WaitUntilDoneState { tutorialName = "CloseAuctionDialog", isDone = static () =>
                GameData.Pages.currentPage is not (AuctionPageNames.Auction or AuctionPageNames.Inspect) },
            new PointingTutorialState("Collect", LocalTarget.ForObjectNamed("collect all"),
                isDone: static () => GameData.Pages.currentPage == AuctionPageNames.Results, CharacterType.JARROD, "first_collect")
            { isTargetExpected = static () => World.Current.Scenes.FindObject("collect all") is { IsActiveInHierarchy: true }
                || GameData.Pages.currentPage == AuctionPageNames.Results },
            new WaitUntilDoneState { tutorialName = "Home", isDone = static () => GameData.Gameplay.isLeavingAuction },
            new CompleteTutorialState(),
        ],
    }];

    static void PlayGuitar()
    {
        if (!HasInspected)
            HelperCore.TriggerAudio("guitar_chord");
    }

    static TargetObjectSettingsData LockTarget => new()
    {
        target = new LocalTarget
        {
            findTarget = static () => World.Current.Scenes.Find<AuctionDoor>()?.lockObjects.Find(static part => part.IsActiveInHierarchy),
        },
        setLoadingReference = false,
        includeChildrens = true,
        hasTrigger = true,
        triggersSettings = [new AnyClickTriggerSettings()],
        effectSettings = [new HandEffectSettings()],
    };
}
