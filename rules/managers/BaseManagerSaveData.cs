namespace Vantor.RuntimeData;

/// <summary>The data of one manager, whom the player can hire for a limited time.</summary>
public class BaseManagerSaveData
{
    /// <summary>The id of the building in which the manager works.</summary>
    public string id = "";
    public DateTime? expirationDate;

    /// <summary>When the player hired the manager.</summary>
    public DateTime? hiredOn;

    /// <summary>When the manager's previous employment ended.</summary>
    public DateTime? lastEnd;

    /// <summary>How often the player has hired this manager. If it is 0, the player can get the free offer.</summary>
    public int hasBoughtCounter;
    public CurrencyType costType = CurrencyType.REAL_MONEY;

    public bool IsActiveAt(DateTime now) => now < expirationDate;
}
