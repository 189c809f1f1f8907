namespace Vantor;

/// <summary>Pages that sell for real money; none of them is built yet, and others already make way for them.</summary>
public static class StorePages
{
    public const string Store = "IN_GAME_STORE", Offer = "OFFER_POPUP";
}
