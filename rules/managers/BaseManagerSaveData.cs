namespace Vantor.RuntimeData;

/// <summary>The state of one manager's buff.</summary>
public class BaseManagerSaveData
{
    /// <summary>The player's building.</summary>
    public string id = "";
    public DateTime? expirationDate;

    /// <summary>When he came for the time that runs.</summary>
    public DateTime? hiredOn;

    /// <summary>When the time before that ended.</summary>
    public DateTime? lastEnd;

    /// <summary>0 allows the free offer.</summary>
    public int hasBoughtCounter;
    public CurrencyType costType = CurrencyType.REAL_MONEY;

    public bool IsActiveAt(DateTime now) => now < expirationDate;
}
