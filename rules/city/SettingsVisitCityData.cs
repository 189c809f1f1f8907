namespace Vantor.SettingsData;

/// <summary>From which level the player can visit other cities, and whether a visit costs a ticket.</summary>
public class SettingsVisitCityData : BaseData
{
    public int unlockLevel;
    public bool chargeTickets;

    /// <summary>The store products that contain bus tickets.</summary>
    public List<string> ticketProductIds = [];

    public CostData GetVisitCost() => Currencies.CreateCost(CurrencyType.BUS_TICKET, chargeTickets ? 1 : 0);
}
