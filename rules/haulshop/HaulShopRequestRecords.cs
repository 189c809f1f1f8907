namespace Vantor;

/// <summary>Names a haul car.</summary>
public class HaulCarRequest
{
    public string haulShopCarConfigId = "";
}

/// <summary>Buys the next upgrade of a car.</summary>
public sealed class HaulCarSlotRequest : HaulCarRequest
{
    /// <summary>The slots that the car has after it.</summary>
    public int slot;
}

/// <summary>Carries the player's cars as one of its blocks.</summary>
public sealed class PlayerHaulShopResponse : GameResponseBase;
