namespace Vantor;

/// <summary>Keeps popups from opening by themselves, from the entry into an auction until the player is back in the city and has seen the new items.</summary>
sealed class AuctionPopupBlocker : IPopupBlocker
{
    public bool IsActive => GameData.Gameplay.hasEntered || GameData.Gameplay.isLeavingAuction;
}
