namespace Vantor;

/// <summary>Refers to one of the player's cars.</summary>
public class HaulCarRequest
{
    public string haulShopCarConfigId = "";
}

/// <summary>Buys the next upgrade of a car.</summary>
public sealed class HaulCarSlotRequest : HaulCarRequest
{
    /// <summary>The number of slots after the upgrade.</summary>
    public int slot;
}

/// <summary>Needs no own fields, because the base class already contains the player's cars.</summary>
public sealed class PlayerHaulShopResponse : GameResponseBase;
