namespace Vantor;

/// <summary>Base class for requests about one of the player's cars.</summary>
public class RequestWithHaulCarId
{
    public string haulShopCarConfigId = "";
}

/// <summary>Buys the next upgrade of a car.</summary>
public sealed class UpgradeHaulCarRequest : RequestWithHaulCarId
{
    /// <summary>How many items the car can carry after the upgrade.</summary>
    public int slot;
}

/// <summary>The answer to purchases of cars and upgrades. It contains the player's cars in the field playerHaulShop of its base class.</summary>
public sealed class PlayerHaulShopResponse : GameResponseBase;
