namespace Vantor.Events.Auction;

/// <summary>The player enters an auction.</summary>
/// <param name="paymentCurrency">The currency's name.</param>
/// <param name="onFinish">Called once the auction starts or the player leaves for the city.</param>
public record OnAuctionEnterButtonPressed(
    string auctionId, SettingsAuctionData auctionData, bool hasDiscount, string paymentCurrency, Action? onFinish = null) : GameEvent;

public record OnAuctionNextBidAnnounced(int value) : GameEvent;

public record OnAuctionBid(Bidder bidder, int value) : GameEvent;

public record OnBidderWantsToBid(Bidder bidder) : GameEvent;

/// <param name="lastBidder">The bidder's place in the auction.</param>
public record OnAuctionGoingOnce(int lastBidder, int value) : GameEvent;

/// <param name="lastBidder">The bidder's place in the auction.</param>
public record OnAuctionGoingTwice(int lastBidder, int value) : GameEvent;

public record OnLastChanceToBid : GameEvent;

/// <param name="autoBidding">The player's automatic bidding is on.</param>
public record OnAuctionPlayerPassed(bool passed, bool autoBidding) : GameEvent;

/// <param name="winner">The last bidder's place in the auction.</param>
/// <param name="value">The last bid.</param>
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

/// <summary>The range in which the unit's value lies.</summary>
public record OnPowerUpCalculatorUsed(int minValue, int maxValue) : GameEvent;

/// <summary>The range in which a bidder's money lies.</summary>
public record OnPowerUpWalletUsed(int bidderIndex, int minValue, int maxValue) : GameEvent;

public record TriggerAuctionInspectPause(bool pauseInspect) : GameEvent;

public record OnAuctionInspectFinished : GameEvent;

public record TriggerAuctionPause(AuctionPauseSettings pauseSettings) : GameEvent;

/// <summary>Shows a bidder's balloon, or hides it.</summary>
public record TriggerBidderDialogue(
    int bidderIndex, bool doShow, string text = "", ExpressionType expression = ExpressionType.NEUTRAL) : GameEvent;

public record TriggerSetBidderReaction(int bidderIndex, BidderReactionTrigger trigger, bool doShake) : GameEvent;

public record TriggerSkipCollect : GameEvent;

/// <summary>Who took everything doesn't want to see the rest of it.</summary>
public record TriggerSkipCollectCoroutine : GameEvent;

/// <summary>Only the boxes are left.</summary>
public record AllNonBoxesCollected : GameEvent;

public record OnAllItemsCollected : GameEvent;

public record OnAuctionCollectFinished : GameEvent;

public record OnCollectResultsClosed : GameEvent;

public record OnNewItemCollectButtonClicked : GameEvent;

public record OnCollectionItemCollectButtonClicked : GameEvent;

public record OnPlayerKickedViewClosed : GameEvent;
