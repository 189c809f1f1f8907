namespace Vantor;

/// <summary>How the player paid for something.</summary>
[SerializedByName]
public enum VirtualPurchaseType
{
    IN_GAME_CURRENCY = 0,
    IN_GAME_ACTION = 1,
    REWARDED_AD = 2,
    IAP = 3,
}
