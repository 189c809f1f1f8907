namespace Vantor.SettingsData;

/// <summary>The player level that is required to visit other cities, and whether a visit costs a bus ticket.</summary>
public class SettingsVisitCityData : BaseData
{
    public int unlockLevel;
    public bool chargeTickets;

    /// <summary>The store products that contain bus tickets.</summary>
    public List<string> ticketProductIds = [];

    public CostData GetVisitCost() => Currencies.CreateCost(CurrencyType.BUS_TICKET, chargeTickets ? 1 : 0);
}
