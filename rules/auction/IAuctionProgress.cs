namespace Vantor;

/// <summary>Answers questions about a player's progress that can't be answered from PlayerData alone. Auctions may require such progress.</summary>
public interface IAuctionProgress
{
    bool HasCompletedPinGoals(string pinId);

    bool HasCompletedNormalCollection(Rarity rarity);

    bool HasDiscoveredItem(string itemConfigId);
}
