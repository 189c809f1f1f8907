namespace Vantor;

/// <summary>The functions of the map that other features can use without depending on the map's own classes. The map's folder implements them.</summary>
public abstract class WorldMap
{
    public static WorldMap Current { get; } = ImplementationFinder.CreateAll<WorldMap>().Single();

    /// <summary>The pins that the player can see on the map.</summary>
    public abstract IEnumerable<GameplayPinData> AvailablePins { get; }

    /// <summary>The pin that the player has opened last, or null.</summary>
    public abstract GameplayPinData? LastSelectedPin { get; }

    /// <summary>Forgets the selected pin, so that the map doesn't move to it when it opens again.</summary>
    public abstract void DeselectPin();

    /// <summary>Opens a pin that meets the condition. If there is none, only opens the map.</summary>
    public abstract void GoToPin(Predicate<GameplayPinData> condition);

    /// <summary>Returns the pin at which the items of a Big 5 collection are auctioned. Null if there is none.</summary>
    public abstract GameplayPinData? FindBig5AuctionPin(string collectionId);
}
