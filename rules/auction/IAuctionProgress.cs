namespace Vantor;

/// <summary>Tells what a player has achieved, as far as PlayerData doesn't contain it. Some auctions require it.</summary>
public interface IAuctionProgress
{
    bool HasCompletedPinGoals(string pinId);

    bool HasCompletedNormalCollection(Rarity rarity);

    bool HasDiscoveredItem(string itemConfigId);
}
