namespace Vantor;

/// <summary>What auctions require of a player beyond the player's record.</summary>
public interface IAuctionProgress
{
    bool HasCompletedPinGoals(string pinId);

    bool HasCompletedNormalCollection(Rarity rarity);

    bool HasDiscoveredItem(string itemConfigId);
}
