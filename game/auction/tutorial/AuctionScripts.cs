namespace Vantor.Tutorial;

/// <summary>Helps and kinds of auctions, each when it is first met. No auction has two of them.</summary>
public sealed class AuctionScripts : TutorialScript
{
    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;
    static RuntimeGameplayData Gameplay => Containers.Get<RuntimeGameplayScriptable>().Data;

    /// <summary>The auction in which somebody has taught something, by its beginning.</summary>
    DateTime taughtIn;

    public override IEnumerable<TutorialStage> Stages =>
    [
        Kind(TutorialStageType.BidOrPass, GameplayType.BID_OR_PASS, Point.Named("take the offer"), "bid_or_pass"),
        Kind(TutorialStageType.DutchAuction, GameplayType.DUTCH, Point.Named("bid"), "dutch_auction"),
        Kind(TutorialStageType.Big5, GameplayType.BIG_5, Point.Named("bid"), "big_5"),
        Stage(TutorialStageType.GuessThePrice, static () => Pages.currentPage == QuizPages.Game, Point.Named("price 2"), "guess_the_price", IsOver),
        Stage(TutorialStageType.SneakPeek, static () => Pages.currentPage == AuctionPages.Transition && Gameplay.selectedAuction.sneakPeek,
            new AuctionTarget { itemTargetType = ItemTargetType.ANY_ITEM }, "sneak_peek", static () => Pages.currentPage == AuctionPages.Auction),
        Help(TutorialStageType.PowerUpCalculator, "calculator", "calculator"),
        Help(TutorialStageType.PowerUpKick, "kick", "kick"),
        Help(TutorialStageType.PowerUpWallet, "wallet", "wallet"),
    ];

    static bool IsBidding => Pages.currentPage == AuctionPages.Auction && !Pages.HasPopupOpen;

    static bool IsOver() => Pages.currentPage == AuctionPages.Results || Gameplay.currentUnitIndex > 0;

    TutorialStage Kind(TutorialStageType type, GameplayType mode, TargetObject at, string sentence) =>
        Stage(type, () => IsBidding && Gameplay.selectedAuction.gameplayType == mode, at, sentence, IsOver);

    TutorialStage Help(TutorialStageType type, string id, string sentence) => Stage(type,
        () => IsBidding && Gameplay.selectedAuction.gameplayType == GameplayType.CLASSIC && Containers.Get<SettingsPowerUpScriptable>().Data.GetConfigForPowerUp(id) is { enabled: true } help
            && Containers.Get<RuntimePlayerStatusScriptable>().Data.level >= help.unlockLevel,
        Point.Named(id, "power ups"), sentence, () => Gameplay.powerUpsUsed.ContainsKey(id));

    TutorialStage Stage(TutorialStageType type, Func<bool> isHere, TargetObject at, string sentence, Func<bool> deed)
    {
        var isTeaching = false;
        var stage = DoorStage.Create(type, () => Gameplay.HasSelectedAuction && isHere() && (isTeaching || taughtIn != Gameplay.auctionStartTime), at, CharacterType.JARROD, sentence, deed);
        stage.OnStageStart += _ => (isTeaching, taughtIn) = (true, Gameplay.auctionStartTime);
        stage.OnStageLeft += _ => isTeaching = false;
        stage.OnStageComplete += _ => isTeaching = false;
        return stage;
    }
}
