namespace Vantor.SettingsData;

/// <summary>From when on other cities can be visited, and whether that costs a ticket.</summary>
public class SettingsVisitCityData : BaseData
{
    public int unlockLevel;
    public bool chargeTickets;

    /// <summary>The store's products that bring new tickets.</summary>
    public List<string> ticketProductIds = [];

    public CostData GetVisitCost() => Currencies.CreateCost(CurrencyType.BUS_TICKET, chargeTickets ? 1 : 0);
}
