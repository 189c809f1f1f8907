namespace Vantor;

/// <summary>How often a product can be bought for real money, and for how long it lasts.</summary>
public enum ProductType
{
    Consumable = 0,
    NonConsumable = 1,
    Subscription = 2,
}
