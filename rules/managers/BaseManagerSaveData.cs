namespace Vantor.RuntimeData;

/// <summary>The state of one manager. The player can hire managers for a limited time to shorten the waiting times of a building.
/// In vehicle halls, managers also lower the price of assembling a vehicle.</summary>
public class BaseManagerSaveData
{
    /// <summary>The id of the building in which the manager works.</summary>
    public string id = "";
    public DateTime? expirationDate;

    /// <summary>When the player hired the manager.</summary>
    public DateTime? hiredOn;

    /// <summary>When the manager's previous employment ended.</summary>
    public DateTime? lastEnd;

    /// <summary>How often the player has hired this manager. If this isn't 0, there is no free offer any more.</summary>
    public int hasBoughtCounter;
    public CurrencyType costType = CurrencyType.REAL_MONEY;

    public bool IsActiveAt(DateTime now) => now < expirationDate;
}
