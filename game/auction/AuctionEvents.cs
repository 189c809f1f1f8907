namespace Vantor.Events.Auction;

/// <summary>Sent when the player enters an auction.</summary>
/// <param name="paymentCurrency">The name of the currency in which the player pays for the entry. If it is empty, the first currency that the auction accepts
/// is used.</param>
/// <param name="onFinish">Called once the auction starts or the player leaves for the city.</param>
public record OnAuctionEnterButtonPressed(
    string auctionId, SettingsAuctionData auctionData, bool hasDiscount, string paymentCurrency, Action? onFinish = null) : GameEvent;

public record OnAuctionNextBidAnnounced(int value) : GameEvent;

public record OnAuctionBid(Bidder bidder, int value) : GameEvent;

public record OnBidderWantsToBid(Bidder bidder) : GameEvent;

/// <param name="lastBidder">The index of the bidder who has the highest bid.</param>
public record OnAuctionGoingOnce(int lastBidder, int value) : GameEvent;

/// <param name="lastBidder">The index of the bidder who has the highest bid.</param>
public record OnAuctionGoingTwice(int lastBidder, int value) : GameEvent;

public record OnLastChanceToBid : GameEvent;

/// <param name="autoBidding">True if the player's automatic bidding is on.</param>
public record OnAuctionPlayerPassed(bool passed, bool autoBidding) : GameEvent;

/// <param name="winner">The index of the bidder with the highest bid; -1 if nobody bid.</param>
/// <param name="value">The highest bid.</param>
public record OnAuctionClosed(int winner, int value, GameplayUnitModel unit) : GameEvent;

public record OnAuctionSoldAnimationFinished : GameEvent;

public record OnAuctionBidderLeft(int bidderIndex) : GameEvent;

public record OnBotWillUseKick(int bidderIndex) : GameEvent;

public record OnBotUsedKick(int bidderIndex) : GameEvent;

public record TriggerAuctionKickBidder(int bidderIndex) : GameEvent;

public record OnBidOrPassAuctionOpened(int bidderIndex) : GameEvent;

public record OnBidOrPassStartTimer : GameEvent;

public record OnAuctionBidOrPass(BidOrPassEndType endType) : GameEvent;

public record OnPowerUpPageChanged(bool opened) : GameEvent;

/// <summary>
/// Sent when the player has used the calculator power-up. It estimates that the storage unit's items are worth between minValue and maxValue.
/// </summary>
public record OnPowerUpCalculatorUsed(int minValue, int maxValue) : GameEvent;

/// <summary>Sent when the player has used the wallet power-up. It shows that the bidder has between minValue and maxValue coins.</summary>
public record OnPowerUpWalletUsed(int bidderIndex, int minValue, int maxValue) : GameEvent;

public record TriggerAuctionInspectPause(bool pauseInspect) : GameEvent;

public record OnAuctionInspectFinished : GameEvent;

public record TriggerAuctionPause(AuctionPauseSettings pauseSettings) : GameEvent;

/// <summary>Shows or hides a bidder's speech balloon.</summary>
public record TriggerBidderDialogue(
    int bidderIndex, bool doShow, string text = "", ExpressionType expression = ExpressionType.NEUTRAL) : GameEvent;

public record TriggerSetBidderReaction(int bidderIndex, BidderReactionTrigger trigger, bool doShake) : GameEvent;

public record TriggerSkipCollect : GameEvent;

/// <summary>Skips the animations of the items that are still to be collected from the current storage unit, and shows the unit's result.</summary>
public record TriggerSkipCollectCoroutine : GameEvent;

/// <summary>Sent when all items of a storage unit except its boxes have been collected.</summary>
public record AllNonBoxesCollected : GameEvent;

public record OnAllItemsCollected : GameEvent;

public record OnAuctionCollectFinished : GameEvent;

public record OnCollectResultsClosed : GameEvent;

public record OnNewItemCollectButtonClicked : GameEvent;

public record OnCollectionItemCollectButtonClicked : GameEvent;

public record OnPlayerKickedViewClosed : GameEvent;
