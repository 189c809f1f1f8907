namespace Vantor.SettingsData;

/// <summary>Tells which kinds of auctions the game supports already. The map only announces the others.</summary>
public static class AuctionGameplayTypeExtensions
{
    extension(SettingsAuctionData auction)
    {
        public bool IsGameplayTypeImplemented => auction.gameplayType is GameplayType.CLASSIC or GameplayType.SPECIAL
            or GameplayType.BID_OR_PASS or GameplayType.DUTCH or GameplayType.BIG_5 or GameplayType.GUESS_THE_PRICE;
    }
}
