using Vantor.App;

namespace Vantor.Tutorial;

/// <summary>
/// The tutorials about power-ups and kinds of auctions, each shown when the player first meets its subject. An auction shows only one of them.
/// </summary>
public sealed class AuctionScripts : TutorialScript
{
    const float RoomForTime = 60;
    const int LevelOfVaults = 13;

    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;
    static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;
    static RuntimeGameplayData Gameplay => Containers.Get<RuntimeGameplayScriptable>().Data;
    static GuessThePriceData Quiz => Containers.Get<RuntimeGuessThePriceScriptable>().Data;

    /// <summary>The tutorial that this auction has shown or is showing.</summary>
    TutorialStageType taught;

    public override IEnumerable<TutorialStage> Stages =>
    [
        Stage(Kind(TutorialStageType.BidOrPass, GameplayType.BID_OR_PASS, "bid_or_pass", "bid_or_pass_1") with
        {
            At = Point.Named("take the offer"),
            Balloon = new() { anchor = new(0.5f, 1), pivot = new(0.5f, 0), offset = new(0, 2 * RoomForTime) },
            IsDue = static () => CanPay && Offer is { bidOrPassUIPage.isPageEnabled: true },
            Deed = static () => Offer is { isDecided: true },
        }),
        Stage(Kind(TutorialStageType.DutchAuction, GameplayType.DUTCH, "dutch_auction", "dutch_1") with { Then = Blink() }),
        Stage(Kind(TutorialStageType.Big5, GameplayType.BIG_5, "big_5", "") with
        {
            Prepare = static player => OpenVault(player),
            Door = static () => Enter(OpenVault(Player)),
        }),
        Stage(new(TutorialStageType.GuessThePrice, CharacterType.JARROD, "guess_the_price")
        {
            Door = static () => Enter("guess_1"),
            IsHere = static () => Pages.currentPage == QuizPages.Game,
            // points at the right price, so that a player who follows the glove wins the first time
            At = new LocalTarget { find = static () => Quiz.GetCorrectAlternativeIndex() is >= 0 and var right ? World.Current.Scenes.FindObject($"price {right + 1}") : null },
            SpeaksAt = Point.Named("price 1"),
            Balloon = new() { anchor = new(0.5f, 1), pivot = new(0.5f, 0), offset = new(Theme.Far, Theme.Far) },
            Deed = static () => Quiz.correctGuesses + Quiz.wrongGuesses > 0,
        }),
        Stage(new(TutorialStageType.SneakPeek, CharacterType.JARROD, "sneak_peek")
        {
            Door = static () => Enter("sneak_peek_1"),
            IsHere = static () => Pages.currentPage is AuctionPages.Transition or AuctionPages.Auction && Gameplay.selectedAuction.sneakPeek,
            At = new AuctionTarget { itemTargetType = ItemTargetType.ANY_ITEM },
            Deed = static () => Pages.currentPage == AuctionPages.Auction,
        }),
        Help<CalculatorPowerUp>(TutorialStageType.PowerUpCalculator, "calculator", "coast_1"),
        Help<KickPowerUp>(TutorialStageType.PowerUpKick, "kick", "coast_1"),
        // only Dutch auctions have this power-up
        Help<WalletPowerUp>(TutorialStageType.PowerUpWallet, "wallet", "dutch_1", TutorialStageType.DutchAuction),
    ];

    static bool CanPay => Gameplay.bidderPlayer is { HasMoneyToBid: true };

    static BidOrPassGameplayView? Offer => World.Current.Scenes.Find<BidOrPassGameplayView>();

    /// <summary>Enters an auction from the city, without the map.</summary>
    public static Task Enter(string auction) => PageWay.Do(() =>
        Send(new OnAuctionEnterButtonPressed(auction, Containers.Get<DatabaseAuctionsScriptable>().GetAuctionById(auction)!, hasDiscount: false, nameof(CurrencyType.ENERGY))));

