namespace Vantor;

/// <summary>What the map answers to features that stand below it.</summary>
public abstract class WorldMap
{
    public static WorldMap Current { get; } = Kinds.Make<WorldMap>().Single();

    /// <summary>The pins that the player sees there.</summary>
    public abstract IEnumerable<GameplayPinData> AvailablePins { get; }

    public abstract GameplayPinData? LastSelectedPin { get; }

    public abstract void ResetSelectedPin();

    /// <summary>Into any pin that fits. When none does, only to the map.</summary>
    public abstract void GoToPin(Predicate<GameplayPinData> fits);

    /// <summary>Where the great finds of a collection are sold; null while nowhere.</summary>
    public abstract GameplayPinData? FindSaleOf(string collectionId);
}
