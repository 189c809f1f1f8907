namespace Vantor;

/// <summary>Answers questions about what a player has achieved that PlayerData can't answer. Some auctions require such achievements.</summary>
public interface IPlayerProgress
{
    bool HasCompletedPinGoals(string pinId);

    bool HasCompletedNormalCollection(Rarity rarity);

    bool HasDiscoveredItem(string itemConfigId);
}
