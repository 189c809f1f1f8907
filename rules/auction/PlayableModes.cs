namespace Vantor.SettingsData;

/// <summary>The kinds of auctions that the game can hold by now; the others are announced on the map.</summary>
public static class PlayableModes
{
    extension(SettingsAuctionData auction)
    {
        public bool CanBeHeld => auction.gameplayType is GameplayType.CLASSIC or GameplayType.SPECIAL or GameplayType.BID_OR_PASS or GameplayType.DUTCH or GameplayType.BIG_5 or GameplayType.GUESS_THE_PRICE;
    }
}
