namespace Vantor;

/// <summary>Tells which goals and collections a player has completed, and which items the player has discovered. Some auctions require this.</summary>
public interface IPlayerProgress
{
    bool HasCompletedMapPinGoals(string pinId);

    bool HasCompletedCollectionOfRarity(Rarity rarity);

    bool HasDiscoveredItem(string itemConfigId);
}
