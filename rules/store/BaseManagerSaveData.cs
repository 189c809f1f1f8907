namespace Vantor.RuntimeData;

/// <summary>The state of one manager's buff.</summary>
public class BaseManagerSaveData
{
    /// <summary>For an assembly building, the player's building.</summary>
    public string id = "";
    public DateTime? expirationDate;

    /// <summary>0 allows the free offer.</summary>
    public int hasBoughtCounter;
    public CurrencyType costType = CurrencyType.REAL_MONEY;
}
