namespace Vantor;

/// <summary>Whether a product for real money can be bought several times, once, or as a subscription.</summary>
public enum ProductType
{
    Consumable = 0,
    NonConsumable = 1,
    Subscription = 2,
}
