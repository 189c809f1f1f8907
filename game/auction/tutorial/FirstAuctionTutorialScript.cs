namespace Vantor.Tutorial;

/// <summary>
/// The tutorial in the first auction. The player breaks a lock, looks at a guitar, bids until the storage unit is won, and collects the items.
/// </summary>
public sealed class FirstAuctionTutorialScript : TutorialScript
{
    const float PriceSeconds = 2.2f, CameraTurnSeconds = 0.6f;

    /// <summary>True once the inspection of the storage unit is over.</summary>
    static bool HasInspected => GameData.Pages.currentPage is AuctionPageNames.Auction or AuctionPageNames.Results;

    public override IEnumerable<TutorialStage> TutorialStages => [new TutorialStage(TutorialStageType.FirstAuction)
    {
        canPlay = static () => GameData.Gameplay.hasEntered,
        tutorialStates =
        [
            new WaitRequerimentsState
            {
                tutorialName = "Curtain",
                waitRequirementsSettingsList = [new() { waitRequirements = new() { waitRequirements = [new WaitRequirementNoLoadingScreen()] } }],
            },

            // the auctioneer already stands in front of the storage units, so his portrait waits until the camera has turned to the door
            new DelayTimeTutorialState { tutorialName = "Door", delayTime = CameraTurnSeconds },
            LargeCharacterTutorialStepFactory.CreateStep("StartGameplayMessage", CharacterType.JARROD, "first_lock", LockTarget, isOnRight: true),
            CreateGuitarStep(),
            new DelayTimeTutorialState
            {
                tutorialName = "Price",
                delayTime = PriceSeconds,
                isDone = static () => HasInspected,
                enterStateEvent = new CallbackList().Add(PlayGuitar),
            },
            CreateBidStep(),
            new WaitUntilDoneState { tutorialName = "CloseAuctionDialog", isDone = static () => IsBiddingOver },
            CreateCollectStep(),
            new WaitUntilDoneState { tutorialName = "Home", isDone = static () => GameData.Gameplay.isLeavingAuction },
            new CompleteTutorialState(),
        ],
    }];

    static bool IsBiddingOver => GameData.Pages.currentPage is not (AuctionPageNames.Auction or AuctionPageNames.Inspect);

    static bool IsResultShown => GameData.Pages.currentPage == AuctionPageNames.Results;

    static bool CanCollectAll => World.Current.Scenes.FindObject("collect all") is { IsActiveInHierarchy: true };

    /// <summary>Creates the step in which the player looks at a guitar in the storage unit.</summary>
    static PointingTutorialState CreateGuitarStep()
    {
        // the step ends with a tap on the guitar, or when the time for the inspection is over
        const ItemTargetType guitar = ItemTargetType.FIRST_AUCTION_ITEM;
        var target = new AuctionTarget { itemTargetType = guitar, onlyClickThisItem = true };
        var tapOnGuitar = new ItemClickTriggerSettings { itemTargetType = guitar };
        return new(
            name: "SecondGameplayMessage", target, isDone: static () => HasInspected, CharacterType.JARROD, textKey: "first_look", endTriggers: tapOnGuitar)
        {
            isTargetExpected = static () => GameData.Pages.currentPage == AuctionPageNames.Inspect,
        };
    }

    /// <summary>Creates the step in which the player makes the first bid. It begins when the button can be tapped for the first time.</summary>
    static PointingTutorialState CreateBidStep()
    {
        var hasBiddingBegun = false;
        return new(name: "BidButton", LocalTarget.ForObjectNamed("bid"), isDone: AuctionTutorialScript.HasPlayerBid, CharacterType.JARROD, textKey: "first_bid")
        {
            isTargetExpected = IsButtonExpected,
        };

        bool IsButtonExpected()
        {
            if (GameData.Pages.currentPage != AuctionPageNames.Auction)
                return false;

            // the button is also disabled for a moment whenever a rival bids, and the hand stays then
            hasBiddingBegun = hasBiddingBegun || World.Current.Scenes.FindObject("bid")?.Get<Button>() is { IsInteractableInHierarchy: true };
            return hasBiddingBegun;
        }
    }

    /// <summary>Creates the step in which the player collects the won items. It also ends if the player collects them without the button.</summary>
    static PointingTutorialState CreateCollectStep() =>
        new(name: "Collect", LocalTarget.ForObjectNamed("collect all"), isDone: static () => IsResultShown, CharacterType.JARROD, textKey: "first_collect")
        {
            isTargetExpected = static () => CanCollectAll || IsResultShown,
        };

    /// <summary>Plays a chord when the player looks at the guitar.</summary>
    static void PlayGuitar()
    {
        if (!HasInspected)
            HelperCore.TriggerAudio("guitar_chord");
    }

    /// <summary>The next lock of the door that the player must break.</summary>
    static TargetObjectSettingsData LockTarget => new()
    {
        target = new LocalTarget
        {
            findTarget = static () => World.Current.Scenes.Find<AuctionDoor>()?.lockObjects.Find(static part => part.IsActiveInHierarchy),
        },

        // the player can tap other things while the tutorial searches for the lock
        setLoadingReference = false,
        includeChildrens = true,

        // a tap anywhere ends the effects of this step
        hasTrigger = true,
        triggersSettings = [new AnyClickTriggerSettings()],
        effectSettings = [new HandEffectSettings()],
    };
}