    /// <summary>Fulfils the conditions for the player's next big-five auction.</summary>
    /// <returns>The id of that auction.</returns>
    public static string OpenVault(PlayerData player)
    {
        var set = PageWay.Need(player.playerAuctionsBigTasks.info.Find(static set => set.bigTasks.Length > 0));
        Array.ForEach(set.bigTasks, static task => task.collected = true);
        player.playerStatus.level = Math.Max(player.playerStatus.level, LevelOfVaults);
        return Containers.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(set.gameplayPinId)!.auctionsData.Find(offer => offer.order == set.auctionOrder)!.auctionId;
    }

    /// <summary>Creates the tutorial about a kind of auction, which is shown at the first unit.</summary>
    static DoorStage Kind(TutorialStageType type, GameplayType mode, string sentence, string auction) => new(type, CharacterType.JARROD, sentence)
    {
        Door = () => Enter(auction),
        IsHere = () => Pages.currentPage == AuctionPages.Auction && Gameplay.selectedAuction.gameplayType == mode && Gameplay.currentUnitIndex == 0,
        At = Point.Named("bid"),
        IsDue = static () => CanPay,
        Deed = static () => Gameplay.auctionUnitModels.Count > 0 && Gameplay.GetCurrentUnit() is ClassicAuctionUnitModel { bidsByPlayer: > 0 },
    };

    /// <summary>Creates the step that is shown when a rival is about to bid. It points at the rival and at the bid button.</summary>
    static ObjectEffectTutorialState Blink()
    {
        var rival = new LocalTarget { waitReference = true };
        return new()
        {
            tutorialName = DutchGameplayController.FocusRival,
            isDue = () => rival.target.OrNone() is not null,
            targetObjectsSettings = new()
            {
                targetSettingsData =
                [
                    Point.Arrow(rival),
                    new() { target = Point.Named("bid"), setLoadingReference = false, hasTrigger = true, triggersSettings = [new AnyClickTriggerSettings()], effectSettings = [new HandEffectSettings()] },
                ],
            },
        };
    }

    /// <summary>Creates the tutorial about a power-up. It starts before the power-ups are built, so that only this one appears and costs nothing.</summary>
    TutorialStage Help<T>(TutorialStageType type, string id, string auction, params List<TutorialStageType> after) where T : PowerUpBase => Stage(new(type, CharacterType.JARROD, id)
    {
        Door = () => Enter(auction),
        IsHere = static () => Gameplay.currentUnitIndex == 0 && Pages.currentPage != AuctionPages.Results,
        Opening = [new WaitRequerimentTutorial { checkTutoriaList = after }, new WaitRequirementNewHelp { powerUpId = id }],
        IsDue = static () => Shown<T>() is not null,
        At = new LocalTarget { find = static () => Shown<T>()?.references.Button },
        // beside the button, because the rivals to choose from are above it
        Balloon = new() { anchor = new(0, 1), pivot = new(1, 0), offset = new(-2 * Theme.Far, 0) },
        Deed = () => Gameplay.powerUpsUsed.ContainsKey(id),
    });

    static T? Shown<T>() where T : PowerUpBase => World.Current.Scenes.Find<T>() is { showingThisPowerUp: true } help ? help : null;

    TutorialStage Stage(DoorStage lesson)
    {
        var (isHere, isDue) = (lesson.IsHere, lesson.IsDue);
        var stage = (lesson with
        {
            IsHere = () => IsFirst(lesson.Type) && isHere(),
            IsDue = () => !Pages.HasPopupOpen && isDue?.Invoke() != false,
            IsPatient = true,
        }).Create();
        stage.OnStageStart += _ => taught = lesson.Type;
        return stage;
    }

    bool IsFirst(TutorialStageType lesson)
    {
        if (!Gameplay.hasEntered || Gameplay.isLeavingAuction)
        {
            taught = TutorialStageType.None;
            return false;
        }
        return taught == TutorialStageType.None || taught == lesson;
    }
}
